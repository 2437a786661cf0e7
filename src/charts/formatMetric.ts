import type { ChartYMetric } from '../db/types';
import { formatEuro, formatNumber, formatPercent, withEuroSign } from '../i18n/format';
import { ownUnit } from '../i18n/ownWord';
import { roundTo } from '../lib/format';
import { metricUnit } from './metrics';

const DECIMALS = { s: 2, min: 1, '€': 0, '%': 1, 'Stk/MA': 1, Stk: 0, '': 0 };

/** A tick or a value as a chart writes it, in the unit of the metric. */
export function formatMetricValue(value: number, metric: ChartYMetric): string {
  const unit = metricUnit(metric);
  if (unit === '%') return formatPercent(value, DECIMALS[unit]);
  if (unit === '€') return value >= 1000 ? withEuroSign(`${formatNumber(value / 1000, 1)}k`) : formatEuro(value, DECIMALS[unit]);
  const figure = formatNumber(value, DECIMALS[unit]);
  return unit === 's' || unit === '' ? `${figure}${unit}` : `${figure} ${ownUnit(unit)}`;
}

/** A value as the drawings without a metric of their own write it. */
export function formatValue(value: number, metric?: ChartYMetric): string {
  return metric ? formatMetricValue(value, metric) : formatNumber(value, 1);
}

/** The text of a tick, empty where it would not say its very value. On a small scale half a piece would read as a whole one. */
export function tickText(tick: number, metric?: ChartYMetric): string {
  const decimals = metric ? DECIMALS[metricUnit(metric)] : 1;
  return roundTo(tick, decimals) === tick ? formatValue(tick, metric) : '';
}
