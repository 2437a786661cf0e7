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

/** The list without the item, or with it as the last one where it wasn't among them. */
export function toggled<T>(list: readonly T[], item: T): T[] {
  return list.includes(item) ? list.filter((other) => other !== item) : [...list, item];
}

/** A copy of the list in which this item stands at the index, filled up before it where the list is shorter. */
export function withItem<T>(list: readonly T[], index: number, item: T, filler: T): T[] {
  return Array.from({ length: Math.max(list.length, index + 1) }, (_, i) => (i === index ? item : (list[i] ?? filler)));
}

/** Ascending by `nr`, equal ones by `id`: the order in which steps are shown everywhere. */
export function byNr(a: { nr: number; id: number }, b: { nr: number; id: number }): number {
  return a.nr - b.nr || a.id - b.id;
}

interface Item {
  id: number;
}

/**
 * Where an item comes back into a list that has changed since: before what stood behind it, or else behind what stood
 * before it, or last.
 */
export function placeBack({ id }: Item, before: readonly Item[], list: readonly Item[]): number {
  const place = before.findIndex((item) => item.id === id);
  const isAmong = (items: readonly Item[]) => (other: Item) => items.some((item) => item.id === other.id);
  const next = list.findIndex(isAmong(before.slice(place + 1)));
  return next >= 0 ? next : list.findLastIndex(isAmong(before.slice(0, place))) + 1 || list.length;
}
