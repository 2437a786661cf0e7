// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DEMO_SEED } from '../db/demoData';
import { db } from '../db/schema';
import { restoreStorage } from '../db/storageCopy';
import { importSessionsJson } from '../exchange/mergeImport';
import { STORAGE_KEYS } from '../lib/storage';
import { deleteAllData } from './deleteAllData';

const countAll = async () => Object.fromEntries(await Promise.all(db.tables.map(async (t) => [t.name, await t.count()])));

beforeEach(async () => {
  for (const table of db.tables) await table.clear();
  await importSessionsJson(DEMO_SEED);
  for (const key of [...Object.values(STORAGE_KEYS), `${STORAGE_KEYS.coachingDraft} 1`]) localStorage.setItem(key, 'x');
});
afterEach(() => vi.restoreAllMocks());

test('nothing is left: no record, no setting, no trace of the deletion, also where the browser refuses its cache', async () => {
  const refuse = () => Promise.reject(new DOMException('The operation is insecure.', 'SecurityError'));
  vi.stubGlobal('caches', { has: refuse, delete: refuse });
  const onDisk = { ...localStorage, [STORAGE_KEYS.copiedAt]: '1' };
  await deleteAllData();
  vi.unstubAllGlobals();
  const { storageCopies: _, ...left } = await countAll();
  expect(Object.values(left).some(Boolean)).toBe(false);
  expect(localStorage).toHaveLength(0);

  // The browser is killed right behind it.
  Object.assign(localStorage, onDisk);
  await restoreStorage();
  expect(localStorage.getItem(STORAGE_KEYS.calcState)).toBeNull();
});

test('when one table cannot be cleared, every record and setting stays, with one note of the attempt', async () => {
  const before = await countAll();
  vi.spyOn(db.table('flowEdges'), 'clear').mockRejectedValue(new Error('disk'));
  await expect(deleteAllData()).rejects.toThrow('disk');
  expect(await countAll()).toEqual({ ...before, auditLog: before.auditLog + 1 });
  expect(localStorage).toHaveLength(Object.keys(STORAGE_KEYS).length + 1);
  expect(await db.auditLog.toCollection().last()).toMatchObject({ entityId: 0, action: 'delete', before: { scope: 'ALL_DATA' } });
});

test('a note that cannot be written stops nothing, a setting that cannot be removed is reported', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(db.auditLog, 'add').mockRejectedValue(new Error('full'));
  await deleteAllData();
  expect(await db.sessions.count()).toBe(0);
  expect(console.error).toHaveBeenCalledWith('[DeleteAll] Failed to write audit entry');
  vi.spyOn(Storage.prototype, 'removeItem').mockImplementation(() => {
    throw new Error('refused');
  });
  await expect(deleteAllData()).rejects.toThrow(STORAGE_KEYS.calcState);
});
