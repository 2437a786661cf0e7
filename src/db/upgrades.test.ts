// @vitest-environment jsdom
import Dexie from 'dexie';
import { beforeEach, expect, test, vi } from 'vitest';
import { readJson, readText, STORAGE_KEYS } from '../lib/storage';
import { QuorvantaDb } from './schema';

const OLD_TABLES = {
  sessions: '++id, aufnahmedatum, prozess, createdAt',
  steps: '++id, sessionId, nr, [sessionId+nr]',
  calcSnapshots: '++id, name, createdAt',
  auditLog: '++id, entityType, entityId, action, timestamp',
};

/** Only stores that hold records of these have them. */
const LATER_TABLES = { flowBlocks: '++id', runs: 'sessionId', earlyLaps: '++' };

/**
 * Each store gets a name of its own, so that no test opens one that another test has already
 * upgraded.
 */
let count = 0;

/** Writes a store as an older version left it, then opens it with the present schema. */
async function upgraded(
  version: number,
  records: { sessions: object[] } & Partial<Record<'steps' | 'auditLog' | keyof typeof LATER_TABLES, object[]>>,
) {
  const name = `stored-${++count}`;
  const old = new Dexie(name);
  const laterTables = Object.entries(LATER_TABLES).filter(([table]) => table in records);
  old.version(version).stores({ ...OLD_TABLES, ...Object.fromEntries(laterTables) });
  for (const [table, stored] of Object.entries(records)) await old.table(table).bulkAdd(stored);
  // IndexedDB raises the version only once older connections are closed.
  old.close();
  const db = new QuorvantaDb(name);
  await db.open();
  return db;
}

// Some upgrades write into the key-value store, and a link left there would fail the test of the
// new store.
beforeEach(() => localStorage.clear());

test('version 3: the coach moves to its own field, and steps get an archive', async () => {
  const db = await upgraded(3, {
    sessions: [{ prozess: 'A', hancho: 'Sato' }, { prozess: 'B' }],
    steps: [{ sessionId: 1, nr: 1, name: 'x', measurements: [null] }],
  });
  expect(await db.sessions.toArray()).toMatchObject([
    { id: 1, prozess: 'A', coach: 'Sato' },
    { id: 2, prozess: 'B', coach: '' },
  ]);
  expect((await db.steps.get(1))?.previousRecordings).toEqual([]);
  // The newest schema version: this number has to move with each version that is added.
  expect(db.verno).toBe(24);
});

test('version 14: the first flagged session becomes the calculator’s link', async () => {
  const sessions = [
    { id: 2, useCalculator: false },
    { id: 7, useCalculator: true },
    { id: 3, useCalculator: true },
  ];
  // The upgrade walks the sessions by id, not in the order they were added: 2 is not flagged, 3
  // comes next and wins over 7. The flag then goes from all of them, also where it was false.
  const db = await upgraded(14, { sessions });
  expect(readText(STORAGE_KEYS.calcLinkedSession)).toBe('3');
  const stored = await db.sessions.toArray();
  expect(stored.map((session) => [session.id, 'useCalculator' in session])).toEqual([2, 3, 7].map((id) => [id, false]));
});

test('a full or refused key-value store doesn’t lock the database', async () => {
  // An error that escapes an upgrade aborts its transaction, and the database would not open. The
  // failed write may cost the link, but not the data.
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const db = await upgraded(14, { sessions: [{ id: 1, useCalculator: true }] });
  setItem.mockRestore();
  expect(await db.sessions.count()).toBe(1);
});

test('version 15: only the steps of lost sessions go', async () => {
  const steps = [4, 5, 4, 9].map((sessionId) => ({ sessionId, nr: 1, name: '', measurements: [] }));
  const db = await upgraded(15, { sessions: [{ id: 4 }], steps });
  // The steps get the ids 1 to 4 in the order of the list. Only session 4 exists, so the steps of
  // 5 and 9 go, which are 2 and 4.
  expect(await db.steps.toCollection().primaryKeys()).toEqual([1, 3]);
});

test('version 19: sessions know when a file brought them, and those that stood in no list stand in it', async () => {
  const created = (entityId: number, timestamp: number, after: unknown) => ({
    entityType: 'session',
    entityId,
    action: 'create',
    before: null,
    after,
    timestamp,
  });
  // The restored backup at 10 discards the arrival of session 1 at 5 and becomes the default for
  // sessions without a later entry: 1 and 4 get 10. Session 2 was made by hand at 20 and gets no
  // arrival, session 3 was imported at 30. The damaged entry has no entity type and is passed over
  // before its `after` is looked into, where `in` would throw on a text.
  const db = await upgraded(19, {
    sessions: [1, 2, 3, 4].map((id) => ({ id, prozess: 'A', createdAt: id === 4 ? undefined : id })),
    auditLog: [
      created(1, 5, { operation: 'json-import' }),
      created(0, 10, { operation: 'backup-restore' }),
      { action: 'create', after: 'damaged' },
      created(2, 20, { prozess: 'A' }),
      created(3, 30, { operation: 'json-import' }),
    ],
  });
  expect((await db.sessionArrivals.toArray()).map(({ sessionId, arrivedAt }) => [sessionId, arrivedAt])).toEqual([
    [1, 10],
    [3, 30],
    [4, 10],
  ]);
  // An index leaves out records without its field, so session 4 shows up here only because the
  // upgrade gave it a `createdAt`, one that sorts before 1.
  expect(await db.sessions.orderBy('createdAt').primaryKeys()).toEqual([4, 1, 2, 3]);
});

test('version 22: of the blocks of value streams only those that were dragged keep a place', async () => {
  const places = [[1 / 6, 2.5 / 3], [0.45, 0.7], [0.5, 0.5], [0.4130434782608696, 0.5], []];
  // The blocks get ascending ids, so they come back in the order of `places`. The last one has no
  // place and must not gain one.
  const db = await upgraded(22, { sessions: [], flowBlocks: places.map(([posX, posY]) => ({ posX, posY })) });
  expect((await db.flowBlocks.toArray()).map(({ posX }) => posX)).toEqual([
    undefined,
    undefined,
    undefined,
    places[3]?.[0],
    undefined,
  ]);
});

test('version 22: a run tells which steps were still to come in its last cycle', async () => {
  const steps = [1, 1, 1, 2].map((sessionId) => ({ sessionId, nr: 0, name: '', measurements: [] }));
  // Session 1 has the steps 1 to 3. Its open cycle has a lap of step 1, so cycle 2 lacks 2 and 3.
  // With nothing open, the last cycle is the second complete one, index 1. A run without `open`
  // was stopped and gets no `toCome`.
  const runs = [[1], [], undefined].map((open, i) => ({ sessionId: i + 1, key: 'x', cycles: 2, open }));
  const db = await upgraded(22, { sessions: [], steps, runs });
  expect(await db.runs.toArray()).toEqual([
    { sessionId: 1, key: 'x', cycle: 2, toCome: [2, 3] },
    { sessionId: 2, key: 'x', cycle: 1, toCome: [] },
    { sessionId: 3, key: 'x', cycle: 1 },
  ]);
});

test('version 22: laps that a killed browser left on their way are noted', async () => {
  // The key of this table lies outside its records, so the laps are noted without an added id.
  await upgraded(22, { sessions: [], earlyLaps: [{ stepId: 1 }, { stepId: 2 }] });
  expect(readJson(STORAGE_KEYS.unstoredLaps)).toEqual([{ stepId: 1 }, { stepId: 2 }]);
});

test('a new store opens empty and links nothing', async () => {
  // Dexie creates a new store straight from the newest schema and runs no upgrade functions, so
  // nothing writes a link.
  const db = new QuorvantaDb('new-store');
  await db.open();
  expect(db.tables).toHaveLength(18);
  expect(readText(STORAGE_KEYS.calcLinkedSession)).toBeNull();
});
