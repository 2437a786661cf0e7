/*
 * Tables of cases pin down the limits of the measurability rating and of the preview line.
 */
import { expect, test } from 'vitest';
import { EMPTY_MEASURABILITY, previewLine, rateMeasurability } from './reflection';

// A single filled field gives no rating, so 'no' alone is undefined rather than red. Unknown words
// such as 'Ja' still count as filled and end up yellow.
test.each([
  [{ isNumerical: 'yes', dataSource: 'measured' }, 'green'],
  [{ isNumerical: 'yes', dataSource: 'system' }, 'green'],
  [{ isNumerical: 'yes', dataSource: 'observed' }, 'yellow'],
  [{ isNumerical: 'yes', frequency: 'daily' }, 'yellow'],
  [{ isNumerical: 'partial', dataSource: 'system' }, 'yellow'],
  [{ isNumerical: 'no', dataSource: 'measured' }, 'red'],
  [{ dataSource: 'measured', frequency: 'daily' }, 'yellow'],
  [{ isNumerical: 'Ja', dataSource: 'Systemdaten' }, 'yellow'],
  [{ isNumerical: 'no' }, undefined],
])('the measurability check %o is rated %s', (answers, rating) => {
  expect(rateMeasurability({ ...EMPTY_MEASURABILITY, ...answers } as typeof EMPTY_MEASURABILITY)).toBe(rating);
});

// The limit leaves out the full stops: 61 characters become 60 plus three.
test.each([
  ['a short first line', ' Takt 60 s \r\nmehr', 'Takt 60 s'],
  ['a line that just fits', 'x'.repeat(60), 'x'.repeat(60)],
  ['a longer line', 'x'.repeat(61), `${'x'.repeat(60)}...`],
])('the preview of %s', (_, text, preview) => {
  expect(previewLine(text, 60)).toBe(preview);
});
