/*
 * Checks that typed numbers are read whichever marks stand in them, and that values written by
 * `numberText` come back unchanged through `readNumber`.
 */
import { expect, test } from 'vitest';
import { numberText, readNumber } from './numbers';

// One mark before exactly three digits separates thousands, so "1.440" is 1440, unless a zero or
// more than three digits lead: "0.125" and "1234.567" keep their decimals. The 400 nines overflow
// to Infinity, hence undefined.
test.each([
  ['52', 52],
  ['52 s', 52],
  ['85 %', 85],
  ['480min', 480],
  ['€ 1.200,50', 1200.5],
  ['1,200.50', 1200.5],
  ['1.200,5', 1200.5],
  ['52.000,00', 52000],
  ['1 440', 1440],
  ['1\u00a0234\u202f567,8 kg', 1234567.8],
  ["1'440", 1440],
  ['1’440.5', 1440.5],
  ['1.234.567', 1234567],
  ['1,234,567', 1234567],
  ['1.440', 1440],
  ['12,500', 12500],
  ['0.125', 0.125],
  ['0,125', 0.125],
  ['1234.567', 1234.567],
  ['1 234.567', 1234.567],
  ['37,5', 37.5],
  ['1.44', 1.44],
  ['1.2345', 1.2345],
  [',5', 0.5],
  ['ca.5 m', 5],
  ['52.', 52],
  ['50,- €', 50],
  ['5 Min 30', 5],
  ['10-12', 10],
  ['-3,5', -3.5],
  ['− 50', -50],
  ['CHF480', 480],
  ['', undefined],
  ['abc', undefined],
  ['-', undefined],
  ['.', undefined],
  ['9'.repeat(400), undefined],
])('"%s" is %s', (text, value) => {
  expect(readNumber(text)).toBe(value);
});

test('what a field shows is read as the same number', () => {
  // -12.125 is shown as "-12.1250", since with three decimals it would be read as -12125.
  const values = [0, 52, -3.5, 1.125, -12.125, 0.125, 1440, 1234.567, 0.1 + 0.2, 1e-7, 1e21];
  expect(values.map((value) => readNumber(numberText(value)))).toEqual(values);
});
