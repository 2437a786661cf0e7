/*
 * Runs `AutosaveManager` with the application's database, a folder kept in memory and a replaced
 * `localStorage`. `files` is what the folder holds; it outlives a manager, so `nextRun` can play a
 * restart that keeps files, settings and sessions but loses the file names remembered in memory.
 * Only timeouts are faked: tests move the debounce on by hand, while promises and the clock go on
 * as usual.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { session } from '../figures/testSteps';
import { AUTOSAVE_DEBOUNCE_MS, AutosaveManager } from './autosaveManager';
import type { AutosaveFolder } from './autosaveTargets';
import { restoreBackup } from './backup';

/** A folder that keeps its files in a map, as the browser would hand it out. */
function folderOf(files: Map<string, string>, permission: PermissionState = 'granted') {
  return {
    queryPermission: async () => permission,
    requestPermission: async () => permission,
    getFileHandle: async (name: string, options?: { create?: boolean }) => {
      // As with a browser's folder, asking for a missing file fails unless it may be created.
      if (!files.has(name) && !options?.create) throw new DOMException('', 'NotFoundError');
      const chunks: string[] = [];
      return {
        getFile: async () => new Blob([files.get(name) ?? '']),
        createWritable: async () => ({
          write: async (text: string) => chunks.push(text),
          // Text reaches the map only on closing, so a file that is still being written does not
          // show up in `files`.
          close: async () => files.set(name, chunks.join('')),
        }),
      };
    },
  } as unknown as AutosaveFolder;
}

const usual = 'Quorvanta_Session_12_autosave.json';

let files: Map<string, string>;
let manager: AutosaveManager;

/** The manager after the application was started again. */
function nextRun(): AutosaveManager {
  const next = new AutosaveManager();
  // The folder is built at each call from the current `files`, whichever session is asked for.
  vi.spyOn(next, 'getDirectoryHandle').mockImplementation(async () => folderOf(files));
  return next;
}

beforeEach(async () => {
  // New for each test, so recorded save times do not carry over, while all managers within one
  // test share them.
  const settings = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => settings.get(key) ?? null,
    setItem: (key: string, text: string) => settings.set(key, text),
    removeItem: (key: string) => settings.delete(key),
  });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  files = new Map();
  manager = nextRun();
  await db.sessions.clear();
  await db.sessionArrivals.clear();
  await db.sessions.bulkAdd([session(12), session(13)]);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('changes are saved once they have come to rest, for each session by itself', async () => {
  const save = vi.spyOn(manager, 'executeAutosave').mockResolvedValue();
  // Each call starts the wait anew: 2499 ms pass in all, but only 1499 since the last change, so
  // nothing is saved until one more millisecond has gone by.
  for (const wait of [500, 500, AUTOSAVE_DEBOUNCE_MS - 1]) {
    manager.scheduleAutosave(12);
    vi.advanceTimersByTime(wait);
  }
  // Has a timer of its own, so it neither delays session 12 nor is saved along with it.
  manager.scheduleAutosave(13);
  expect(save).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(save.mock.calls).toEqual([[12]]);
  vi.advanceTimersByTime(AUTOSAVE_DEBOUNCE_MS);
  expect(save.mock.calls).toEqual([[12], [13]]);
});

test('the file holds the whole session, and a change during a write is written after it', async () => {
  // The session is renamed after its text was made, so this first write still holds the old name.
  // The inner call finds session 12 being written and only schedules another save, which then uses
  // the unmocked method.
  vi.spyOn(manager, 'writeBrowser').mockImplementationOnce(async (_, fileName, text) => {
    await db.sessions.update(12, { prozess: 'Umbau' });
    await manager.executeAutosave(12);
    files.set(fileName, text);
  });
  await manager.executeAutosave(12);
  // Fires the save that the inner call scheduled. It goes on in promises, which is why the file
  // has to be waited for.
  vi.advanceTimersByTime(AUTOSAVE_DEBOUNCE_MS);
  vi.useRealTimers();
  await vi.waitFor(() => expect(files.get(usual)).toContain('Umbau'));
  const file = JSON.parse(files.get(usual) ?? '');
  expect(Object.keys(file).slice(0, 5)).toEqual(['version', 'autosave', 'sessionId', 'savedAt', 'sessions']);
  expect(file).toMatchObject({ version: 2, autosave: true, sessionId: 12, steps: [], auditLog: [] });
});

// Each row gives the file found under the usual name and the names in the folder after two saves.
// The 1 in the second name is the session's `createdAt`, so a copy with 4 there belongs to another
// session.
test.each([
  ['an older copy of the same session is replaced', JSON.stringify({ version: 2, sessions: [session(12)], steps: [] }), [usual]],
  [
    'the copy of another session with this number stays',
    JSON.stringify({ version: 2, sessions: [session(12, { createdAt: 4 })], steps: [] }),
    [usual, 'Quorvanta_Session_12_1_autosave.json'],
  ],
  ['a file that cannot be read stays', '{"version":2,', [usual, 'Quorvanta_Session_12_1_autosave.json']],
])('%s', async (_, existing, names) => {
  files.set(usual, existing);
  await manager.executeAutosave(12);
  // The second save must come to the same name as the first and add no further file.
  await manager.executeAutosave(12);
  expect([...files.keys()]).toEqual(names);
  // The old content survives exactly when the session had to be written beside it.
  expect(files.get(usual) === existing).toBe(names.length > 1);
  expect(manager.getStatus(12).state).toBe('saved');
});

test("a restored or newly seeded session leaves the file from before and another device's alone, and finds its own again", async () => {
  const fileSaved = (savedAt: string) => JSON.stringify({ version: 2, savedAt, sessions: [session(12)], steps: [] });
  const before = fileSaved('2026-02-18T09:30:00.000Z');
  files.set(usual, before);
  // Half an hour after the file was saved, so that file cannot be a copy of the session that
  // arrived. The new name carries creation and arrival time.
  const arrivedAt = Date.parse('2026-02-18T10:00:00.000Z');
  await db.sessionArrivals.put({ sessionId: 12, arrivedAt });
  await manager.executeAutosave(12);
  expect([...files.keys()]).toEqual([usual, `Quorvanta_Session_12_1_${arrivedAt}_autosave.json`]);
  expect(files.get(usual)).toBe(before);

  // Another device has the session too and saves it to the same folder.
  const ofOther = fileSaved('2026-02-18T10:30:00.000Z');
  files.set(usual, ofOther);
  // This copy is younger than the arrival, so only the save time recorded on this device tells
  // that it is not its own. The new manager remembers no name, but builds the same one from the
  // same times, and there are still two files.
  await nextRun().executeAutosave(12);
  expect(files.size).toBe(2);
  expect(files.get(usual)).toBe(ofOther);

  // With the usual name free again, the next run takes it. The run after that knows the file by
  // the `savedAt` that this device recorded.
  files.clear();
  await nextRun().executeAutosave(12);
  await nextRun().executeAutosave(12);
  expect([...files.keys()]).toEqual([usual]);
});

test('a restore in the middle of a run leaves the file that this run wrote before it', async () => {
  await manager.executeAutosave(12);
  const before = files.get(usual);
  // Moves `Date.now` on by a second, so that a time taken from it during the restore lies after
  // the first save.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 1000);
  await restoreBackup(new Blob([JSON.stringify({ version: 2, sessions: [session(12)], steps: [] })]));
  // The arrival no longer matches the one remembered with the file name, so the name is worked out
  // anew and the earlier file is left alone.
  await manager.executeAutosave(12);
  expect(files.size).toBe(2);
  expect(files.get(usual)).toBe(before);
});

test('a refused permission forgets the folder; a question that fails keeps it', async () => {
  const forget = vi.spyOn(db.autosaveHandles, 'delete');
  const folder = folderOf(files, 'prompt');
  vi.mocked(manager.getDirectoryHandle).mockResolvedValue(folder);
  // An exception is no answer from the user: the save ends in an error before the folder would be
  // deleted.
  folder.requestPermission = async () => {
    throw new DOMException('User activation is required', 'SecurityError');
  };
  await manager.executeAutosave(12);
  expect(manager.getStatus(12)).toEqual({ state: 'error', error: 'User activation is required' });
  expect(forget).not.toHaveBeenCalled();

  // This is an answer, so the stored folder is deleted and the next save would find none.
  folder.requestPermission = async () => 'denied';
  await manager.executeAutosave(12);
  expect(manager.getStatus(12)).toEqual({ state: 'error', error: 'Permission denied' });
  expect(forget).toHaveBeenCalledWith(12);
});

test('without a folder or a session nothing is written and the status stays', async () => {
  const before = manager.getSnapshot();
  // Session 99 has a folder here but is not in the database; the next call is the reverse, a
  // stored session without a folder.
  await manager.executeAutosave(99);
  vi.mocked(manager.getDirectoryHandle).mockResolvedValue(null);
  await manager.executeAutosave(12);
  expect(files.size).toBe(0);
  // Setting a status replaces the map, so the identical object proves that not even 'saving' was
  // set in between.
  expect(manager.getSnapshot()).toBe(before);
});
