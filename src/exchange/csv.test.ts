import { expect, test } from 'vitest';
import { decodeCsv, parseCsv, toCsv } from './csv';

test('texts travel as they are and none of them runs as a formula', () => {
  const texts = ['=1+1', "'=1+1", '@x', '-', '\tx', "'s", 'a;b', 'c"d', 'e\r\nf', '"', '007', '1-2', ''];
  const text = toCsv([texts, ['Titel'], [-5, 1.5]]);
  expect(text.slice(1, 9)).toBe("'=1+1;''");
  expect(text).toMatch(/\n-5;1\.5$/);
  expect(parseCsv(text)).toEqual([texts, ['Titel'], ['-5', '1.5']]);
});

test('what other programs write is read too', () => {
  expect(parseCsv('a,"b,c"\r\n\r\nd\r\n')).toEqual([['a', 'b,c'], [], ['d']]);
  expect(parseCsv('a;"b')).toEqual([['a', '"b']]);
  expect(decodeCsv(Uint8Array.of(0xef, 0xbb, 0xbf, 0xc3, 0xbc))).toBe('ü');
  expect(decodeCsv(Uint8Array.of(0xfc))).toBe('ü');
});
