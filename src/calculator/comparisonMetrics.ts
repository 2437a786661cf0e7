import type { IstZielMetric } from '../charts/geometry';
import { paletteColor } from '../charts/palette';
import type { ChartSeries } from '../charts/series';
import type { CalcState } from '../db/types';
import type { KnownKpis, KpiResult } from '../figures/kpis';
import { sideName } from '../i18n/ownWord';

/** A metric whose sides are known as far as their inputs go. */
type KnownMetric = Pick<IstZielMetric, 'label' | 'unit'> & Partial<IstZielMetric>;

export function isComparable(metric: KnownMetric): metric is IstZielMetric {
  return metric.ist !== undefined && metric.ziel !== undefined;
}

/** Employees, as the unit of pieces for each of them has it. */
export const employeeUnit = (t: (key: string) => string) => t('calc.units.piecesPerEmployee').split('/')[1] ?? '';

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
  const minutes = t('calc.timeUnits.min');
  return [
    metric('maPerDay', 'mitarbeiterProTag', employeeUnit(t)),
    metric('customerTakt', 'kundentaktSec', seconds),
    { label: 'NWZZ', ist: istInputs.nwzzSec || undefined, ziel: zielInputs.nwzzSec || undefined, unit: seconds },
    metric('assemblyTimeTotal', 'montageZeitGesamtSec', seconds),
    metric('disruptionTimePerDay', 'stoerzeitMin', minutes),
    metric('setupTimePerDay', 'ruestzeitMin', minutes),
    metric('swip', 'swip', t('calc.units.pieces')),
    metric('productivity', 'produktivitaet', t('calc.units.piecesPerEmployee')),
    metric('oee', 'oee', '%'),
  ];
}

/** The metrics as an actual and a target series. */
export function comparisonSeries(metrics: readonly IstZielMetric[]): ChartSeries[] {
  const series = (side: 'ist' | 'ziel', color: string): ChartSeries => ({
    label: sideName(side),
    color,
    points: metrics.map((metric, index) => ({ index, label: metric.label, value: metric[side] })),
  });
  return [series('ist', paletteColor(7)), series('ziel', paletteColor(0))];
}
