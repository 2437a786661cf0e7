/*
 * Checks reading with workbooks that the library itself makes, and writing by unpacking the file
 * and searching its XML.
 */
import { type CellObject, utils, write } from '@e965/xlsx';
import { expect, test } from 'vitest';
import { unpackXmlParts } from './archive';
import { readSheets, writeSheets } from './spreadsheet';

/**
 * Spreadsheets count in days, so 1.5 is 36 hours.
 */
const SECOND = 1 / 86_400;

// The letters in "days" and [Red] must not turn 12.5 into a date.
test.each([
  [12 * SECOND, 'h:mm:ss', '0:00:12'],
  [90.5 * SECOND, 'mm:ss.0', '0:01:30.5'],
  [1.5, '[h]:mm:ss', '36:00:00'],
  [SECOND, '[$-x-systime]h:mm:ss AM/PM', '0:00:01'],
  [46_071.5, 'dd/mm/yyyy hh:mm', '2026-02-18'],
  [12.5, '0.0" days"', 12.5],
  [12.5, '[Red]0.0', 12.5],
])('%d shown as %s is read as %s', async (v, z, expected) => {
  const cell: CellObject = { t: 'n', v, z };
  const workbook = utils.book_new({ '!data': [[cell]], '!ref': 'A1' }, 'A');
  const file = new Uint8Array(write(workbook, { type: 'array', bookType: 'xlsx' }) as ArrayBuffer);
  expect(await readSheets(file, [])).toEqual(new Map([['A', [[expected]]]]));
});

test('labels are as wide as they need, long answers wrap, and a title runs on over the empty cells beside it', async () => {
  const rows = [
    ['Prozessschrittaufnahme', ''],
    ['Aufnahmedatum:', '2026-02-18'],
    [1, 'Ein Wort nach dem anderen. '.repeat(20)],
  ];
  const parts = await unpackXmlParts(new Uint8Array(writeSheets([{ name: 'A', rows, widths: [5, 40] }])), 1e6);
  const [styles = '', sheet = ''] = ['xl/styles.xml', 'xl/worksheets/sheet1.xml'].map((name) =>
    new TextDecoder().decode(new Map(parts).get(name)),
  );
  expect(styles).toContain('wrapText="1"');
  // "Aufnahmedatum:" has 14 letters and gets a width of 15 in place of 5; the longer title is not
  // counted.
  expect(sheet).toMatch(/<col min="1" max="1" width="15\..*<col min="2" max="2" width="40\./);
  expect(sheet).toMatch(/<c r="A1" t="s">.*<c r="A2" t="s".*<row r="3" ht="2\d\d".*<c r="B3" s="1"/);
  // A cell beside the title, even an empty text, would cut it off.
  expect(sheet).not.toContain('r="B1"');
});
