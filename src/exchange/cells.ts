import { roundTo } from '../lib/format';

/** The value of one cell of a sheet; a missing cell is undefined. */
export type Cell = string | number;
export type Row = (Cell | undefined)[];

/** A sheet to be written. */
export interface Sheet {
  name: string;
  rows: Cell[][];
  /** Widths of the columns in characters. */
  widths: number[];
}

/** The sheets of a file that was read, by name. */
export type SheetRows = Map<string, Row[]>;

/** The value as a cell; what is absent becomes an empty text. */
export function toCell(value: Cell | undefined | null): Cell {
  return value ?? '';
}

/** Milliseconds as the seconds that sheets hold. */
export function toSeconds(ms: number): number {
  return roundTo(ms / 1000, 3);
}

export const IMPORT_MAX_TEXT_LENGTH = 100;
export const IMPORT_MAX_NUMBER = 36_000;

export function importText(value: Cell | undefined, max = IMPORT_MAX_TEXT_LENGTH): string {
  return String(value ?? '')
    .trim()
    .slice(0, max);
}

/** The number that a cell holds, also as text with a decimal point; undefined for everything else. */
export function numberIn(value: Cell | undefined): number | undefined {
  const number = typeof value === 'string' && value.trim() === '' ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : undefined;
}

export function importNumber(value: Cell | undefined, min = 0, max = IMPORT_MAX_NUMBER): number | undefined {
  const number = numberIn(value);
  return number !== undefined && number >= min && number <= max ? number : undefined;
}

/** The rows of the first of these sheets that the file holds. */
export function readSheetRows(workbook: SheetRows, names: readonly string[]): Row[] | undefined {
  return names.map((name) => workbook.get(name)).find((rows) => rows !== undefined);
}

/** The entries without those whose value is undefined. */
export function defined<T extends object>(fields: T): T {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as T;
}
