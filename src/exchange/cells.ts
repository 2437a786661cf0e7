import { roundTo } from '../lib/format';
import { clockSeconds, readNumber } from '../lib/numbers';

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

const MAX_SHEET_NAME = 31;

/** The text in the form that spreadsheets allow as the name of a sheet. */
export function toSheetName(text: string): string {
  return text.replace(/[:\\/?*[\]]/g, ' ').slice(0, MAX_SHEET_NAME);
}

/** The value as a cell; what is absent becomes an empty text. */
export function toCell(value: Cell | undefined | null): Cell {
  return value ?? '';
}

/** Milliseconds as the seconds that sheets hold. */
export function toSeconds(ms: number): number {
  return roundTo(ms / 1000, 3);
}

const IMPORT_MAX_TEXT_LENGTH = 100;

export function importText(value: Cell | undefined, max = IMPORT_MAX_TEXT_LENGTH): string {
  return String(value ?? '')
    .trim()
    .slice(0, max);
}

/** The thousands are marked: "1.234,5", "1 234". */
const GROUPED = /^-?\d{1,3}(?:[.,'’\s]\d{3})+(?:[.,]\d+)?$/;

/**
 * The number that a cell holds, also as text; undefined for everything else. A single point or comma is the decimal sign:
 * exports write 1.234 seconds so. A time becomes the number of units, of so many seconds each, that it lasts.
 */
export function numberIn(value: Cell | undefined, unitSeconds = 1): number | undefined {
  if (typeof value !== 'string') return Number.isFinite(value) ? value : undefined;
  const text = value.trim();
  const number = text === '' ? Number.NaN : Number(text.replace(',', '.'));
  if (Number.isFinite(number)) return number;
  const seconds = clockSeconds(text);
  if (seconds !== undefined) return seconds / unitSeconds;
  return GROUPED.test(text) ? readNumber(text) : undefined;
}

/** What a field counts in, where it counts time: the names of all others end differently. */
export function unitSecondsOf(field: string): number {
  return field.endsWith('Min') ? 60 : 1;
}
