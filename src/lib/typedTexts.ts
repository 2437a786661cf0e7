import { despiteLeaving } from './leaving';
import { readJson, removeKey, STORAGE_KEYS, writeJson } from './storage';

/**
 * Texts that are stored at every keystroke. What the database doesn't have yet when the page goes is noted in the key-value
 * store, which takes it at once: a page that is closed in the middle of a word loses nothing of it. Noted sooner, it would
 * do harm: that store reaches the disk late, and after a killed browser an earlier text would come back over a later one.
 */
type Noted = Record<string, unknown>;

/** What is on its way into the database, by its place. */
const unstored = new Map<string, string>();

const readNoted = (): Noted => ({ ...(readJson(STORAGE_KEYS.typedTexts) as Noted | undefined) });

function note(texts: Noted): void {
  if (Object.keys(texts).length > 0) writeJson(STORAGE_KEYS.typedTexts, texts);
  else removeKey(STORAGE_KEYS.typedTexts);
}

// A page that goes is hidden last, behind everything that stores what stands in its fields.
globalThis.addEventListener?.('visibilitychange', () => {
  if (document.hidden && unstored.size > 0) note({ ...readNoted(), ...Object.fromEntries(unstored) });
});

/** Forgets what was typed at a place. */
export function forgetTyped(place: string): void {
  unstored.delete(place);
  const { [place]: noted, ...others } = readNoted();
  if (noted !== undefined) note(others);
}

/** Stores what is being typed at a place. Where `store` fails or answers false, the text is noted. */
export async function storeTyped<T>(place: string, text: string, store: () => Promise<T>): Promise<T | undefined> {
  unstored.set(place, text);
  // Noted as the page was left, it may have been stored by another one, and changed there.
  const storeNoted = async () => (readNoted()[place] === text ? store() : undefined);
  let isStored = false;
  try {
    const answer = await despiteLeaving(store, storeNoted);
    isStored = answer !== false;
    return answer;
  } finally {
    // Unless more was typed meanwhile.
    if (unstored.get(place) === text) {
      forgetTyped(place);
      if (!isStored) note({ ...readNoted(), [place]: text });
    }
  }
}

/** Gives each text that earlier pages left for places that begin like this another, last chance. */
export async function recoverTyped(start: string, store: (place: string, text: string) => Promise<unknown>): Promise<void> {
  for (const [place, text] of Object.entries(readNoted())) {
    if (!place.startsWith(start) || typeof text !== 'string') continue;
    await store(place.slice(start.length), text).catch(() => {});
    if (readNoted()[place] === text) forgetTyped(place);
  }
}
