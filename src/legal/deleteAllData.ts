import { heldUpLaps } from '../db/heldUpLaps';
import { db } from '../db/schema';
import { copyEmptyStorage } from '../db/storageCopy';
import { noteKeys, removeKey, STORAGE_KEYS } from '../lib/storage';

const CLEARED_STORAGE_KEYS = [
  ...new Set([STORAGE_KEYS.calcState, STORAGE_KEYS.darkMode, STORAGE_KEYS.onboarded, ...Object.values(STORAGE_KEYS)]),
];

/** Empties every table, or none, and then forgets every setting. Fails when something could not be removed. */
export async function deleteAllData(): Promise<void> {
  await noteDeletion();
  await db.transaction('rw', db.tables, async () => {
    for (const table of db.tables) await table.clear();
    await copyEmptyStorage();
  });
  await heldUpLaps.clear();
  for (const key of [...CLEARED_STORAGE_KEYS, ...noteKeys()]) if (!removeKey(key)) throw new Error(`Could not remove ${key}`);
}

/** Outlasts only a deletion that fails. */
async function noteDeletion(): Promise<void> {
  try {
    await db.auditLog.add({
      entityType: 'session',
      entityId: 0,
      action: 'delete',
      before: { scope: 'ALL_DATA', reason: 'DSGVO Art. 17 – User-initiated full data deletion' },
      after: null,
      timestamp: Date.now(),
    });
  } catch {
    console.error('[DeleteAll] Failed to write audit entry');
  }
}
