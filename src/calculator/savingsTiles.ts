import { difference, type KpiResult } from '../figures/kpis';
import { formatEuro, formatNumber, formatPercent, withEuroSign } from '../i18n/format';
import { ownUnit } from '../i18n/ownWord';
import { roundTo } from '../lib/format';
import { formatPerYear, UNKNOWN } from './format';
import type { CalcFigures } from './money';

interface SavingsTile {
  /** A key of the catalog. */
  label: string;
  value: string;
  positive: boolean;
}

interface SavingsTiles {
  tiles: SavingsTile[];
  /** Whether there is anything to compare yet. */
  hasData: boolean;
  /** A saving in time waits for a salary to become money. */
  needsSalary: boolean;
}

/** "-2.0 Sek/Stk": a saving that no salary turns into money yet. */
export function timeSavingText(seconds: number, secondsUnit: string): string {
  return `-${formatNumber(seconds, 1)} ${secondsUnit}/${ownUnit('Stk')}`;
}

function reduction(label: string, delta: number, unit: string): SavingsTile[] {
  if (delta === 0) return [];
  return [{ label, value: `${delta > 0 ? '-' : '+'}${formatNumber(Math.abs(delta), 1)}${unit}`, positive: delta > 0 }];
}

/** What the way from the actual to the target state saves. `units` are the catalog's words. */
export function savingsTiles(figures: CalcFigures, units: { sec: string; min: string }): SavingsTiles {
  const { ist, ziel, savedSec, timeSavings, investment } = figures;
  const saved = (figure: keyof KpiResult) => roundTo(difference(ist[figure], ziel[figure]), 1);
  const assembly = saved('montageZeitGesamtSec');
  const disruption = saved('stoerzeitMin');
  const oee = roundTo(difference(ziel.oee, ist.oee), 1);
  const total = investment.gesamtEinsparungProJahr;
  const hasData = [total, assembly, disruption, oee, timeSavings, savedSec].some((figure) => figure !== 0);

  const money = Math.max(timeSavings, figures.assemblySavings);
  const seconds = savedSec > 0 ? savedSec : assembly;
  const needsSalary = money <= 0 && seconds > 0;
  const timeTile: SavingsTile = {
    label: 'calc.results.timeOptimization',
    value: money > 0 ? formatPerYear(money) : needsSalary ? timeSavingText(seconds, units.sec) : formatPerYear(),
    positive: money > 0 || needsSalary,
  };
  const yearTile: SavingsTile = {
    label: 'calc.results.savingsPerYear',
    value: total > 0 ? formatEuro(total, 0) : withEuroSign(UNKNOWN),
    positive: total > 0,
  };
  const oeeTile: SavingsTile = {
    label: 'calc.results.oee',
    value: hasData ? `${oee > 0 ? '+' : ''}${formatPercent(oee, 1)}` : '— %',
    positive: oee > 0,
  };
  return {
    tiles: [
      yearTile,
      timeTile,
      ...reduction('calc.results.assemblyTime', assembly, 's'),
      ...reduction('calc.results.disruptionTime', disruption, ` ${units.min}`),
      ...(oee !== 0 || !hasData ? [oeeTile] : []),
    ],
    hasData,
    needsSalary,
  };
}
