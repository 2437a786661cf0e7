/*
 * Expects points, commas and spaces to be read as grouping or decimal marks: "1.234,50" is 1234.5.
 */
import { expect, test } from 'vitest';
import { parseAmount } from './NumberField';

test.each([
  ['52.000', 52000],
  ['52,000', 52000],
  ['1 234 567', 1234567],
  ['1.234,50', 1234.5],
  ['0,42', 0.42],
  ['52.', 52],
  ['', undefined],
])('the amount "%s"', (text, amount) => {
  expect(parseAmount(text)).toBe(amount);
});
