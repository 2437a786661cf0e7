import type { CalcState } from '../db/types';
import type { KpiResult } from '../figures/kpis';

export interface IstZielMetric {
  label: string;
  ist: number;
  ziel: number;
  unit: string;
}

/** The key figures of the visual comparison. `t` looks up in the calculator's catalog. */
export function comparisonMetrics(
  { ist: istInputs, ziel: zielInputs }: CalcState,
  ist: KpiResult,
  ziel: KpiResult,
  t: (key: string) => string,
): IstZielMetric[] {
  const metric = (key: string, figure: keyof KpiResult, unit: string): IstZielMetric => ({
    label: t(`calc.results.${key}`),
    ist: ist[figure],
    ziel: ziel[figure],
    unit,
  });
  const seconds = t('calc.timeUnits.sec');
  return [
    metric('maPerDay', 'mitarbeiterProTag', 'MA'),
    metric('customerTakt', 'kundentaktSec', seconds),
    { label: 'NWZZ', ist: istInputs.nwzzSec, ziel: zielInputs.nwzzSec, unit: seconds },
    metric('assemblyTimeTotal', 'montageZeitGesamtSec', seconds),
    metric('disruptionTimePerDay', 'stoerzeitMin', 'Min'),
    metric('setupTimePerDay', 'ruestzeitMin', 'Min'),
    metric('swip', 'swip', 'Stk'),
    metric('productivity', 'produktivitaet', 'Stk/MA'),
    metric('oee', 'oee', '%'),
  ];
}
