/*
 * Runs JSON imports against the real tables and looks at what is stored afterwards. The tests
 * cover the new ids and the links between records, the repair of damaged ones, the refusal of
 * foreign files, and what remains when a write fails. They share one database, which is emptied
 * before each test; hooks set on a table outlast that and have to be taken off again.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import type { Measurement } from '../db/types';
import { session } from '../figures/testSteps';
import { importJsonFile, importSessionsJson } from './mergeImport';

beforeEach(async () => {
  await db.transaction('rw', db.tables, async () => {
    for (const table of db.tables) await table.clear();
  });
});

const lap: Measurement = { startMs: 0, endMs: 1000, deltaMs: 1000 };
const step = { id: 30, sessionId: 3, nr: 0, name: 'Fügen', measurements: [lap, null] };
const tag = { id: 1, sessionId: 3, stepId: 30, type: 'waiting', note: '' };
const reflection = { id: 1, date: '2026-02-18', targetState: 'Ziel', createdAt: 1, updatedAt: 1 };

test('everything in a file is added beside the existing records and linked to its new session', async () => {
  // Beside good records stand some whose links lead nowhere: a step with the text '3' for a
  // session id, which does not match the number 3, a tag for the absent step 29, a reflection of
  // the absent session 77 and a scenario naming step 31.
  const file = {
    version: 2,
    sessions: [session(3)],
    steps: [step, { ...step, sessionId: '3' }],
    mudaTags: [tag, { ...tag, stepId: 29 }],
    reflections: [{ ...reflection, sessionId: 3 }, reflection, { ...reflection, sessionId: 77 }],
    sessionNotes: [{ id: 1, sessionId: 3, page: 'Analyse', text: 'Notiz', createdAt: 1 }],
    calcSnapshots: [
      {
        id: 1,
        name: 'A',
        state: {
          linkedSessionId: 3,
          ist: { montageSchritteStepIds: [null, 30, 31] },
          zielKennzahlen: [{ key: 'oee', linkedSessionId: 3 }],
        },
      },
    ],
  };
  // Imported twice, so that the second run meets records which already came from the same ids.
  expect(await importSessionsJson(file)).toBe(1);
  expect(await importSessionsJson(file)).toBe(1);

  const [first, second] = await db.sessions.orderBy('id').toArray();
  expect(second).toMatchObject({ prozess: 'Press 3', createdAt: 1 });
  // The creation time comes from the file, while the time of change is that of the import.
  expect(second?.updatedAt).toBeGreaterThan(1);
  const steps = await db.steps.toArray();
  expect(steps.map(({ sessionId }) => sessionId)).toEqual([first?.id, second?.id]);
  expect(steps[1]?.measurements).toEqual([lap, null]);
  // For each session, the tag of step 30 follows it to its new id, and the tag of step 29 gets 0
  // instead of a number that might belong to another step.
  expect((await db.mudaTags.toArray()).map(({ stepId, sessionId }) => [stepId, sessionId])).toEqual(
    steps.flatMap(({ id, sessionId }) => [
      [id, sessionId],
      [0, sessionId],
    ]),
  );
  // Each run stores the session's own reflections first, then the others. Number 77 stays as it
  // is, since no session of the file has it.
  expect((await db.reflections.toArray()).map(({ sessionId }) => sessionId)).toEqual([
    first?.id,
    undefined,
    77,
    second?.id,
    undefined,
    77,
  ]);
  expect(await db.sessionNotes.count()).toBe(2);
  // Step 31 becomes null in its place, so the list keeps its length.
  expect((await db.calcSnapshots.toArray()).map(({ state }) => state)).toEqual(
    steps.map(({ id, sessionId }) => ({
      linkedSessionId: sessionId,
      ist: { montageSchritteStepIds: [null, id, null] },
      zielKennzahlen: [{ key: 'oee', linkedSessionId: sessionId }],
    })),
  );
  expect((await db.auditLog.toArray()).map(({ after }) => after)).toEqual(
    Array(2).fill({ operation: 'json-import', stepsImported: 1 }),
  );
});

test('a scenario is not linked to a session here that only shares its number', async () => {
  const here = await db.sessions.add(session(40));
  await importSessionsJson({
    version: 2,
    sessions: [],
    steps: [],
    calcSnapshots: [
      { id: 1, name: 'other session', state: { linkedSessionId: here } },
      { id: 2, name: 'no session', state: { linkedSessionId: 41 } },
    ],
  });
  // The first link names a session that exists here but is not in the file, so it is dropped.
  // Nothing here has the number 41, so that link stays.
  expect((await db.calcSnapshots.toArray()).map(({ state }) => state)).toEqual([{}, { linkedSessionId: 41 }]);
});

test('damaged records are repaired or dropped on their way in', async () => {
  await importSessionsJson({
    version: 'any',
    sessions: [null, { id: 3, prozess: ' <b>Montage</b> ', mitarbeiter: 7, targetTaktTimeSec: '60', extra: { kept: true } }],
    steps: [5, { id: 1, sessionId: 3, measurements: [{ deltaMs: 'x' }, { deltaMs: 20 }, 'y'], valueCategory: 'odd' }],
    mudaTags: [{ ...tag, type: 'boredom' }],
    calcSnapshots: [{ name: 'broken' }, { name: 'broken', state: [] }],
  });
  // An index lists only records that have its field, so finding the session here also shows that
  // the missing createdAt was filled in.
  const [stored] = await db.sessions.orderBy('createdAt').toArray();
  expect(stored).toMatchObject({ prozess: 'Montage', mitarbeiter: '', coach: '', aufnahmedatum: '', extra: { kept: true } });
  expect(stored).not.toHaveProperty('targetTaktTimeSec');
  const [repaired] = await db.steps.toArray();
  // A lap with a usable duration gets 0 for its missing times. Unusable laps become null rather
  // than vanish, which keeps the later laps at their places. The unknown category is left out.
  expect(repaired).toEqual({
    id: repaired?.id,
    sessionId: stored?.id,
    nr: 0,
    name: '',
    measurements: [null, { startMs: 0, endMs: 0, deltaMs: 20 }, null],
  });
  expect(await db.mudaTags.count()).toBe(0);
  expect(await db.calcSnapshots.count()).toBe(0);
});

// The first text fails in the parser. The others are valid JSON but not a session bundle; version
// 0 counts as missing.
test.each([
  ['{', 'Ungültiges JSON-Format'],
  ['null', 'Ungültiges Quorvanta-JSON-Format'],
  ['[]', 'Ungültiges Quorvanta-JSON-Format'],
  ['{"version":0,"sessions":[],"steps":[]}', 'Ungültiges Quorvanta-JSON-Format'],
  ['{"version":2,"sessions":[]}', 'Ungültiges Quorvanta-JSON-Format'],
])('a file that holds %s is refused', async (text, message) => {
  await expect(importJsonFile(new Blob([text]))).rejects.toThrow(message);
});

test('a failing import leaves nothing behind', async () => {
  const refuse = () => {
    throw new Error('full');
  };
  // Notes are written after the session and its steps, so the transaction already holds records to
  // roll back when this throws.
  db.sessionNotes.hook('creating', refuse);
  const file = { version: 2, sessions: [session(3)], steps: [step], sessionNotes: [{ id: 1, sessionId: 3 }] };
  await expect(importSessionsJson(file)).rejects.toThrow();
  db.sessionNotes.hook('creating').unsubscribe(refuse);
  expect(await db.sessions.count()).toBe(0);
  expect(await db.steps.count()).toBe(0);
  expect(await db.auditLog.count()).toBe(0);
});

test('a trail that refuses its entry takes nothing back', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const taken = await db.auditLog.add({
    entityType: 'step',
    entityId: 1,
    action: 'update',
    before: null,
    after: null,
    timestamp: 1,
  });
  const takenKey = () => taken;
  // Dexie takes the hook's return value as the key of the new record. This one is in use, so
  // adding the entry fails.
  db.auditLog.hook('creating', takenKey);
  expect(await importSessionsJson({ version: 2, sessions: [session(3)], steps: [step] })).toBe(1);
  db.auditLog.hook('creating').unsubscribe(takenKey);
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();
  // The single trail entry is the one added above; the import's own was refused, yet its session
  // and step stayed.
  expect([await db.sessions.count(), await db.steps.count(), await db.auditLog.count()]).toEqual([1, 1, 1]);
});
