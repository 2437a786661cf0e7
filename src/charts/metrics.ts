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

type MetricGroup = 'TimeSec' | 'TimeMin' | 'Count' | 'Euro' | 'Percent';

interface Metric {
  key: ChartYMetric;
  group: MetricGroup;
  unit: '' | 's' | 'min' | 'Stk/MA' | 'Stk' | '€' | '%';
  /** Computed from the laps of one step in one recording. */
  ofStep?: (stats: StepStats, targetSec: number) => number;
  /** Read from one side of the calculator state; undefined where an input is missing. */
  ofCalculator?: (side: CalcInputs, kpis: KnownKpis, investment: InvestmentResult) => number | undefined;
}

/** Every metric in the order of the choice lists. One that is of neither kind gives one value per recording or in all. */
const METRICS: readonly Metric[] = [
  { key: 'avgSec', group: 'TimeSec', unit: 's', ofStep: ({ avgMs }) => avgMs / 1000 },
  { key: 'minSec', group: 'TimeSec', unit: 's', ofStep: ({ minMs }) => minMs / 1000 },
  { key: 'maxSec', group: 'TimeSec', unit: 's', ofStep: ({ maxMs }) => maxMs / 1000 },
  { key: 'spreadSec', group: 'TimeSec', unit: 's', ofStep: ({ minMs, maxMs }) => (maxMs - minMs) / 1000 },
  { key: 'taktDeltaSec', group: 'TimeSec', unit: 's', ofStep: ({ avgMs }, targetSec) => avgMs / 1000 - targetSec },
  { key: 'kundentaktSec', group: 'TimeSec', unit: 's', ofCalculator: (_, kpis) => kpis.kundentaktSec },
  { key: 'totalCycleTimeSec', group: 'TimeSec', unit: 's' },
  { key: 'avgMin', group: 'TimeMin', unit: 'min', ofStep: ({ avgMs }) => avgMs / 60000 },
  { key: 'durchlaufzeitMin', group: 'TimeMin', unit: 'min', ofCalculator: (_, kpis) => kpis.durchlaufzeitMin },
  { key: 'ruestzeitMin', group: 'TimeMin', unit: 'min', ofCalculator: (_, kpis) => kpis.ruestzeitMin },
  { key: 'stoerzeitMin', group: 'TimeMin', unit: 'min', ofCalculator: (_, kpis) => kpis.stoerzeitMin },
  { key: 'count', group: 'Count', unit: '', ofStep: ({ count }) => count },
  // The laps know nothing of waste tags: the series builder counts them.
  { key: 'mudaCount', group: 'Count', unit: '', ofStep: () => 0 },
  { key: 'produktivitaet', group: 'Count', unit: 'Stk/MA', ofCalculator: (_, kpis) => kpis.produktivitaet },
  { key: 'bedarfProTag', group: 'Count', unit: 'Stk', ofCalculator: (side) => finiteOrZero(side.bedarfProTag) },
  { key: 'einsparungEuro', group: 'Euro', unit: '€', ofCalculator: (_, __, investment) => investment.gesamtEinsparungProJahr },
  { key: 'investitionEuro', group: 'Euro', unit: '€', ofCalculator: (_, __, investment) => investment.gesamtInvestition },
  { key: 'savingsPct', group: 'Percent', unit: '%' },
  { key: 'oeePct', group: 'Percent', unit: '%', ofCalculator: (_, kpis) => kpis.oee },
  { key: 'kapazitaetPct', group: 'Percent', unit: '%', ofCalculator: (_, kpis) => kpis.kapazitaetAuslastungPct },
  { key: 'ausschussPct', group: 'Percent', unit: '%', ofCalculator: (side) => finiteOrZero(side.ausschussquotePct) },
];

const keysOf = (metrics: readonly Metric[]) => metrics.map((metric) => metric.key);
const find = (key: ChartYMetric) => METRICS.find((metric) => metric.key === key);

export const stepMetricKeys = keysOf(METRICS.filter((metric) => metric.ofStep));
export const calcMetricKeys = keysOf(METRICS.filter((metric) => metric.ofCalculator));
export const summaryMetricKeys = keysOf(METRICS.filter((metric) => !metric.ofStep && !metric.ofCalculator));

/** The metrics by group, each group in the order of the choice lists. */
export const metricGroups: readonly { group: MetricGroup; metrics: readonly ChartYMetric[] }[] = (
  ['TimeSec', 'TimeMin', 'Count', 'Euro', 'Percent'] as const
).map((group) => ({ group, metrics: keysOf(METRICS.filter((metric) => metric.group === group)) }));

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
