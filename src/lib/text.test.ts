/*
 * Checks what is left of a text once markup, outer spaces and excess length are gone.
 */
import { expect, test } from 'vitest';
import { sanitizeText, stripTags } from './text';

test.each([
  [' <b>Hi</b> there ', 200, 'Hi there'],
  ['x < 5 and y > 3', 200, 'x  3'],
  ['a<b', 200, 'a<b'],
  ['abc def', 4, 'abc '],
  ['a>b<c', 200, 'a>b<c'],
])('"%s" cut to %d is stored as "%s"', (text, max, expected) => {
  expect(sanitizeText(text, max)).toBe(expected);
});

// Without any ">" the pattern gets an empty string. Searched from each "<" to the end, the time
// would grow with the square of the length.
test('a text of nothing but "<" holds up no page', () => {
  const began = performance.now();
  expect(sanitizeText('<'.repeat(1_500_000), 3)).toBe('<<<');
  expect(performance.now() - began).toBeLessThan(1000);
});

test('spaces at the ends survive while a text is being typed', () => {
  expect(stripTags(' <i>a</i> ')).toBe(' a ');
});
