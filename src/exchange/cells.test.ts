/*
 * Checks how numberIn reads decimal signs, grouped thousands and clock times.
 */
import { expect, test } from 'vitest';
import { numberIn } from './cells';

// '1,234' has one sign, so it is 1.234; '1.234,5' has two and is read as grouped.
test.each([
  [1.5, 1.5],
  ['1.5', 1.5],
  ['1,5', 1.5],
  [' -0,25 ', -0.25],
  ['1.234', 1.234],
  ['1,234', 1.234],
  ['1.234,5', 1234.5],
  ['1,234.5', 1234.5],
  ['65\u00a0000,00', 65000],
  ['0:00:12', 12],
  ['1:01:05,5', 3665.5],
  ['01:05.43', 65.43],
  ['1:30', undefined],
  ['12 34', undefined],
  ['12 Stk', undefined],
  [' ', undefined],
  [undefined, undefined],
])('a cell with %j holds the number %s', (cell, expected) => {
  expect(numberIn(cell)).toBe(expected);
});
