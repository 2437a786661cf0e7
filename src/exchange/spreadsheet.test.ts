import { type CellObject, utils, write } from '@e965/xlsx';
import { expect, test } from 'vitest';
import { readSheets } from './spreadsheet';

const SECOND = 1 / 86_400;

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
