import { expect, test } from 'vitest';
import { clampNumber, sanitizeText, shortenApart, stripTags } from './text';

test.each([
  [' <b>Hi</b> there ', 200, 'Hi there'],
  ['x < 5 and y > 3', 200, 'x  3'],
  ['a<b', 200, 'a<b'],
  ['abc def', 4, 'abc '],
])('"%s" cut to %d is stored as "%s"', (text, max, expected) => {
  expect(sanitizeText(text, max)).toBe(expected);
});

test('spaces at the ends survive while a text is being typed', () => {
  expect(stripTags(' <i>a</i> ')).toBe(' a ');
});

test('what is no finite number gives the lower bound', () => {
  expect([Number.NaN, Number.POSITIVE_INFINITY, 7, -1, 3].map((value) => clampNumber(value, 0, 5))).toEqual([0, 0, 5, 0, 3]);
});

test.each([
  ['by their beginnings', { 'Before the change': 'Before the…', 'After the change': 'After the …' }],
  ['by their numbers', { 'Recording 1': 'Recording 1', 'Recording 12': 'Recordin 12', Packing: 'Packing' }],
  ['by their ends', { Kabelbaummontage1: 'Kabelb…age1', Kabelbaummontage2: 'Kabelb…age2' }],
  [
    'in two places',
    {
      'Screws left front': 'Scr lef fro',
      'Screws left rear': 'Scr lef rea',
      'Screws right front': 'Scr rig fro',
      'Screws right rear': 'Scr rig rea',
    },
  ],
])('names that differ %s stay apart when they are shortened', (_, names) => {
  expect(shortenApart(Object.keys(names), 10)).toEqual(Object.values(names));
});
