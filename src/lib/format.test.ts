import { expect, test } from 'vitest';
import { clampNumber, roundTo } from './format';

test('halves go up, whatever their binary form or size', () => {
  expect([roundTo(1.005, 2), roundTo(-2.5, 0), roundTo(8.345, 2), roundTo(1e21, 2)]).toEqual([1.01, -2, 8.35, 1e21]);
  expect(roundTo(335 * 0.03, 1)).toBe(10.1);
  expect(roundTo(Number.NaN, 2)).toBeNaN();
});

test('what is no finite number gives the lower bound', () => {
  expect([Number.NaN, Number.POSITIVE_INFINITY, 7, -1, 3].map((value) => clampNumber(value, 0, 5))).toEqual([0, 0, 5, 0, 3]);
});
