import { isWithin, RANGES, type Range } from '../db/ranges';
import { type Cell, importText, numberIn, type Row, toCell } from './cells';
import { exportLabel, labelKeyOf, type Translate } from './labels';
import type { Meaning } from './words';

/** How one field of a record stands in a sheet, and how it is read back. */
type Field<V> = {
  /** The key of its name in the catalogs. */
  label: string;
  /** Its name where there is no catalog. */
  german: string;
  /** What it counts in, where its name doesn't say so. */
  unit?: string;
  read: (cell: Cell | undefined, meaning: Meaning) => V;
} & ([V] extends [Cell | undefined]
  ? { write?: (value: V, translate?: Translate) => Cell }
  : { write: (value: V, translate?: Translate) => Cell });

/** Every field of a record, in the order in which they are written and read. */
export type Fields<R> = { readonly [F in keyof R]-?: Field<R[F]> };

/** The same where each of them is a column of so many characters. */
export type Columns<R> = { readonly [F in keyof R]-?: Field<R[F]> & { width: number } };

/** A record to write: what may be undefined may be absent. */
export type Written<R> = { [F in keyof R as undefined extends R[F] ? never : F]: R[F] } & Partial<R>;

/** Reads a column of texts, each cut to this length, or to that of names. */
export const text = (max?: number) => (cell: Cell | undefined) => importText(cell, max);

/** Reads a column of figures. */
export const figure = (cell: Cell | undefined) => numberIn(cell);

const listed = <R>(fields: Fields<R>) => Object.entries(fields) as [keyof R, Field<unknown>][];

export function labelsOf<R>(fields: Fields<R>, translate?: Translate): string[] {
  return listed(fields).map(([, { label, german, unit }]) => {
    const name = exportLabel(translate, label, german);
    return unit ? `${name} (${unit})` : name;
  });
}

export function widthsOf<R>(columns: Columns<R>): number[] {
  return Object.values<{ width: number }>(columns).map(({ width }) => width);
}

export function writeFields<R>(fields: Fields<R>, record: Written<NoInfer<R>>, translate?: Translate): Cell[] {
  return listed(fields).map(([field, { write = toCell as Field<unknown>['write'] }]) => write(record[field], translate));
}

/** Hears of each figure that is left out, being none that a field of the application would take. */
export type LeaveOut = (labelKey: string, figure: number, range: Range) => void;

export function readFields<R>(fields: Fields<R>, cells: Row, meaning: Meaning, leaveOut?: LeaveOut): R {
  const values = listed(fields).map(([field, { label, read }], i) => {
    const value = read(cells[i], meaning);
    const range = RANGES[field as keyof typeof RANGES];
    return [field, typeof value === 'number' && range ? figureWithin(range, value, labelKeyOf(label), leaveOut) : value];
  });
  return Object.fromEntries(values) as R;
}

export function figureWithin(range: Range, figure: number, labelKey: string, leaveOut?: LeaveOut): number | undefined {
  if (isWithin(figure, range)) return figure;
  leaveOut?.(labelKey, figure, range);
  return undefined;
}
