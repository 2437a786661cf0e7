import { byNr } from '../lib/list';
import { entriesOf } from '../lib/records';
import { sanitizeText } from '../lib/text';
import { recoverTyped, storeTyped } from '../lib/typedTexts';
import { logAudit } from './audit';
import { db } from './schema';
import { archivedSteps, completeCycleCount, emptyMeasurements, hasMeasurement, resizeSlots, withoutOpenCycle } from './slots';
import { stepsToWrite } from './stepsToWrite';
import type { Session, SessionFields, Step } from './types';

const LONGEST: Record<keyof SessionFields, number> = { prozess: 100, aufnahmedatum: 10, mitarbeiter: 100, coach: 100 };

/** Exactly the fields of the session form, as far as they are given, in the form in which they are stored. */
export function sanitizeSessionFields<T extends Partial<SessionFields>>(fields: T): Pick<T, keyof SessionFields & keyof T> {
  const given = entriesOf(LONGEST).filter(([field]) => fields[field] !== undefined);
  return Object.fromEntries(given.map(([field, max]) => [field, sanitizeText(fields[field] ?? '', max)])) as typeof fields;
}

export async function createSession(fields: SessionFields): Promise<number> {
  const clean = sanitizeSessionFields(fields);
  const now = Date.now();
  const id = await db.transaction('rw', db.sessions, db.steps, async () => {
    const added = await db.sessions.add({ ...clean, createdAt: now, updatedAt: now });
    // Steps of a session that once carried this id would show up in the new one.
    await db.steps.where('sessionId').equals(added).delete();
    return added;
  });
  await logAudit('session', id, 'create', null, clean);
  return id;
}

type SessionChanges = Partial<Omit<Session, 'id'>>;

const CHANGE_OF = 'session ';

/**
 * A change whose value is undefined removes that field. It is noted until it is stored: the page may be about to close, with
 * the field that it comes from.
 */
export function updateSession(id: number, changes: SessionChanges): Promise<void> {
  const noted = JSON.stringify(changes, (_, value) => value ?? null);
  return storeTyped(`${CHANGE_OF}${id} ${Object.keys(changes)}`, noted, () => storeChanges(id, changes));
}

/** Makes the changes that an earlier page had no time for. */
export function recoverSessionChanges(): Promise<void> {
  return recoverTyped(CHANGE_OF, async (place, noted) => {
    const changes = Object.entries(JSON.parse(noted)).map(([field, value]) => [field, value ?? undefined]);
    await updateSession(Number.parseInt(place, 10), Object.fromEntries(changes));
  });
}

async function storeChanges(id: number, changes: SessionChanges): Promise<void> {
  const clean = { ...changes, ...sanitizeSessionFields(changes) };
  const before = await db.sessions.get(id);
  await db.sessions.update(id, { ...clean, updatedAt: Date.now() });
  await logAudit('session', id, 'update', before, clean);
}

/** Deletes the session with everything that belongs to it alone. */
export async function deleteSession(id: number): Promise<void> {
  const before = await db.sessions.get(id);
  const owned = [db.mudaTags, db.reflections, db.sessionNotes, db.chartConfigs, db.steps, db.runs, db.coachingDrafts];
  await db.transaction('rw', [db.sessions, ...owned], async () => {
    for (const table of owned) await table.where('sessionId').equals(id).delete();
    await db.sessions.delete(id);
  });
  await logAudit('session', id, 'delete', before);
}

/** Between two of these writes the browser hears of taps. Step by step, 150 of them would hold up the start of a run. */
const STEPS_AT_ONCE = 10;

/** Rewrites the session's steps from what they hold at that moment. Gives them in their order. */
async function rewriteSteps(
  sessionId: number,
  rewrite: (steps: readonly Step[]) => readonly (Partial<Step> | null)[],
): Promise<Step[]> {
  return db.transaction('rw', db.steps, async () => {
    const steps = await stepsToWrite(await db.steps.where({ sessionId }).primaryKeys());
    const changes = rewrite(steps);
    const changed = steps.map((step, i) => (changes[i] ? { ...step, ...changes[i] } : step));
    const toWrite = changed.filter((_, i) => changes[i]);
    for (let i = 0; i < toWrite.length; i += STEPS_AT_ONCE) await db.steps.bulkPut(toWrite.slice(i, i + STEPS_AT_ONCE));
    return changed.sort(byNr);
  });
}

/** Empties the current recording; archived ones stay. A run that records it, in whichever window, is over. */
export async function resetMeasurements(sessionId: number): Promise<void> {
  await db.transaction('rw', db.steps, db.runs, async () => {
    await db.runs.delete(sessionId);
    await rewriteSteps(sessionId, (steps) =>
      steps.map((step) => ({ measurements: emptyMeasurements(step.measurements.length) })),
    );
  });
  await logAudit('session', sessionId, 'update', null, { action: 'reset_measurements' });
}

/**
 * Puts the current recording, where there is one, behind the archived ones and empties the slots. Only what the latest run
 * left of a cycle that it never completed is dropped. The session then belongs to the next run, if there is one. Gives
 * its steps.
 */
export async function archiveRecording(sessionId: number, nextRun?: string): Promise<Step[]> {
  let archived = false;
  const steps = await db.transaction('rw', db.steps, db.runs, async () => {
    const run = await db.runs.get(sessionId);
    // A page opened beside this one may have found its first laps, and begun the run with them.
    if (nextRun && run?.key === nextRun) return rewriteSteps(sessionId, () => []);
    if (nextRun) await db.runs.put({ sessionId, key: nextRun, cycles: 0, open: [] });
    else await db.runs.delete(sessionId);
    return rewriteSteps(sessionId, (current) => {
      const isTimed = current.map((step) => hasMeasurement(step.measurements));
      archived = isTimed.includes(true);
      if (!archived) return [];
      const changes = archivedSteps(withoutOpenCycle(current, run));
      return changes.map((change, i) => (isTimed[i] || !current[i]?.previousRecordings ? change : null));
    });
  });
  // The clock of the next run doesn't wait for the trail.
  if (archived) void logAudit('session', sessionId, 'update', null, { action: 'archive_recording' });
  return steps;
}

/** Drops the cycles behind the last complete one, but never any of the first `atLeast` cycles. */
export async function truncateToCompleteCycles(sessionId: number, atLeast = 0): Promise<void> {
  await rewriteSteps(sessionId, (steps) => {
    const cycles = Math.max(completeCycleCount(steps), atLeast);
    return steps.map(({ measurements }) =>
      measurements.length === cycles ? null : { measurements: resizeSlots(measurements, cycles) },
    );
  });
}
