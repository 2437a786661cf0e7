import type { IstZielMetric } from '../charts/geometry';
import { paletteColor } from '../charts/palette';
import type { ChartSeries } from '../charts/series';
import type { CalcState } from '../db/types';
import type { KnownKpis, KpiResult } from '../figures/kpis';

/** A metric whose sides are known as far as their inputs go. */
export type KnownMetric = Pick<IstZielMetric, 'label' | 'unit'> & Partial<IstZielMetric>;

export function isComparable(metric: KnownMetric): metric is IstZielMetric {
  return metric.ist !== undefined && metric.ziel !== undefined;
}

/** The key figures of the visual comparison. `t` looks up in the calculator's catalog. */
export function comparisonMetrics(
  { ist: istInputs, ziel: zielInputs }: CalcState,
  ist: KnownKpis,
  ziel: KnownKpis,
  t: (key: string) => string,
): KnownMetric[] {
  const metric = (key: string, figure: keyof KpiResult, unit: string): KnownMetric => ({
    label: t(`calc.results.${key}`),
    ist: ist[figure],
    ziel: ziel[figure],
    unit,
  });
  const seconds = t('calc.timeUnits.sec');
  return [
    metric('maPerDay', 'mitarbeiterProTag', 'MA'),
    metric('customerTakt', 'kundentaktSec', seconds),
    { label: 'NWZZ', ist: istInputs.nwzzSec || undefined, ziel: zielInputs.nwzzSec || undefined, unit: seconds },
    metric('assemblyTimeTotal', 'montageZeitGesamtSec', seconds),
    metric('disruptionTimePerDay', 'stoerzeitMin', 'Min'),
    metric('setupTimePerDay', 'ruestzeitMin', 'Min'),
    metric('swip', 'swip', 'Stk'),
    metric('productivity', 'produktivitaet', 'Stk/MA'),
    metric('oee', 'oee', '%'),
  ];
}

/** The metrics as an actual and a target series. */
export function comparisonSeries(metrics: readonly IstZielMetric[]): ChartSeries[] {
  const series = (label: string, side: 'ist' | 'ziel', color: string): ChartSeries => ({
    label,
    color,
    points: metrics.map((metric, index) => ({ index, label: metric.label, value: metric[side] })),
  });
  return [series('IST', 'ist', paletteColor(7)), series('ZIEL', 'ziel', paletteColor(0))];
}
