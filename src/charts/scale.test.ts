/*
 * Pins down how values become an axis and how figures are written beside it. Ticks are chosen for
 * a largest value, joined into a scale that includes 0, and then thinned out where their texts
 * would collide. The expected arrays are exact, so a change of step or rounding shows up here.
 */
import { expect, test } from 'vitest';
import type { ChartYMetric } from '../db/types';
import { formatMetricValue, tickText } from './formatMetric';
import { niceTicks, valueScale, writtenTicks } from './ticks';

// The last tick may lie below or above the largest value: with a step of 2, 12.9 ends at 12 and
// 13.2 at 14. Without a usable maximum only 0 remains.
test.each([
  [12, 5, [0, 2, 4, 6, 8, 10, 12]],
  [12.9, 5, [0, 2, 4, 6, 8, 10, 12]],
  [13.2, 5, [0, 2, 4, 6, 8, 10, 12, 14]],
  [37, 5, [0, 10, 20, 30, 40]],
  [34, 5, [0, 5, 10, 15, 20, 25, 30, 35]],
  [0.5, 5, [0, 0.1, 0.2, 0.3, 0.4, 0.5]],
  [12, 3, [0, 5, 10]],
  [0, 5, [0]],
  [-3, 5, [0]],
  [Number.MIN_VALUE, 5, [0]],
  [Number.POSITIVE_INFINITY, 5, [0]],
])('ticks up to %d in about %d steps', (max, count, ticks) => {
  expect(niceTicks(max, count)).toEqual(ticks);
});

test('a scale reaches below 0 only for negative values', () => {
  expect(valueScale([-7, 12])).toEqual({
    ticks: [-7, -6, -5, -4, -3, -2, -1, 0, 2, 4, 6, 8, 10, 12],
    bottom: -7,
    range: 19,
  });
  expect(valueScale([-12.9, 0])).toMatchObject({ bottom: -12.9, range: 12.9 });
  expect(valueScale([3, 12])).toMatchObject({ bottom: 0, range: 12 });
  expect(valueScale([17.4])).toEqual({ ticks: [0, 5, 10, 15], bottom: 0, range: 17.4 });
  // The range is 1 rather than 0, since the plot divides by it.
  expect(valueScale([0, 0])).toEqual({ ticks: [0], bottom: 0, range: 1 });
  expect(new Set(valueScale([0.002]).ticks).size).toBe(valueScale([0.002]).ticks.length);
});

test('tick texts keep their distance where the two halves have different steps', () => {
  const { ticks } = valueScale([-7, 12]);
  // Steps of 1 below 0 are closer than 1.5, so every second one goes; those of 2 above it all
  // stay.
  expect([...writtenTicks(ticks, 1.5)].sort((a, b) => a - b)).toEqual([-6, -4, -2, 0, 2, 4, 6, 8, 10, 12]);
});

test.each<[number, ChartYMetric, string]>([
  [12.5, 'avgSec', '12.50s'],
  [1.25, 'avgMin', '1.3 min'],
  [1500, 'einsparungEuro', '€1.5k'],
  [999.6, 'investitionEuro', '€1,000'],
  [45.26, 'oeePct', '45.3%'],
  [33.33, 'produktivitaet', '33.3 Stk/MA'],
  [99.5, 'bedarfProTag', '100 Stk'],
  [2.5, 'count', '3'],
])('%d as %s', (value, metric, text) => {
  // 999.6 is written in full although it rounds to 1,000, while 1500 is shortened.
  expect(formatMetricValue(value, metric)).toBe(text);
});

test('half a measurement is no tick text: it would read as a whole one', () => {
  expect([0, 0.5, 1].map((tick) => tickText(tick, 'count'))).toEqual(['0', '', '1']);
});
