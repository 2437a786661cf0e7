import type { ChartYMetric } from '../db/types';
import { labelled } from '../i18n/format';
import { formatValue } from './formatMetric';
import type { ChartSeries } from './series';

const MOST_POINTS = 20;

/** What a drawing shows, in words: its accessible name. */
export function describeSeries(series: readonly ChartSeries[], metric?: ChartYMetric): string {
  return series
    .map(({ label, points }) => {
      const values = points
        .slice(0, MOST_POINTS)
        .map((point) => `${point.label === label ? '' : `${point.label} `}${formatValue(point.value, metric)}`);
      return labelled(label, `${values.join(', ')}${points.length > MOST_POINTS ? ' …' : ''}`);
    })
    .join('; ');
}
