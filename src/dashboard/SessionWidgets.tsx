/*
 * Builds the contents of the fixed widgets from the newest session and holds the display parts
 * that the example widgets use as well. The result is a record of finished nodes by widget name,
 * from which the Dashboard picks in the order of its layout. An entry that is false is dropped
 * there together with its place in the row. The parts keep no state and receive their figures and
 * the translator from the caller.
 */
import { IconArrowRight, IconCheck, IconMessageCircle } from '@tabler/icons-react';
import type { TFunction } from 'i18next';
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import type { Session } from '../db/types';
import { knownKpis } from '../figures/kpis';
import { stepStats } from '../figures/steps';
import { formatDay } from '../i18n/format';
import { shownSteps } from '../recorder/stepNames';
import type { DashboardData } from './dashboardData';
import { formatWidgetDuration } from './durations';
import { KpiTable } from './KpiTable';
import type { KpiTableKey } from './kpiTableRows';
import { KpiTile, RingGauge, Sparkline, StepBarList } from './miniCharts';
import { FRAME_GROUND, WidgetFrame } from './WidgetFrame';
import type { FixedWidget } from './widgetTypes';

/**
 * Both builders of fixed widgets spread these into the KpiTable and add figures of their own.
 */
export interface KpiTableControls {
  selectedKpis: KpiTableKey[] | null;
  onToggleKpi: (key: KpiTableKey) => void;
  editMode: boolean;
}

/**
 * The record demands an entry for each fixed widget, so a new one fails to compile until both
 * builders supply it. False counts as a ReactNode, which allows entries of the form condition &&
 * node.
 */
export type FixedWidgetContents = Record<FixedWidget, ReactNode>;

/** The fixed widgets over the newest session; null where there is nothing to show yet. */
export function sessionWidgets(
  data: DashboardData & { session: Session },
  kpiTable: KpiTableControls,
  t: TFunction,
): FixedWidgetContents {
  const { session, steps, cycles, sessionCount, reflections } = data;
  // A time of 0 stands for a missing figure here, so avgMs = 0 gives a dash and not a duration of
  // zero.
  const known = (ms: number) => (ms > 0 ? formatWidgetDuration(ms) : '—');
  // Tiles and bars need at least one step, the trend needs two complete cycles to have a course,
  // and the gauge needs a stability above 0. Header, key figure table and coaching are always
  // filled. The table reads ownCalcState and not calcState; if it is undefined, the figures taken
  // from it show dashes. For the bars, the fields from stepStats are spread last and so win over
  // fields of the same name in the step.
  return {
    header: (
      <WidgetHeader heading={t('dashboard.lastSession')}>
        {/* The line below belongs to the link, so that a glove meets it. */}
        <div className="relative min-w-0 flex-1">
          <Link
            to={`/session/${session.id}`}
            className="line-clamp-2 wrap-anywhere text-xl font-bold text-primary after:absolute after:inset-0 hover:underline"
          >
            {session.prozess || '—'}
          </Link>
          <p className="flex flex-wrap justify-between gap-x-4 text-sm text-soft">
            <span className="min-w-0 break-words">{listed(formatDay(session.aufnahmedatum), session.mitarbeiter)}</span>
            <span>
              {listed(
                t('dashboard.sessionCount', { count: sessionCount }),
                reflections.length > 0 && t('dashboard.coachingCount', { count: reflections.length }),
              )}
            </span>
          </p>
        </div>
      </WidgetHeader>
    ),
    kpis: steps.length > 0 && (
      <KpiTiles t={t} values={[String(steps.length), String(cycles.cycleCount), known(cycles.avgMs), known(cycles.bestMs)]} />
    ),
    kpiTable: (
      <KpiTable
        {...kpiTable}
        stoerungsanteilPct={data.disruption.pct}
        stoerSource={data.disruption.source}
        istResult={data.ownCalcState && knownKpis(data.ownCalcState.ist)}
        measuredKpis={data.measuredKpis}
      />
    ),
    barChart: steps.length > 0 && (
      <StepBars t={t} steps={shownSteps(steps, t).map((step) => ({ ...step, ...stepStats(step) }))} />
    ),
    sparkline: cycles.completeCycleTotals.length >= 2 && <CycleTrend t={t} totals={cycles.completeCycleTotals} />,
    gauge: cycles.processStabilityPct > 0 && <Stability t={t} pct={cycles.processStabilityPct} />,
    coaching: <CoachingPrompt data={data} t={t} />,
  };
}

/**
 * The children share a line and wrap where it is too narrow, so a caller can put a badge beside
 * the title, as the example does.
 */
export function WidgetHeader({ heading, children }: { heading: string; children: ReactNode }) {
  return (
    <div>
      {/* On phones a line as high as the button that stands at its right. */}
      <p className="text-xs font-semibold tracking-wide text-soft uppercase wrap-anywhere hyphens-auto max-sm:flex max-sm:min-h-11 max-sm:items-center min-[20rem]:max-sm:pr-40">
        {heading}
      </p>
      <div className="flex flex-wrap items-start justify-between gap-x-3">{children}</div>
    </div>
  );
}

/**
 * False and empty texts drop out before joining, so no separator is left over: a day with an empty
 * name gives just the day. This lets callers pass condition && text.
 */
const listed = (...texts: (string | false)[]) => texts.filter(Boolean).join(' · ');

/**
 * The order is binding: both callers of KpiTiles pass their values in just this sequence, and
 * nothing but the position connects a value with its label.
 */
const TILE_KEYS = ['dashboard.steps', 'dashboard.measurements', 'dashboard.avgCycleTime', 'dashboard.best'] as const;

/**
 * There are as many tiles as keys. With two values the last two tiles show a dash, and a fifth
 * value would not appear.
 */
export function KpiTiles({ values, t }: { values: string[]; t: TFunction }) {
  return (
    <div className="pairs gap-3 sm:grid sm:grid-cols-4">
      {TILE_KEYS.map((key, i) => (
        <KpiTile key={key} label={t(key)} value={values[i] ?? '—'} />
      ))}
    </div>
  );
}

/**
 * Only name and avgMs are required, so example steps and session steps enriched with their
 * statistics both fit. The height is limited, and a long list scrolls inside its frame.
 */
export function StepBars({ steps, t }: { steps: readonly { name: string; avgMs: number }[]; t: TFunction }) {
  return (
    <WidgetFrame title={t('dashboard.avgTimePerStep')}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: many steps scroll by keyboard too */}
      <div className="@container max-h-80 overflow-y-auto" tabIndex={0}>
        <StepBarList steps={steps} />
      </div>
    </WidgetFrame>
  );
}

/**
 * The figure beneath the line is the last total, so the list has to end with the cycle that is to
 * be named: [124000, 97000] prints the duration of 97000. An empty list would print that of 0.
 */
export function CycleTrend({ totals, t }: { totals: readonly number[]; t: TFunction }) {
  return (
    <WidgetFrame title={t('dashboard.cycleTimeTrend')}>
      <Sparkline values={totals} color="#22d3ee" label={t('dashboard.cycleTimeTrend')} />
      <p className="mt-2 text-right font-bold tabular-nums">{formatWidgetDuration(totals.at(-1) ?? 0)}</p>
    </WidgetFrame>
  );
}

/**
 * Takes only the ground of a WidgetFrame and not the frame itself, because the gauge carries its
 * own label and needs no title. The full height centres it when a taller widget shares its line.
 */
export function Stability({ pct, t }: { pct: number; t: TFunction }) {
  return (
    <div className={`flex h-full items-center justify-center rounded-card border border-line p-4 ${FRAME_GROUND}`}>
      <RingGauge pct={pct} label={t('dashboard.processStability')} />
    </div>
  );
}

/**
 * Shared by all boxes of the coaching prompt, so that they keep one shape whichever state is
 * shown.
 */
const BOX = 'flex min-h-16 items-center gap-3 rounded-card border border-line px-4 py-3';

/**
 * The first match decides. A reflection of today shows as done, with its target state or a general
 * text if that is empty. Otherwise current data leads to a link that starts a coaching for this
 * session through its id, and without such data a hint asks for recordings first. The link to
 * earlier coachings joins only if there are reflections but none of today.
 */
function CoachingPrompt({ data, t }: { data: DashboardData & { session: Session }; t: TFunction }) {
  const { session, reflections, todaysReflection, hasCurrentData } = data;
  // In print only the box of today's reflection remains, since the links and the hint are hidden
  // there.
  return (
    <div className="flex flex-col gap-3 sm:flex-row">
      {todaysReflection ? (
        <div className={`${BOX} min-w-0 sm:flex-1`}>
          <IconCheck size={22} aria-hidden className="flex-none text-good" />
          <p className="min-w-0">
            <strong className="block text-sm">{t('dashboard.coachingToday')}</strong>
            <span className="block truncate text-sm text-soft">
              {todaysReflection.targetState || t('dashboard.coachingCompleted')}
            </span>
          </p>
        </div>
      ) : hasCurrentData ? (
        <Link
          to={`/coaching?sessionId=${session.id}`}
          className={`${BOX} min-w-0 sm:flex-1 border-primary/50 bg-primary/10 hover:bg-primary/15 print:hidden`}
        >
          <IconMessageCircle size={22} aria-hidden className="flex-none text-primary" />
          <span className="flex-1">
            <strong className="block text-sm">{t('dashboard.startCoaching')}</strong>
            <span className="block text-sm text-soft">{t('dashboard.startCoachingHint')}</span>
          </span>
          <IconArrowRight size={20} aria-hidden className="flex-none text-primary" />
        </Link>
      ) : (
        <div className={`${BOX} min-w-0 sm:flex-1 print:hidden`}>
          <IconMessageCircle size={22} aria-hidden className="flex-none text-soft" />
          <p>
            <strong className="block text-sm">{t('dashboard.startCoaching')}</strong>
            <span className="block text-sm text-soft">{t('dashboard.recordTimesFirst')}</span>
          </p>
        </div>
      )}
      {!todaysReflection && reflections.length > 0 && (
        <Link
          to="/coaching"
          className={`${BOX} justify-center text-center text-sm hover:bg-raised sm:whitespace-pre-line print:hidden`}
        >
          {t('dashboard.lastCoaching')}
        </Link>
      )}
    </div>
  );
}
