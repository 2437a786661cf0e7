/*
 * Checks that taking markup out of a typed text leaves the caret at the matching place.
 */
import { expect, test } from 'vitest';
import { withoutMarkup } from './typedText';

/** The caret stands where the bar is. */
test.each([
  ['nothing to remove', 'Takt 5 < 6 |s', 'Takt 5 < 6 |s'],
  ['markup closed at the caret', 'Takt <x>| ok', 'Takt | ok'],
  ['markup opened before a ">"', 'Takt <|x> ok', 'Takt | ok'],
  ['markup behind the caret', 'Ta|kt <x> ok', 'Ta|kt  ok'],
  ['several pasted tags', '<b>Takt</b> 60| s', 'Takt 60| s'],
  ['more than fits', '1234567890123456|', '123456789012345|'],
])('a typed text with %s', (_, before, after) => {
  // The index of the bar is the caret's position. In the last row the limit of 15 cuts sixteen
  // digits and pulls the caret from 16 to 15.
  const at = before.indexOf('|');
  const { text, caret } = withoutMarkup(before.replace('|', ''), at, 15);
  expect(`${text.slice(0, caret)}|${text.slice(caret)}`).toBe(after);
});
