import { readJson, removeKey, STORAGE_KEYS, writeJson } from './storage';

/**
 * Texts that are stored at every keystroke. Until the database has one it is noted in the key-value store, which takes it
 * at once: a page that is closed in the middle of a word loses nothing of it.
 */
type Noted = Record<string, unknown>;

const readNoted = (): Noted => ({ ...(readJson(STORAGE_KEYS.typedTexts) as Noted | undefined) });

function note(texts: Noted): void {
  if (Object.keys(texts).length > 0) writeJson(STORAGE_KEYS.typedTexts, texts);
  else removeKey(STORAGE_KEYS.typedTexts);
}

/** Forgets what is noted for a place, or only this text. */
export function forgetTyped(place: string, text?: string): void {
  const { [place]: noted, ...others } = readNoted();
  if (noted !== undefined && (text === undefined || noted === text)) note(others);
}

/** Stores what is being typed at a place. Where `store` fails or answers false, the text stays noted. */
export async function storeTyped<T>(place: string, text: string, store: () => Promise<T>): Promise<T> {
  note({ ...readNoted(), [place]: text });
  const answer = await store();
  if (answer !== false) forgetTyped(place, text);
  return answer;
}

/** Gives each text that earlier pages left for places that begin like this another, last chance. */
export async function recoverTyped(start: string, store: (place: string, text: string) => Promise<unknown>): Promise<void> {
  for (const [place, text] of Object.entries(readNoted())) {
    if (!place.startsWith(start) || typeof text !== 'string') continue;
    await store(place.slice(start.length), text).catch(() => {});
    forgetTyped(place, text);
  }
}
