/*
 * Checks that texts survive toCsv and parseCsv while none starts a formula, and that differently
 * written files are read.
 */
import i18next from 'i18next';
import { expect, test } from 'vitest';
import { decodeCsv, parseCsv, toCsv } from './csv';

test('texts travel as they are, and none of them runs as a formula, wherever a program splits the file', async () => {
  await i18next.init({ lng: 'de', resources: {} });
  const formulas = [
    '=1+1',
    '+1',
    '-1',
    '@x',
    "'=1+1",
    'Bond,=1+1,',
    'Bond,"=1+1"',
    'Bond, =1+1',
    "a;\u00a0 ' @x",
    "a,'-1",
    'a;@x',
    'a\t+1',
    '\t=1',
    'e\r\n=1',
    ',=1,-1',
  ];
  const others = ['-', "'s", 'a - 5 mm, b', 'c"d', "it's,'so'", 'e\r\nf', '"', '007', '1-2', '1.5', ''];
  const text = toCsv([[...formulas, ...others], ['Titel'], [5, 1.5]]);
  // slice(1) drops the byte order mark. Splitting ignores quotation marks, as a program expecting
  // another separator would.
  const pieces = text.slice(1).split(/[;,\t\r\n]/);
  expect(pieces.filter((piece) => /^["\s]*[=+\-@]/.test(piece))).toEqual([]);
  expect(parseCsv(text)).toEqual([[...formulas, ...others], ['Titel'], ['5', '1,5']]);
});

test('what other programs write is read too', () => {
  expect(parseCsv('a,"b,c"\r\n\r\nd\r\n')).toEqual([['a', 'b,c'], [], ['d']]);
  expect(parseCsv('a,,b; c\nd; e,1,')).toEqual([
    ['a', '', 'b; c'],
    ['d; e', '1', ''],
  ]);
  // One doubled comma against one doubled semicolon is a tie, which goes to the semicolon.
  expect(parseCsv('a,, b;;1')).toEqual([['a,, b', '', '1']]);
  expect(parseCsv('a;"b')).toEqual([['a', '"b']]);
  expect(decodeCsv(Uint8Array.of(0xef, 0xbb, 0xbf, 0xc3, 0xbc))).toBe('ü');
  // A lone 0xfc is invalid UTF-8, so the fallback decoder reads it.
  expect(decodeCsv(Uint8Array.of(0xfc))).toBe('ü');
});
