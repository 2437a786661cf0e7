import {
  type CalcInputs,
  type CalcState,
  CHART_TYPES,
  type ChartLayoutMode,
  type ChartType,
  type ChartYMetric,
  type MeasurementSlots,
  type Session,
} from '../db/types';
import { computeInvestment, finiteOrZero, type InvestmentResult, type KnownKpis, knownKpis, targetKpis } from '../figures/kpis';
import { type StepStats, slotStats } from '../figures/steps';
import { entriesOf } from '../lib/records';

type MetricGroup = 'TimeSec' | 'TimeMin' | 'Count' | 'Euro' | 'Percent';

interface Metric {
  group: MetricGroup;
  unit: '' | 's' | 'min' | 'Stk/MA' | 'Stk' | '€' | '%';
  /** Computed from the laps of one step in one recording. */
  ofStep?: (stats: StepStats, targetSec: number) => number;
  /** Read from one side of the calculator state; undefined where an input is missing. */
  ofCalculator?: (side: CalcInputs, kpis: KnownKpis, investment: InvestmentResult) => number | undefined;
}

/** Every metric in the order of the choice lists. One that is of neither kind gives one value per recording or in all. */
const METRICS: Record<ChartYMetric, Metric> = {
  avgSec: { group: 'TimeSec', unit: 's', ofStep: ({ avgMs }) => avgMs / 1000 },
  minSec: { group: 'TimeSec', unit: 's', ofStep: ({ minMs }) => minMs / 1000 },
  maxSec: { group: 'TimeSec', unit: 's', ofStep: ({ maxMs }) => maxMs / 1000 },
  spreadSec: { group: 'TimeSec', unit: 's', ofStep: ({ minMs, maxMs }) => (maxMs - minMs) / 1000 },
  taktDeltaSec: { group: 'TimeSec', unit: 's', ofStep: ({ avgMs }, targetSec) => avgMs / 1000 - targetSec },
  kundentaktSec: { group: 'TimeSec', unit: 's', ofCalculator: (_, kpis) => kpis.kundentaktSec },
  totalCycleTimeSec: { group: 'TimeSec', unit: 's' },
  avgMin: { group: 'TimeMin', unit: 'min', ofStep: ({ avgMs }) => avgMs / 60000 },
  durchlaufzeitMin: { group: 'TimeMin', unit: 'min', ofCalculator: (_, kpis) => kpis.durchlaufzeitMin },
  ruestzeitMin: { group: 'TimeMin', unit: 'min', ofCalculator: (_, kpis) => kpis.ruestzeitMin },
  stoerzeitMin: { group: 'TimeMin', unit: 'min', ofCalculator: (_, kpis) => kpis.stoerzeitMin },
  count: { group: 'Count', unit: '', ofStep: ({ count }) => count },
  // The laps know nothing of waste tags: the series builder counts them.
  mudaCount: { group: 'Count', unit: '', ofStep: () => 0 },
  produktivitaet: { group: 'Count', unit: 'Stk/MA', ofCalculator: (_, kpis) => kpis.produktivitaet },
  bedarfProTag: { group: 'Count', unit: 'Stk', ofCalculator: (side) => finiteOrZero(side.bedarfProTag) },
  einsparungEuro: { group: 'Euro', unit: '€', ofCalculator: (_, __, investment) => investment.gesamtEinsparungProJahr },
  investitionEuro: { group: 'Euro', unit: '€', ofCalculator: (_, __, investment) => investment.gesamtInvestition },
  savingsPct: { group: 'Percent', unit: '%' },
  oeePct: { group: 'Percent', unit: '%', ofCalculator: (_, kpis) => kpis.oee },
  kapazitaetPct: { group: 'Percent', unit: '%', ofCalculator: (_, kpis) => kpis.kapazitaetAuslastungPct },
  ausschussPct: { group: 'Percent', unit: '%', ofCalculator: (side) => finiteOrZero(side.ausschussquotePct) },
};

const keysOf = (accepts: (metric: Metric) => unknown) =>
  entriesOf(METRICS).flatMap(([key, metric]) => (accepts(metric) ? [key] : []));
/** Stored dashboards may name a metric that is no longer known. */
const find = (key: ChartYMetric): Metric | undefined => METRICS[key];

const stepMetricKeys = keysOf((metric) => metric.ofStep);
const calcMetricKeys = keysOf((metric) => metric.ofCalculator);
const summaryMetricKeys = keysOf((metric) => !metric.ofStep && !metric.ofCalculator);

/** The metrics by group, each group in the order of the choice lists. */
export const metricGroups: readonly { group: MetricGroup; metrics: readonly ChartYMetric[] }[] = (
  ['TimeSec', 'TimeMin', 'Count', 'Euro', 'Percent'] as const
).map((group) => ({ group, metrics: keysOf((metric) => metric.group === group) }));

export function isCalcMetric(metric: ChartYMetric): boolean {
  return calcMetricKeys.includes(metric);
}

export function isStepMetric(metric: ChartYMetric): boolean {
  return stepMetricKeys.includes(metric);
}

export function metricUnit(metric: ChartYMetric): Metric['unit'] {
  return find(metric)?.unit ?? '';
}

export function stepMetricValue(measurements: MeasurementSlots, metric: ChartYMetric, session?: Session): number {
  const targetSec = Math.max(0, finiteOrZero(session?.targetTaktTimeSec));
  return find(metric)?.ofStep?.(slotStats(measurements), targetSec) ?? 0;
}

/** A state that lacks one of its sides is no state. */
function isComplete(state: CalcState | undefined): state is CalcState {
  return Boolean(state?.ist && state.ziel);
}

function calculatorValue(metric: ChartYMetric, side: 'ist' | 'ziel', state: CalcState | undefined): number {
  if (!isComplete(state)) return 0;
  const kpis = side === 'ist' ? knownKpis(state.ist) : targetKpis(state);
  return find(metric)?.ofCalculator?.(state[side], kpis, computeInvestment(state)) ?? 0;
}

/** The value of the actual state; 0 without a calculator state. */
export function calcMetricValue(metric: ChartYMetric, calcState?: CalcState): number {
  return calculatorValue(metric, 'ist', calcState);
}

/** The same of the target state. */
export function targetMetricValue(metric: ChartYMetric, calcState?: CalcState): number {
  return calculatorValue(metric, 'ziel', calcState);
}

const EVERY_METRIC = [...stepMetricKeys, ...summaryMetricKeys, ...calcMetricKeys];

/** What each chart type accepts; the first entry of a list is its default. */
const ACCEPTED: Record<ChartType, { layouts: readonly ChartLayoutMode[]; metrics: readonly ChartYMetric[] }> = {
  line: { layouts: ['overlay', 'side-by-side', 'stacked'], metrics: EVERY_METRIC },
  bar: { layouts: ['overlay', 'side-by-side', 'stacked'], metrics: EVERY_METRIC },
  'stacked-bar': {
    layouts: ['overlay', 'side-by-side', 'stacked'],
    metrics: ['avgSec', 'avgMin', 'mudaCount', 'totalCycleTimeSec'],
  },
  donut: { layouts: ['overlay', 'side-by-side'], metrics: ['avgSec', 'avgMin', 'count', 'mudaCount', ...calcMetricKeys] },
  radar: { layouts: ['overlay'], metrics: EVERY_METRIC },
  'polar-area': { layouts: ['overlay'], metrics: EVERY_METRIC },
  waterfall: { layouts: ['overlay'], metrics: ['avgSec', 'avgMin', 'totalCycleTimeSec', ...calcMetricKeys] },
  gauge: { layouts: ['overlay'], metrics: ['oeePct', 'kapazitaetPct', 'ausschussPct', 'produktivitaet', 'bedarfProTag'] },
  heatmap: { layouts: ['overlay'], metrics: EVERY_METRIC },
};

export function allowedLayoutModes(chartType: ChartType): readonly ChartLayoutMode[] {
  return (ACCEPTED[chartType] ?? ACCEPTED[CHART_TYPES[0]]).layouts;
}

export function allowedYMetrics(chartType: ChartType): readonly ChartYMetric[] {
  return (ACCEPTED[chartType] ?? ACCEPTED[CHART_TYPES[0]]).metrics;
}
