/** A copy of the list in which the item at `from` stands at `to`. */
export function moveItem<T>(list: readonly T[], from: number, to: number): T[] {
  const moved = [...list];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

/** Ascending by `nr`, equal ones by `id`: the order in which steps are shown everywhere. */
export function byNr(a: { nr: number; id: number }, b: { nr: number; id: number }): number {
  return a.nr - b.nr || a.id - b.id;
}
