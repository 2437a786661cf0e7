import type { ChartYMetric } from '../db/types';
import { formatNumber, formatPercent } from '../i18n/format';
import { ownUnit } from '../i18n/ownWord';
import { roundTo } from '../lib/format';
import { metricUnit } from './metrics';

const FORMATS = {
  s: { decimals: 2, suffix: 's' },
  min: { decimals: 1, suffix: ' min' },
  '€': { decimals: 0, suffix: ' €' },
  '%': { decimals: 1, suffix: '%' },
  'Stk/MA': {
    decimals: 1,
    get suffix() {
      return ` ${ownUnit('Stk/MA')}`;
    },
  },
  Stk: {
    decimals: 0,
    get suffix() {
      return ` ${ownUnit('Stk')}`;
    },
  },
  '': { decimals: 0, suffix: '' },
};

/** A tick or a value as a chart writes it, in the unit of the metric. */
export function formatMetricValue(value: number, metric: ChartYMetric): string {
  const unit = metricUnit(metric);
  if (unit === '€' && value >= 1000) return `${formatNumber(value / 1000, 1)}k €`;
  const { decimals, suffix } = FORMATS[unit];
  return unit === '%' ? formatPercent(value, decimals) : `${formatNumber(value, decimals)}${suffix}`;
}

/** The text of a tick, empty where it would not say its very value. */
export function tickText(tick: number, metric: ChartYMetric): string {
  return isExactTick(tick, metric) ? formatMetricValue(tick, metric) : '';
}

/** Whether the metric's text of a tick says its very value. On a small scale half a piece would read as a whole one. */
export function isExactTick(tick: number, metric: ChartYMetric): boolean {
  return roundTo(tick, FORMATS[metricUnit(metric)].decimals) === tick;
}
