import type { TFunction } from 'i18next';
import type { CalcState, Reflection, Step, ValueCategory } from '../db/types';
import { difference, type KpiResult, knownKpis, targetKpis } from '../figures/kpis';
import { aboveTaktMs, averageDeltaMs, statsOf, sum } from '../figures/steps';
import { fixed } from '../lib/format';
import { shorten } from '../lib/text';
import { shownSteps } from '../recorder/stepNames';
import { formatWidgetDuration } from './durations';
import { comparableTotals, cycleTotals, mean, type StepDurations } from './sessionFigures';
import type { TableTemplate } from './widgetTypes';

export type Tone = 'good' | 'warn' | 'bad' | 'soft';

export interface Cell {
  text: string;
  tone?: Tone;
  /** The whole text where the cell shows a part of it. */
  title?: string;
}

export interface TableRow {
  cells: Record<string, Cell>;
  tone?: Tone;
}

/** What a table widget shows: rows, or a text in their place. */
export interface TableContent {
  rows: TableRow[];
  footer?: Cell & { label: string };
  empty?: Cell;
}

export interface TableSources {
  steps: readonly Step[];
  stepSummaries: readonly StepDurations[];
  calcState?: CalcState;
  reflections: readonly Reflection[];
  targetTaktTimeSec?: number;
}

interface Column {
  key: string;
  labelKey: string;
  /** Not among the columns shown at first. */
  optional?: boolean;
  /** Holds whole sentences. */
  prose?: boolean;
}

const column = (key: string, labelKey: string, kind: Pick<Column, 'optional' | 'prose'> = {}): Column => ({
  key,
  labelKey: `dashboard.${labelKey}`,
  ...kind,
});

/** The columns that a template offers, in the order in which they stand. */
export const tableColumns: Record<TableTemplate, readonly Column[]> = {
  cycleTimes: [column('cycle', 'cycle'), column('total', 'total'), column('deviation', 'deviation')],
  stepComparison: [column('step', 'step'), column('avg', 'avg'), column('min', 'min'), column('max', 'max')],
  kpiOverview: [],
  istZiel: [
    column('kennzahl', 'colKennzahl'),
    column('ist', 'colIst'),
    column('ziel', 'colZiel'),
    column('differenz', 'colDifferenz'),
  ],
  coaching: [
    column('datum', 'colDatum'),
    column('zielState', 'colZielState', { prose: true }),
    column('experiment', 'colExperiment', { prose: true }),
    column('erkenntnis', 'colErkenntnis', { prose: true }),
    column('status', 'colStatus', { optional: true }),
  ],
  bottleneck: [
    column('schritt', 'colSchritt'),
    column('avgZeit', 'colAvgZeit'),
    column('min', 'min', { optional: true }),
    column('max', 'max', { optional: true }),
    column('spanne', 'colSpanne'),
    column('status', 'colStatus'),
  ],
  taktTime: [
    column('schritt', 'colSchritt'),
    column('avgZeit', 'colAvgZeit'),
    column('taktzeit', 'colTaktzeit'),
    column('differenz', 'colDifferenz', { optional: true }),
    column('status', 'colStatus'),
  ],
  valueStream: [
    column('schritt', 'colSchritt'),
    column('kategorie', 'colKategorie'),
    column('avgZeit', 'colAvgZeit'),
    column('anteil', 'colAnteil'),
  ],
};

export function defaultTableColumns(template: TableTemplate): string[] {
  return tableColumns[template].flatMap(({ key, optional }) => (optional ? [] : [key]));
}

export function formatNumber(value: number, decimals = 1): string {
  return Number.isFinite(value) ? fixed(value, decimals) : '—';
}

export function truncateText(text: string, limit = 60): string {
  return shorten(text, limit);
}

const noData = (t: TFunction): TableContent => ({ rows: [], empty: { text: t('dashboard.noData') } });
const duration = (ms: number): Cell => ({ text: formatWidgetDuration(ms) });
const signed = (value: number, text: string) => (value > 0 ? `+${text}` : text);
const minOf = (step: StepDurations) => statsOf(step.measurements).minMs;
const maxOf = (step: StepDurations) => statsOf(step.measurements).maxMs;

/** One builder per template. */
const builders: Record<TableTemplate, (sources: TableSources, t: TFunction, tCommon: TFunction) => TableContent> = {
  cycleTimes: ({ stepSummaries }, t) => {
    const totals = cycleTotals(stepSummaries);
    if (totals.length === 0) return noData(t);
    const comparable = comparableTotals(totals);
    const best = Math.min(...comparable);
    const average = mean(comparable);
    const anyComplete = totals.some(({ complete }) => complete);
    return {
      rows: totals.map(({ totalMs, complete }, i) => {
        const counts = complete || !anyComplete;
        const deviation = totalMs - average;
        return {
          tone: counts && totalMs === best ? 'good' : undefined,
          cells: {
            cycle: { text: `${t('dashboard.cycle')} ${i + 1}` },
            total: duration(totalMs),
            deviation: counts
              ? {
                  text: signed(deviation, formatWidgetDuration(Math.abs(deviation))),
                  tone: deviation > 0 ? 'warn' : deviation < 0 ? 'good' : 'soft',
                }
              : { text: '—', tone: 'soft' },
          },
        };
      }),
    };
  },

  stepComparison: ({ stepSummaries }, t) => {
    if (stepSummaries.length === 0) return noData(t);
    return {
      rows: stepSummaries.map((step) => ({
        cells: {
          step: { text: step.name, title: step.name },
          avg: duration(step.avgMs),
          min: { ...duration(minOf(step)), tone: 'good' },
          max: { ...duration(maxOf(step)), tone: 'warn' },
        },
      })),
    };
  },

  kpiOverview: ({ stepSummaries }, t) => {
    if (stepSummaries.length === 0) return noData(t);
    const totals = cycleTotals(stepSummaries);
    const comparable = comparableTotals(totals);
    const above0 = (ms: number) => (ms > 0 ? formatWidgetDuration(ms) : '—');
    const lines = [
      ['steps', String(stepSummaries.length)],
      ['measurements', String(totals.length)],
      ['avgCycleTime', above0(mean(comparable))],
      ['best', above0(comparable.length > 0 ? Math.min(...comparable) : 0)],
      ['total', formatWidgetDuration(sum(stepSummaries.map(({ avgMs }) => avgMs)))],
    ] as const;
    return { rows: lines.map(([key, value]) => ({ cells: { label: { text: t(`dashboard.${key}`) }, value: { text: value } } })) };
  },

  istZiel: ({ calcState }, t, tCommon) => {
    if (!calcState) return { rows: [], empty: { text: t('dashboard.noCalcData') } };
    const ist = knownKpis(calcState.ist);
    const ziel = targetKpis(calcState);
    const withUnit = (figure: number | undefined, unit: string) => (figure === undefined ? '—' : formatNumber(figure) + unit);
    return {
      rows: istZielRows.map(({ key, unit = '', higherIsBetter }) => {
        const change = difference(ziel[key], ist[key]);
        const better = higherIsBetter ? change > 0 : change < 0;
        const isKnown = ist[key] !== undefined && ziel[key] !== undefined;
        const label = tCommon(`kpi.${key}`);
        return {
          cells: {
            kennzahl: { text: label, title: label },
            ist: { text: withUnit(ist[key], unit) },
            ziel: { text: withUnit(ziel[key], unit) },
            differenz: {
              text: isKnown ? signed(change, formatNumber(change)) + unit : '—',
              tone: change === 0 ? 'soft' : better ? 'good' : 'warn',
            },
          },
        };
      }),
    };
  },

  coaching: ({ reflections }, t) => {
    if (reflections.length === 0) return { rows: [], empty: { text: t('dashboard.noReflections') } };
    const answer = (text = ''): Cell => ({ text: truncateText(text), title: text });
    return {
      rows: reflections.map(({ date, targetState, nextExperiment, learnings = '' }) => ({
        cells: {
          datum: { text: date },
          zielState: answer(targetState),
          experiment: answer(nextExperiment),
          erkenntnis: answer(learnings),
          status: learnings.trim()
            ? { text: t('dashboard.statusAbgeschlossen'), tone: 'good' }
            : { text: t('dashboard.statusOffen'), tone: 'warn' },
        },
      })),
    };
  },

  bottleneck: ({ stepSummaries }, t) => {
    if (stepSummaries.length === 0) return noData(t);
    const slowest = Math.max(...stepSummaries.map(({ avgMs }) => avgMs));
    return {
      rows: [...stepSummaries]
        .sort((a, b) => b.avgMs - a.avgMs)
        .map((step) => {
          const isBottleneck = step.avgMs === slowest;
          return {
            tone: isBottleneck ? 'bad' : undefined,
            cells: {
              schritt: { text: step.name, title: step.name },
              avgZeit: duration(step.avgMs),
              min: { ...duration(minOf(step)), tone: 'good' },
              max: { ...duration(maxOf(step)), tone: 'warn' },
              spanne: duration(maxOf(step) - minOf(step)),
              status: isBottleneck
                ? { text: t('dashboard.statusEngpass'), tone: 'bad' }
                : { text: t('dashboard.statusNormal'), tone: 'soft' },
            },
          };
        }),
    };
  },

  taktTime: ({ stepSummaries, targetTaktTimeSec = 0 }, t) => {
    if (stepSummaries.length === 0) return noData(t);
    if (!(targetTaktTimeSec > 0)) return { rows: [], empty: { text: t('dashboard.setTaktTimeHint'), tone: 'warn' } };
    const taktMs = targetTaktTimeSec * 1000;
    return {
      rows: stepSummaries.map(({ name, avgMs }) => {
        const over = aboveTaktMs(avgMs, targetTaktTimeSec);
        const tone = over > 0 ? 'bad' : 'good';
        return {
          cells: {
            schritt: { text: name, title: name },
            avgZeit: duration(avgMs),
            taktzeit: { ...duration(taktMs), tone: 'soft' },
            differenz: { text: signed(over, formatWidgetDuration(Math.abs(over))), tone },
            status: { text: t(over > 0 ? 'dashboard.statusUeberTakt' : 'dashboard.statusImTakt'), tone },
          },
        };
      }),
    };
  },

  valueStream: ({ steps }, t) => {
    if (steps.length === 0) return noData(t);
    const means = steps.map(({ measurements }) => averageDeltaMs(measurements));
    const total = sum(means);
    const share = (ms: number) => `${formatNumber(total > 0 ? (ms / total) * 100 : 0, 0)}%`;
    const valueMs = sum(means.filter((_, i) => steps[i]?.valueCategory === 'value'));
    return {
      rows: steps.map(({ name, valueCategory }, i) => ({
        cells: {
          schritt: { text: name, title: name },
          kategorie: categoryCell(valueCategory, t),
          avgZeit: duration(means[i] ?? 0),
          anteil: { text: share(means[i] ?? 0) },
        },
      })),
      footer: { label: t('dashboard.valueAddRatio'), text: share(valueMs), tone: 'good' },
    };
  },
};

export function buildTable(template: TableTemplate, sources: TableSources, t: TFunction, tCommon: TFunction): TableContent {
  const { steps, stepSummaries } = sources;
  const shown = { ...sources, steps: shownSteps(steps, t), stepSummaries: shownSteps(stepSummaries, t) };
  return builders[template](shown, t, tCommon);
}

function categoryCell(category: ValueCategory | undefined, t: TFunction): Cell {
  switch (category) {
    case 'value':
      return { text: t('dashboard.categoryValue'), tone: 'good' };
    case 'necessary':
      return { text: t('dashboard.categoryNecessary'), tone: 'warn' };
    case 'waste':
      return { text: t('dashboard.categoryWaste'), tone: 'bad' };
    default:
      return { text: t('dashboard.notClassified'), tone: 'soft' };
  }
}

const istZielRows: readonly { key: keyof KpiResult; unit?: string; higherIsBetter?: boolean }[] = [
  { key: 'kundentaktSec', unit: 's' },
  { key: 'geplZykluszeitSec', unit: 's' },
  { key: 'montageZeitGesamtSec', unit: 's' },
  { key: 'nettoArbeitszeitMin', unit: 'min' },
  { key: 'ruestzeitMin', unit: 'min' },
  { key: 'stoerzeitMin', unit: 'min' },
  { key: 'durchlaufzeitMin', unit: 'min' },
  { key: 'mitarbeiterProTag' },
  { key: 'swip' },
  { key: 'produktivitaet', unit: 'Stk/MA', higherIsBetter: true },
  { key: 'oee', unit: '%', higherIsBetter: true },
  { key: 'kapazitaetAuslastungPct', unit: '%', higherIsBetter: true },
];
