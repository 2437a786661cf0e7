import { type Cell, type Row, toCell } from './cells';
import { exportLabel, type Translate } from './labels';
import type { Meaning } from './words';

/** How one field of a record stands in a sheet, and how it is read back. */
type Field<V> = {
  /** The key of its name in the catalogs. */
  label: string;
  /** Its name where there is no catalog. */
  german: string;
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

const listed = <R>(fields: Fields<R>) => Object.entries(fields) as [keyof R, Field<unknown>][];

export function labelsOf<R>(fields: Fields<R>, translate?: Translate): string[] {
  return listed(fields).map(([, { label, german }]) => exportLabel(translate, label, german));
}

export function widthsOf<R>(columns: Columns<R>): number[] {
  return Object.values<{ width: number }>(columns).map(({ width }) => width);
}

export function writeFields<R>(fields: Fields<R>, record: Written<NoInfer<R>>, translate?: Translate): Cell[] {
  return listed(fields).map(([field, { write = toCell as Field<unknown>['write'] }]) => write(record[field], translate));
}

export function readFields<R>(fields: Fields<R>, cells: Row, meaning: Meaning): R {
  return Object.fromEntries(listed(fields).map(([field, { read }], i) => [field, read(cells[i], meaning)])) as R;
}
