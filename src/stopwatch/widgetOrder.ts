import { moveItem } from '../lib/list';
import { readJson, STORAGE_KEYS, writeJson } from '../lib/storage';

const TIMES_WIDGETS = ['steps', 'results', 'analyse'] as const;
export type TimesWidgetId = (typeof TIMES_WIDGETS)[number];

/** The stored order, or the usual one where what is stored isn't one. */
export function readWidgetOrder(): readonly TimesWidgetId[] {
  const stored = readJson(STORAGE_KEYS.timesWidgetOrder);
  const isOrder = Array.isArray(stored) && stored.length === 3 && TIMES_WIDGETS.every((id) => stored.includes(id));
  return isOrder ? stored : TIMES_WIDGETS;
}

/** Puts a widget into the place of another one and remembers the order. */
export function dropWidget(order: readonly TimesWidgetId[], dropped: TimesWidgetId, target: TimesWidgetId) {
  const next = moveItem(order, order.indexOf(dropped), order.indexOf(target));
  writeJson(STORAGE_KEYS.timesWidgetOrder, next);
  return next;
}
