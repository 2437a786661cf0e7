import { decimalSign } from '../i18n/format';
import type { Cell, Row } from './cells';

const BYTE_ORDER_MARK = '\uFEFF';

/** Far more than an import uses. */
const MAX_FIELDS = 300_000;

/**
 * A program may split at any of these, also within a text: one that expects commas sees no quotation marks behind semicolons.
 * Some drop the blanks before a formula.
 */
const FORMULA = /(^|[;,\t\r\n])(?=[\p{Zs}'"]*[=+\-@])/gu;
const GUARDED_FORMULA = /(^|[;,\t\r\n])'(?=[\p{Zs}'"]*[=+\-@])/gu;

/**
 * Rows as semicolon-separated text. An apostrophe before what spreadsheets would run as a formula keeps them from it. Those
 * that split at semicolons read figures in the way of their country, so these are written like on the pages.
 */
export function toCsv(rows: readonly Cell[][]): string {
  return BYTE_ORDER_MARK + rows.map((row) => row.map(toField).join(';')).join('\n');
}

function toField(cell: Cell): string {
  const text = typeof cell === 'string' ? cell.replace(FORMULA, "$1'") : String(cell).replace('.', decimalSign());
  return /[;"\n\r]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

/** Texts may hold either sign. Empty fields tell: two of the sign that separates stand together there. */
function separatorOf(text: string): string {
  const emptyFields = (separator: string) => text.split(separator.repeat(2)).length;
  return emptyFields(',') > emptyFields(';') || !text.includes(';') ? ',' : ';';
}

/** The fields of the text as they stand: a day, "007" and "1-2" are no numbers. Blank lines are empty rows. */
export function parseCsv(text: string): Row[] {
  const separator = separatorOf(text.slice(0, 5000));
  const field = new RegExp(`(?:"([^"]*(?:""[^"]*)*)"|([^${separator}\\r\\n]*))(${separator}|\\r\\n|\\n|\\r|$)`, 'gy');
  const source = text.replace(BYTE_ORDER_MARK, '');
  const rows: Row[] = [[]];
  let left = MAX_FIELDS;
  for (const [, quoted, plain = '', end] of source.matchAll(field)) {
    const value = quoted?.replaceAll('""', '"') ?? plain;
    rows.at(-1)?.push(value.replace(GUARDED_FORMULA, '$1'));
    if (end === '' || --left === 0) break;
    if (end !== separator) rows.push([]);
  }
  const filled = rows.map((row) => (row.length === 1 && row[0] === '' ? [] : row));
  return filled.at(-1)?.length === 0 ? filled.slice(0, -1) : filled;
}

/** Spreadsheets also save such files in the old Western encoding. */
export function decodeCsv(bytes: Uint8Array<ArrayBuffer>): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}
