import { useSyncExternalStore } from 'react';
import { flushSync } from 'react-dom';
import { drawn } from '../lib/drawn';

let printing = false;
let scrolledTo = 0;
const watchers = new Set<() => void>();

function follow({ type }: Event) {
  printing = type === 'beforeprint';
  if (printing) scrolledTo = scrollY;
  // At once: the browser prints what stands there when its event is over.
  flushSync(() => {
    for (const watcher of watchers) watcher();
  });
  // Charts drawn for paper have another height, and browsers scroll to follow it.
  if (!printing) void drawn().then(() => scrollTo(0, scrolledTo));
}

function watch(watcher: () => void) {
  // Each of them is added once, however often it is asked for.
  addEventListener('beforeprint', follow);
  addEventListener('afterprint', follow);
  watchers.add(watcher);
  return () => watchers.delete(watcher);
}

/** Whether the page is drawn for paper, where nobody can open, scroll or turn a page: there it shows all it has. */
export function usePrinting(): boolean {
  return useSyncExternalStore(watch, () => printing);
}
