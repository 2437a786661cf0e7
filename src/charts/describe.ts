/*
 * Puts each series into words through `describeValues` and joins them with semicolons.
 */
import type { ChartYMetric } from '../db/types';
import { describeValues } from '../i18n/format';
import { formatValue } from './formatMetric';
import type { ChartSeries } from './series';

/** What a drawing shows, in words: its accessible name. */
export function describeSeries(series: readonly ChartSeries[], metric?: ChartYMetric): string {
  return series
    .map(({ label, points }) =>
      describeValues(label, points, (point) => {
        const value = formatValue(point.value, metric);
        // A point labelled like its series gives just its value, which avoids repeating the name.
        return point.label === label ? value : `${point.label} ${value}`;
      }),
    )
    .join('; ');
}
