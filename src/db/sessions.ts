import { sanitizeText } from '../lib/text';
import { logAudit } from './audit';
import { db } from './schema';
import { archivedSteps, completeCycleCount, emptyMeasurements, resizeSlots } from './slots';
import type { Session, Step } from './types';

export type SessionFields = Pick<Session, 'prozess' | 'aufnahmedatum' | 'mitarbeiter' | 'coach'>;

/** Exactly the four fields of the session form, in the form in which they are stored. */
export function sanitizeSessionFields(fields: SessionFields): SessionFields {
  return {
    prozess: sanitizeText(fields.prozess, 100),
    aufnahmedatum: sanitizeText(fields.aufnahmedatum, 10),
    mitarbeiter: sanitizeText(fields.mitarbeiter, 100),
    coach: sanitizeText(fields.coach, 100),
  };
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

/** A change whose value is undefined removes that field. */
export async function updateSession(id: number, changes: Partial<Omit<Session, 'id'>>): Promise<void> {
  const clean = { ...changes };
  for (const field of ['prozess', 'mitarbeiter', 'coach'] as const) {
    const text = clean[field];
    if (text) clean[field] = sanitizeText(text, 100);
  }
  const before = await db.sessions.get(id);
  await db.sessions.update(id, { ...clean, updatedAt: Date.now() });
  await logAudit('session', id, 'update', before, clean);
}

/** Deletes the session with everything that belongs to it alone. */
export async function deleteSession(id: number): Promise<void> {
  const before = await db.sessions.get(id);
  const owned = [db.mudaTags, db.reflections, db.sessionNotes, db.chartConfigs, db.steps];
  await db.transaction('rw', [db.sessions, ...owned], async () => {
    for (const table of owned) await table.where('sessionId').equals(id).delete();
    await db.sessions.delete(id);
  });
  await logAudit('session', id, 'delete', before);
}

/** Rewrites the session's steps from what they hold at that moment. */
async function rewriteSteps(sessionId: number, rewrite: (steps: Step[]) => Partial<Step>[]): Promise<void> {
  await db.transaction('rw', db.steps, async () => {
    const steps = await db.steps.where('sessionId').equals(sessionId).toArray();
    const changes = rewrite(steps);
    // One write for all: step by step, 150 of them would hold up the start of a run.
    await db.steps.bulkPut(steps.map((step, i) => ({ ...step, ...changes[i] })));
  });
}

/** Empties the current recording; archived ones stay. */
export async function resetMeasurements(sessionId: number): Promise<void> {
  await rewriteSteps(sessionId, (steps) => steps.map((step) => ({ measurements: emptyMeasurements(step.measurements.length) })));
  await logAudit('session', sessionId, 'update', null, { action: 'reset_measurements' });
}

/** Puts the current recording of every measured step behind its archived ones and empties the slots. */
export async function archiveRecording(sessionId: number): Promise<void> {
  await rewriteSteps(sessionId, archivedSteps);
  await logAudit('session', sessionId, 'update', null, { action: 'archive_recording' });
}

/** Drops the cycles behind the last complete one, but never any of the first `atLeast` cycles. */
export async function truncateToCompleteCycles(sessionId: number, atLeast = 0): Promise<void> {
  await rewriteSteps(sessionId, (steps) => {
    const cycles = Math.max(completeCycleCount(steps), atLeast);
    return steps.map((step) => ({ measurements: resizeSlots(step.measurements, cycles) }));
  });
}
