let latest: Promise<unknown> | undefined;
const watchers = new Set<() => void>();

function change(next: Promise<unknown> | undefined) {
  latest = next;
  // Pages are asked for while they are drawn, when nothing else may be.
  queueMicrotask(() => {
    for (const tell of watchers) tell();
  });
}

/** What somebody has asked for last and waits for. */
export const latestAwaited = () => latest;

export function watchAwaited(watcher: () => void): () => void {
  watchers.add(watcher);
  return () => void watchers.delete(watcher);
}

/** For what nothing on the screen shows yet. */
export function awaited<T>(arrival: Promise<T>): Promise<T> {
  const settled = arrival.finally(() => settled === latest && change(undefined));
  change(settled);
  return settled;
}
