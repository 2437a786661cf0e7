// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { readText, removeKey, STORAGE_KEYS, writeText } from '../lib/storage';
import { db } from './schema';
import { restoreStorage } from './storageCopy';

const { calcState, calcRecording, language, unstoredLaps, copiedAt } = STORAGE_KEYS;

const held = (): Record<string, string> => ({ ...localStorage });
/**
 * The stamp goes into the key-value store before the copy is put into the database, so equal
 * stamps on both sides mean that the latest copy has arrived.
 */
const copied = () => vi.waitFor(async () => expect((await db.storageCopies.get(0))?.[copiedAt]).toBe(readText(copiedAt)));

test('after a killed browser the store is what it was, without the notes of what was on its way', async () => {
  await restoreStorage();
  writeText(language, 'ja');
  writeText(calcRecording, 'linked');
  await copied();
  const onDisk = { ...held(), [unstoredLaps]: 'a lap' };

  // The database copy ends up with '120' and with null for the removed key, while `onDisk` keeps
  // the older state that a killed browser would find.
  for (const figure of ['1', '12', '120']) writeText(calcState, figure);
  removeKey(calcRecording);
  writeText(unstoredLaps, 'another lap');
  await copied();
  const left = { ...held(), [unstoredLaps]: 'a lap' };
  localStorage.clear();
  for (const [key, text] of Object.entries(onDisk)) localStorage.setItem(key, text);
  await restoreStorage();
  // Writing the texts back can start another copy with a new stamp, so its exact value isn't
  // compared.
  expect(held()).toEqual({ ...left, [copiedAt]: expect.any(String) });
});

test('a copy that comes late brings back nothing over what was changed since, and gets that', async () => {
  await db.storageCopies.put({ [language]: 'ja', [calcState]: 'later', [copiedAt]: String(Date.now() + 1000) }, 0);
  const restored = restoreStorage();
  // `restoreStorage` reads what it found before it waits for anything. This write therefore counts
  // as a change, and 'ja' is skipped while 'later' still comes in.
  writeText(language, 'fr');
  await restored;
  expect([readText(language), readText(calcState)]).toEqual(['fr', 'later']);
  await copied();
  expect(await db.storageCopies.get(0)).toMatchObject({ [language]: 'fr', [calcState]: 'later' });
});

test('what was written last stays when the page was closed before it was copied', async () => {
  await restoreStorage();
  vi.spyOn(db.storageCopies, 'put').mockRejectedValue(new Error('closed'));
  writeText(calcState, 'last');
  // Once the put is tried, the local stamp is already newer than that of the stored copy, so
  // restoring leaves 'last' alone.
  await vi.waitFor(() => expect(db.storageCopies.put).toHaveBeenCalled());
  await restoreStorage();
  expect(readText(calcState)).toBe('last');
});
