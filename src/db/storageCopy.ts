import { despiteLeaving } from '../lib/leaving';
import { createQueue } from '../lib/queue';
import { recordOf } from '../lib/records';
import { COPIED_KEYS, followCopied, readText, removeKey, STORAGE_KEYS, type StorageKey, writeText } from '../lib/storage';
import { db } from './schema';

const COPY_ID = 0;

/**
 * Puts the key-value store back to where it was: after a killed browser it holds what it held up to a minute before, and the
 * copy in the database is the later one. Where that takes long, somebody is at work already, and what was changed since stays.
 * From then on every change is copied.
 */
export function restoreStorage(): Promise<void> {
  const found = recordOf(COPIED_KEYS, readText);
  return despiteLeaving(async () => {
    const copy = await db.storageCopies.get(COPY_ID);
    const changed = COPIED_KEYS.filter((key) => readText(key) !== found[key]);
    if (copy && Number(copy[STORAGE_KEYS.copiedAt]) > copiedAt()) {
      for (const [key, text] of Object.entries(copy) as [StorageKey, string | null][]) {
        if (changed.includes(key)) continue;
        if (text === null) removeKey(key);
        else writeText(key, text);
      }
    }
    followCopied(copySoon);
    if (changed.length > 0) copySoon();
  });
}

/**
 * Copies that nothing is left, in the transaction that deletes all data: a browser that is killed behind it still has the key-value
 * store of before on its disk.
 */
export async function copyEmptyStorage(): Promise<void> {
  const nothing = recordOf(COPIED_KEYS, () => null);
  await db.storageCopies.put({ ...nothing, [STORAGE_KEYS.copiedAt]: String(Date.now()) }, COPY_ID);
}

const copiedAt = () => Number(readText(STORAGE_KEYS.copiedAt));

const inOrder = createQueue();
let isWaiting = false;

/** What changes in one moment is copied together, and so is what changes while the disk is busy: a lap waits for one write at most. */
function copySoon(): void {
  if (isWaiting) return;
  isWaiting = true;
  void Promise.resolve()
    .then(() => inOrder(copyStorage, despiteLeaving))
    .catch(() => {});
}

async function copyStorage(): Promise<void> {
  const isStamped = writeText(STORAGE_KEYS.copiedAt, String(Math.max(Date.now(), copiedAt() + 1)));
  const copy = recordOf(COPIED_KEYS, readText);
  isWaiting = false;
  // Without its stamp in both places nobody could tell which is the later one.
  if (isStamped) await db.storageCopies.put(copy, COPY_ID);
}
