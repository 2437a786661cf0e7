/** Something on a page that is stored nowhere: a clock, times that nobody has saved, what was typed into a form. */
export interface KeptPart {
  /** The address of its page. */
  path: string;
  /** Which one it belongs to of the views that its page shows in turn. */
  view?: string;
  /** Whether it holds times. Those of a paused clock may still go on, those of a stopped one wait to be saved. */
  clock?: 'running' | 'paused' | 'stopped';
}

let parts: readonly KeptPart[] = [];
const watchers = new Set<() => void>();

/** Has the browser ask whoever reloads or closes the page. */
const askFirst = (event: Event) => event.preventDefault();

function change(next: readonly KeptPart[]) {
  parts = next;
  // Only as long as there is something to lose: a page that listens can't come back as it was in Firefox.
  if (parts.length > 0) globalThis.addEventListener?.('beforeunload', askFirst);
  else globalThis.removeEventListener?.('beforeunload', askFirst);
  for (const tell of watchers) tell();
}

/** Enters it until the returned function is called. */
export function keepPart(part: KeptPart): () => void {
  const entry = { ...part };
  change([...parts, entry]);
  return () => change(parts.filter((other) => other !== entry));
}

/** What a reload of the document would lose, or the end of a page. */
export const keptParts = () => parts;

export function watchKeptParts(watcher: () => void): () => void {
  watchers.add(watcher);
  return () => void watchers.delete(watcher);
}

/** For whoever has agreed to that already. */
export function reloadUnasked(): void {
  globalThis.removeEventListener('beforeunload', askFirst);
  window.location.reload();
}
