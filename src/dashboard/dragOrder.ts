import { moveItem } from '../lib/list';

/** The order after a drop; hidden widgets keep their places. */
export function orderAfterDrop(order: readonly string[], dragged: string, target: string | undefined): string[] | null {
  const from = order.indexOf(dragged);
  const to = target === undefined ? -1 : order.indexOf(target);
  return from < 0 || to < 0 || from === to ? null : moveItem(order, from, to);
}
