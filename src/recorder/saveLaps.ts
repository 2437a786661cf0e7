import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import { createSession } from '../db/sessions';
import { sanitizeStepName } from '../db/steps';
import type { Measurement } from '../db/types';
import { localDateKey } from '../lib/dates';
import type { RecordedCycle } from './types';

interface NamedLaps {
  name: string;
  measurements: Measurement[];
}

/** The laps of each step over all cycles; each step's own times follow one another from 0. */
export function lapsPerStep(cycles: readonly RecordedCycle[], stepCount: number): Measurement[][] {
  return Array.from({ length: stepCount }, (_, step) => {
    let endMs = 0;
    return cycles.map((cycle) => {
      const startMs = endMs;
      const deltaMs = cycle.steps[step]?.deltaMs ?? 0;
      endMs += deltaMs;
      return { startMs, endMs, deltaMs };
    });
  });
}

/** Stores a new session with these steps, or nothing at all, and gives its id. */
export async function saveRecorderAsSession(prozess: string, steps: readonly NamedLaps[]): Promise<number> {
  return db.transaction('rw', db.sessions, db.steps, db.auditLog, async () => {
    const sessionId = await createSession({ prozess, aufnahmedatum: localDateKey(), mitarbeiter: '', coach: '' });
    for (const [index, { name, measurements }] of steps.entries()) {
      const step = { sessionId, nr: index + 1, name: sanitizeStepName(name) };
      const id = await db.steps.add({ ...step, measurements });
      await logAudit('step', id, 'create', null, step);
    }
    return sessionId;
  });
}
