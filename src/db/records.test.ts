/*
 * Runs the session, step and recording operations against the real tables and compares what is
 * stored afterwards, in some tests with the audit entry as well. Tables are emptied before each
 * test, and spies are taken off after it, since all tests share one database object. Writes that
 * fail are played by spies that make single table methods reject.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { archiveRecording, resetMeasurements } from './runs';
import { db } from './schema';
import { createSession, deleteSession, recoverSessionChanges, updateSession } from './sessions';
import { measurementOf as lap } from './slots';
import { createStep, newStep, setMeasurement, updateStep } from './steps';

/**
 * The tags and the spaces around the first value are there to be stripped: it must be stored as
 * "Montage", the other fields unchanged.
 */
const FIELDS = { prozess: ' <b>Montage</b> ', aufnahmedatum: '2026-03-01', mitarbeiter: 'A', coach: 'B' };

beforeEach(async () => {
  // Clearing removes the records but doesn't set back the id counters, so ids go on rising from
  // test to test.
  for (const table of db.tables) await table.clear();
});
afterEach(() => vi.restoreAllMocks());

/**
 * Ids rise, so the highest one is the newest entry; with an empty log the result is undefined.
 */
const lastEntry = async () => {
  const entry = await db.auditLog.orderBy('id').last();
  return entry && [entry.entityType, entry.entityId, entry.action, entry.before, entry.after];
};

/** A session whose steps hold this many laps each. */
async function sessionWithLaps(...counts: number[]) {
  const id = await createSession(FIELDS);
  for (const [nr, count] of counts.entries()) {
    // There are five slots whatever the count: 2 gives two laps of 1000 ms and then three nulls.
    const measurements = Array.from({ length: 5 }, (_, i) => (i < count ? lap(1000) : null));
    await db.steps.add({ sessionId: id, nr, name: `${nr}`, measurements });
  }
  return id;
}

test('a new session is stored clean, without the steps of an earlier one with its id', async () => {
  const id = await createSession(FIELDS);
  // The next session will get this id, so the step lies in wait for it.
  await db.steps.add({ sessionId: id + 1, nr: 1, name: 'left over', measurements: [] });
  const next = await createSession(FIELDS);
  expect(next).toBe(id + 1);
  expect(await db.steps.count()).toBe(0);
  expect((await db.sessions.get(next))?.prozess).toBe('Montage');
  expect(await lastEntry()).toEqual(['session', next, 'create', null, { ...FIELDS, prozess: 'Montage' }]);
});

test('a change that could not be stored is made at the next start, also one that removes a field', async () => {
  const noted = new Map<string, string>();
  // A map stands in for the browser's storage, so that the test can count the notes that are left
  // at the end.
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => noted.get(key) ?? null,
    setItem: (key: string, text: string) => noted.set(key, text),
    removeItem: (key: string) => noted.delete(key),
  });
  const id = await createSession(FIELDS);
  await updateSession(id, { cyclesPerDay: 40 });
  // Fails once only: the same write has to succeed when the change is recovered.
  vi.spyOn(db.sessions, 'update').mockRejectedValueOnce(new Error('The disk is full'));
  // JSON would drop an undefined field, so it is noted as null and turned back on recovery.
  // Without that, cyclesPerDay would still be 40 below.
  await expect(updateSession(id, { cyclesPerDay: undefined, annualSalary: 60_000 })).rejects.toThrow();

  await recoverSessionChanges();
  // Restoring the mocks after each test doesn't undo stubbed globals, so it is done here.
  vi.unstubAllGlobals();
  const session = await db.sessions.get(id);
  expect([session?.cyclesPerDay, session?.annualSalary, noted.size]).toEqual([undefined, 60_000, 0]);
});

test('a change without a value removes the field', async () => {
  const id = await createSession(FIELDS);
  // An empty text is a value and stays, while undefined removes the field.
  await updateSession(id, { cyclesPerDay: 40, coach: '' });
  await updateSession(id, { cyclesPerDay: undefined });
  const stored = await db.sessions.get(id);
  expect(stored).not.toHaveProperty('cyclesPerDay');
  expect(stored?.coach).toBe('');
});

test('deleting a session takes along what belongs to it, and nothing else', async () => {
  const kept = await sessionWithLaps(1);
  const gone = await sessionWithLaps(1, 1);
  for (const sessionId of [kept, gone]) {
    // Both sessions use the same stepId, so only the sessionId can tell their records apart.
    await db.mudaTags.add({ sessionId, stepId: 1, type: 'motion', note: '' });
    await db.sessionNotes.add({ sessionId, page: '', text: 'x', createdAt: 1 });
  }
  await deleteSession(gone);
  // The kept session has one record in each of these tables, so one id must be left in each.
  for (const table of [db.steps, db.mudaTags, db.sessionNotes])
    expect((await table.toArray()).map(({ sessionId }) => sessionId)).toEqual([kept]);
  expect(await db.sessions.count()).toBe(1);
});

test('a lap that lands while the recording is archived or reset is not overwritten by what was read before', async () => {
  const id = await sessionWithLaps(2);
  const step = await db.steps.where({ sessionId: id }).first();
  // Both start without waiting for each other. Had the archiving written back steps that it read
  // before the lap, the 9 would be missing from the archived recording.
  await Promise.all([setMeasurement(step?.id ?? 0, 2, lap(9)), archiveRecording(id, 'next')]);
  // Two laps go into the same step at once, and neither may write back a state without the other.
  await Promise.all([setMeasurement(step?.id ?? 0, 0, lap(5)), setMeasurement(step?.id ?? 0, 1, lap(6))]);
  const after = await db.steps.get(step?.id ?? 0);
  // The two empty slots at the end are cut off on archiving: five slots become three, and the new
  // recording begins with three as well.
  expect(after?.previousRecordings?.[0]?.map((slot) => slot?.deltaMs)).toEqual([1000, 1000, 9]);
  expect(after?.measurements.map((slot) => slot?.deltaMs)).toEqual([5, 6, undefined]);
  await resetMeasurements(id);
  expect((await db.steps.get(step?.id ?? 0))?.measurements).toEqual([null, null, null]);
});

test('a step tells whether its change was stored', async () => {
  const step = newStep(1, 1, 'Bohren');
  const { id } = step;
  await createStep(step);
  expect(await updateStep(id, { name: 'Fräsen' })).toBe(true);
  // Writing the same name again changes nothing in it, but the step exists, so this still counts
  // as stored.
  expect(await updateStep(id, { name: 'Fräsen' })).toBe(true);
  expect(await updateStep(id + 1, { name: 'Fräsen' })).toBe(false);
  expect(await setMeasurement(id + 1, 0, lap(1))).toBe(false);
  // Both ways of writing fail, so the test doesn't depend on which of them a function uses.
  for (const write of ['update', 'put'] as const) vi.spyOn(db.steps, write).mockRejectedValue(new Error('disk full'));
  expect(await updateStep(id, { name: 'Drehen' })).toBe(false);
  // A failed change of a step is told by false, but a failed lap rejects, so callers have to catch
  // it.
  await expect(setMeasurement(id, 0, lap(1))).rejects.toThrow('disk full');
});

test('a failing audit trail never fails the operation', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(db.auditLog, 'add').mockRejectedValue(new Error('disk full'));
  // The session gets its id although its audit entry is refused; the failure shows up in the
  // console only.
  expect(await createSession(FIELDS)).toBeGreaterThan(0);
  expect(log).toHaveBeenCalledWith('[Audit] Failed to log:', expect.any(Error));
});
