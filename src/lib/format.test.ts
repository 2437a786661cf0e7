import { expect, test } from 'vitest';
import { fixed, formatSeconds, formatStopwatch, roundTo } from './format';

test.each([
  [1005, '1.01s'],
  [15, '0.02s'],
  [45000, '45.00s'],
  [1500, '1.50s'],
  [0, '0.00s'],
  [0.0000001, '0.00s'],
  [1004.9999, '1.00s'],
])('%d ms in seconds are %s', (ms, expected) => {
  expect(formatSeconds(ms)).toBe(expected);
});

test.each([
  [65432, '01:05.43'],
  [100 * 60_000, '100:00.00'],
  [999.99, '00:00.99'],
])('%d ms on a stopwatch are %s', (ms, expected) => {
  expect(formatStopwatch(ms)).toBe(expected);
});

test('halves go up, whatever their binary form or size', () => {
  expect([roundTo(1.005, 2), roundTo(-2.5, 0), roundTo(8.345, 2), roundTo(1e21, 2)]).toEqual([1.01, -2, 8.35, 1e21]);
  expect(fixed(2.5, 0)).toBe('3');
  expect(roundTo(335 * 0.03, 1)).toBe(10.1);
  expect(roundTo(Number.NaN, 2)).toBeNaN();
});
