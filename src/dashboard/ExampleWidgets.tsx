/*
 * Fills the same fixed widgets as sessionWidgets, but with example figures, for the case that the
 * data holds no session. It borrows the display parts from SessionWidgets, so a change to one of
 * those alters both views. The controls of the key figure table are passed through, which lets the
 * user choose rows before anything is recorded.
 */
import type { TFunction } from 'i18next';
import { formatWidgetDuration } from './durations';
import {
  EXAMPLE_CYCLES,
  exampleAvgCycleMs,
  exampleBestCycleMs,
  exampleCycleTotals,
  exampleKpiResult,
  exampleNwzzSec,
  exampleStabilityPct,
  exampleSteps,
} from './exampleData';
import { KpiTable } from './KpiTable';
import {
  CycleTrend,
  type FixedWidgetContents,
  type KpiTableControls,
  KpiTiles,
  Stability,
  StepBars,
  WidgetHeader,
} from './SessionWidgets';

/** The fixed widgets with example figures, for a database without a session. */
export function exampleWidgets(kpiTable: KpiTableControls, t: TFunction): FixedWidgetContents {
  // Built once and used for the header, the tiles and the bars, so that their step counts agree.
  const steps = exampleSteps(t);
  // The values of the tiles are matched by position: steps, measurements, average, best. The
  // coaching entry is plain text without a link, as there is no session that a coaching could
  // refer to.
  return {
    header: (
      <WidgetHeader heading={t('dashboard.exampleHeading')}>
        <div>
          <p className="text-xl font-bold">{t('dashboard.exampleProcess')}</p>
          <p className="text-sm text-soft">
            {t('dashboard.exampleStepsCycles', { steps: steps.length, cycles: EXAMPLE_CYCLES })}
          </p>
        </div>
        <span className="chip flex-none self-center font-semibold">{t('dashboard.exampleBadge')}</span>
      </WidgetHeader>
    ),
    kpis: (
      <KpiTiles
        t={t}
        values={[
          String(steps.length),
          String(EXAMPLE_CYCLES),
          formatWidgetDuration(exampleAvgCycleMs),
          formatWidgetDuration(exampleBestCycleMs),
        ]}
      />
    ),
    kpiTable: (
      <KpiTable
        {...kpiTable}
        stoerungsanteilPct={exampleKpiResult.stoerungsanteilPct}
        stoerSource="demo"
        istResult={exampleKpiResult}
        measuredKpis={{ nwzz: exampleNwzzSec }}
      />
    ),
    barChart: <StepBars t={t} steps={steps} />,
    sparkline: <CycleTrend t={t} totals={exampleCycleTotals} />,
    gauge: <Stability t={t} pct={exampleStabilityPct} />,
    coaching: (
      <div className="rounded-card border border-line px-4 py-3">
        <strong className="block text-sm">{t('dashboard.nextStep')}</strong>
        <span className="text-sm text-soft">{t('dashboard.nextStepHint')}</span>
      </div>
    ),
  };
}
