/** The fields of a record in their order. */
export function entriesOf<F extends string, V>(record: Readonly<Record<F, V>>): [F, V][] {
  return Object.entries(record) as [F, V][];
}

export function keysOf<F extends string>(record: Readonly<Record<F, unknown>>): F[] {
  return Object.keys(record) as F[];
}

/** The record without the fields whose value is undefined. */
export function defined<T extends object>(record: T): T {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as T;
}

/** The fields of a record that differ from what they were. */
export function changedFields<T extends object>(before: T, after: T): Partial<T> {
  const changed = Object.entries(after).filter(
    ([field, value]) => JSON.stringify(value) !== JSON.stringify(before[field as keyof T]),
  );
  return Object.fromEntries(changed) as Partial<T>;
}

/** A value for each name. */
export function recordOf<F extends string, V>(names: readonly F[], valueFor: (name: F) => V): Record<F, V> {
  return Object.fromEntries(names.map((name) => [name, valueFor(name)])) as Record<F, V>;
}
