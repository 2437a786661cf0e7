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

/** Ascending by `nr`, equal ones by `id`: the order in which steps are shown everywhere. */
export function byNr(a: { nr: number; id: number }, b: { nr: number; id: number }): number {
  return a.nr - b.nr || a.id - b.id;
}
