import { type CellObject, CFB, read, SSF, utils, type WorkBook, type WorkSheet, write } from '@e965/xlsx';
import { monoWidth } from '../lib/fitText';
import { roundTo, twoDigits } from '../lib/format';
import { unpackXmlParts } from './archive';
import { type Cell, type Row, type Sheet, type SheetRows, toSheetName } from './cells';

/** The one place that knows the spreadsheet library. It runs in a worker, which can be stopped when a file keeps it busy. */

const MAX_CELL_TEXT = 32_767;
const MAX_UNPACKED_BYTES = 100 * 2 ** 20;
const MAX_ROWS = 5000;
/** A few stray cells can stretch a sheet to millions of empty ones. */
const MAX_CELLS = 1e6;
const MAX_TOTAL_TEXT = 2e7;

export function writeSheets(sheets: readonly Sheet[]): ArrayBuffer {
  const workbook = utils.book_new();
  let isWrapped = false;
  for (const { name, rows, widths } of sheets) {
    const columns = Math.max(...rows.map((row) => row.length));
    const longest = longestTexts(rows);
    const wide = widths.map((width, column) => Math.max(width, widthFor(longest[column] ?? 0)));
    const lines = rows.map((row) => linesIn(row, wide));
    isWrapped ||= lines.some((count) => count > 1);
    const sheet: WorkSheet = {
      '!data': rows.map((row, i) => {
        const format = lines[i] === 1 ? undefined : WRAPPED;
        return (isHeading(row) ? row.slice(0, 1) : row).map((cell) => toCellObject(cell, format));
      }),
      '!ref': utils.encode_range({ s: { r: 0, c: 0 }, e: { r: rows.length - 1, c: columns - 1 } }),
      '!cols': wide.map((wch) => ({ wch })),
      // Not every program finds the height of wrapped texts by itself.
      '!rows': lines.map((count) => ({ hpt: LINE_HEIGHT * count })),
    };
    utils.book_append_sheet(workbook, sheet, toSheetName(name));
  }
  // An "array" would go through a text with a letter for each byte. What is opened again is compressed behind that.
  const file: Uint8Array = write(workbook, { bookType: 'xlsx', type: 'buffer', bookSST: true, compression: !isWrapped });
  return isWrapped ? withWrappedCells(file) : new Uint8Array(file).buffer;
}

/** It may stand over the columns beside it. */
const isHeading = ([first, ...others]: readonly Cell[]) => Boolean(first) && others.every((cell) => cell === '');

/** The library writes number formats alone. This one marks the cells that get another style in its place. */
const WRAPPED = '@';
const WRAPPED_STYLE = /<xf numFmtId="49"([^>]*)\/>/;

const LINE_HEIGHT = 16;
/** No row can be higher than 409 points. */
const MAX_LINES = 25;
/** Labels and names stand on one line; longer texts wrap. */
const MAX_LABEL = 20;
const MAX_WIDTH = 100;

/** The length of the longest text in each column. */
function longestTexts(rows: readonly Cell[][]): number[] {
  const longest: number[] = [];
  for (const row of rows) {
    if (isHeading(row)) continue;
    row.forEach((cell, column) => {
      if (typeof cell === 'string' && cell.length > (longest[column] ?? 0)) longest[column] = cell.length;
    });
  }
  return longest;
}

/** The width in which no text of the column has too many lines. */
function widthFor(longest: number): number {
  return Math.min(Math.max(Math.min(longest + 1, MAX_LABEL), Math.ceil(longest / (MAX_LINES - 5))), MAX_WIDTH);
}

function linesIn(row: readonly Cell[], widths: readonly number[]): number {
  if (isHeading(row)) return 1;
  const lines = row.map((cell, column) => (typeof cell === 'string' ? lineCount(cell, widths[column] ?? 0) : 1));
  return Math.min(Math.max(1, ...lines), MAX_LINES);
}

function lineCount(text: string, width: number): number {
  let lines = 0;
  for (const paragraph of text.split('\n')) {
    let used = width;
    for (const word of paragraph.split(' ')) {
      const length = monoWidth(word, 1 / 0.6);
      if (used + 1 + length > width) {
        lines += Math.max(1, Math.ceil(length / width));
        used = length % width;
      } else used += 1 + length;
    }
  }
  return lines;
}

function withWrappedCells(file: Uint8Array): ArrayBuffer {
  const archive = CFB.read(file, { type: 'array' });
  const styles = CFB.find(archive, '/xl/styles.xml');
  if (!styles) throw new Error('The workbook has no styles');
  const text = new TextDecoder().decode(Uint8Array.from(styles.content));
  const wrapped = text.replace(
    WRAPPED_STYLE,
    '<xf numFmtId="0"$1 applyAlignment="1"><alignment vertical="top" wrapText="1"/></xf>',
  );
  CFB.utils.cfb_add(archive, '/xl/styles.xml', new TextEncoder().encode(wrapped));
  return new Uint8Array(CFB.write(archive, { fileType: 'zip', type: 'array', compression: true })).buffer;
}

/** Workbooks write a sign as "_x0041_". What reads like that is no sign, but the text of a person. */
const SIGN_CODE = /_(?=x[\da-f]{4}_)/gi;

/** A text stays a text, also where it reads like a formula or a number. */
function toCellObject(value: Cell, z?: string): CellObject {
  return typeof value === 'number' && Number.isFinite(value)
    ? { t: 'n', v: value, z }
    : { t: 's', v: typeof value === 'number' ? '' : value.slice(0, MAX_CELL_TEXT).replace(SIGN_CODE, '_x005F_'), z };
}

/** The first sheet and the named ones; empty when there is no first sheet. */
export async function readSheets(file: Uint8Array<ArrayBuffer>, names: readonly string[]): Promise<SheetRows> {
  const isArchive = file[0] === 0x50 && file[1] === 0x4b;
  const isOldWorkbook = file[0] === 0xd0 && file[1] === 0xcf;
  if (!isArchive && !isOldWorkbook) throw new Error('Not a workbook');
  const workbook = read(isArchive ? await repack(file) : file, {
    type: 'array',
    dense: true,
    cellNF: true,
    cellText: false,
    cellFormula: false,
    cellHTML: false,
    sheetRows: MAX_ROWS,
    sheets: [0, ...names],
  });
  const [first = ''] = workbook.SheetNames;
  if (!workbook.Sheets[first]) return new Map();
  const wanted = [first, ...names.filter((name) => name !== first && workbook.Sheets[name])];
  if (cellCount(workbook, wanted) > MAX_CELLS) throw new Error('The sheets are too wide');
  const rows = new Map(wanted.map((name) => [name, toRows(workbook, name)]));
  if (totalText(rows) > MAX_TOTAL_TEXT) throw new Error('The workbook holds too much text');
  return rows;
}

/** The archive without compression and with nothing in it but what a workbook's cells need. */
async function repack(file: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  const archive = CFB.utils.cfb_new();
  for (const [name, part] of await unpackXmlParts(file, MAX_UNPACKED_BYTES))
    CFB.utils.cfb_add(archive, `/${name}`, part, { unsafe: true });
  return new Uint8Array(CFB.write(archive, { fileType: 'zip', type: 'array' }));
}

/** Rows and their cells from the first used row and column on; unused rows in between are empty. */
function toRows(workbook: WorkBook, name: string): Row[] {
  const data = Array.from(workbook.Sheets[name]?.['!data'] ?? [], (row) => row ?? []);
  const firstRow = data.findIndex((row) => row.some(Boolean));
  if (firstRow < 0) return [];
  const used = data.slice(firstRow);
  const firstColumn = Math.min(...used.map((row) => row.findIndex(Boolean)).filter((column) => column >= 0));
  const date1904 = workbook.Workbook?.WBProps?.date1904;
  return used.map((row) => Array.from(row.slice(firstColumn), (cell) => cell && cellValue(cell, { date1904 })));
}

function cellCount(workbook: WorkBook, names: readonly string[]): number {
  const rows = names.flatMap((name) => workbook.Sheets[name]?.['!data'] ?? []);
  return rows.reduce((count, row) => count + (row?.length ?? 0), 0);
}

/** Text in quotes, colours and languages, which say nothing about what a number format shows. */
const FORMAT_NOISE = /"[^"]*"|\\.|\[(?!(?:h+|m+|s+)\])[^\]]*\]/gi;

/** Days and times typed into a spreadsheet are numbers with a date format; they become "2026-02-18" and "0:01:30". */
function cellValue({ t, v, z }: CellObject, options: object): Cell | undefined {
  if (t === 's') return String(v);
  if (t !== 'n' || typeof v !== 'number') return undefined;
  if (v < 0 || typeof z !== 'string' || !SSF.is_date(z)) return v;
  const format = z.replace(FORMAT_NOISE, '');
  if (/[hs]/i.test(format) && !/[dy]/i.test(format)) return timeText(v * 86_400);
  if (v < 1 || !/[dy]/i.test(format)) return v;
  const { y, m, d } = SSF.parse_date_code(v, options);
  return [String(y).padStart(4, '0'), twoDigits(m), twoDigits(d)].join('-');
}

function timeText(seconds: number): string {
  const rounded = roundTo(seconds, 3);
  const minutes = Math.floor(rounded / 60);
  return `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}:${twoDigits(roundTo(rounded % 60, 3))}`;
}

function totalText(sheets: SheetRows): number {
  let length = 0;
  for (const rows of sheets.values())
    for (const row of rows) for (const cell of row) if (typeof cell === 'string') length += cell.length;
  return length;
}
