/** A copy of the list in which the item at `from` stands at `to`. */
export function moveItem<T>(list: readonly T[], from: number, to: number): T[] {
  const moved = [...list];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

/** The list with the item in the place of the target; the same list when either is missing or they are one. */
export function moveOnto<T>(list: T[], item: T, target: T): T[] {
  const from = list.indexOf(item);
  const to = list.indexOf(target);
  return from < 0 || to < 0 || from === to ? list : moveItem(list, from, to);
}

/** A copy of the list in which this item stands at the index, filled up before it where the list is shorter. */
export function withItem<T>(list: readonly T[], index: number, item: T, filler: T): T[] {
  return Array.from({ length: Math.max(list.length, index + 1) }, (_, i) => (i === index ? item : (list[i] ?? filler)));
}

/** Ascending by `nr`, equal ones by `id`: the order in which steps are shown everywhere. */
export function byNr(a: { nr: number; id: number }, b: { nr: number; id: number }): number {
  return a.nr - b.nr || a.id - b.id;
}
