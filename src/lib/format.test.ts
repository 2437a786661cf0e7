import { expect, test } from 'vitest';
import { roundTo } from './format';

test('halves go up, whatever their binary form or size', () => {
  expect([roundTo(1.005, 2), roundTo(-2.5, 0), roundTo(8.345, 2), roundTo(1e21, 2)]).toEqual([1.01, -2, 8.35, 1e21]);
  expect(roundTo(335 * 0.03, 1)).toBe(10.1);
  expect(roundTo(Number.NaN, 2)).toBeNaN();
});
