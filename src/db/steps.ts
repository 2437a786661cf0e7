import { sanitizeText } from '../lib/text';
import { logAudit } from './audit';
import { db } from './schema';
import { emptyMeasurements, withSlot } from './slots';
import type { Measurement, MeasurementSlots, Step } from './types';

export function sanitizeStepName(name: string): string {
  return sanitizeText(name, 100);
}

export async function createStep(sessionId: number, nr: number, name: string): Promise<number> {
  const clean = sanitizeStepName(name);
  const id = await db.steps.add({ sessionId, nr, name: clean, measurements: emptyMeasurements() });
  await logAudit('step', id, 'create', null, { sessionId, nr, name: clean });
  return id;
}

/** Never rejects; false means that nothing was written, and the caller has to say so. */
export async function updateStep(id: number, changes: Partial<Omit<Step, 'id'>>): Promise<boolean> {
  const clean = changes.name === undefined ? changes : { ...changes, name: sanitizeStepName(changes.name) };
  try {
    // A change to what stands there already counts as no update.
    const stored = (await db.steps.update(id, { ...clean })) > 0 || (await db.steps.get(id)) !== undefined;
    await logAudit('step', id, 'update', null, clean);
    return stored;
  } catch {
    return false;
  }
}

/**
 * Stores one time in the step as it is at that moment, so that none overwrites another one. `cycle` may choose among the
 * slots. Never rejects; false means that the time was not stored.
 */
export async function setMeasurement(
  stepId: number,
  cycle: number | ((slots: MeasurementSlots) => number),
  measurement: Measurement | null,
): Promise<boolean> {
  try {
    const measurements = await db.transaction('rw', db.steps, db.runs, async () => {
      const step = await db.steps.get(stepId);
      if (!step) return null;
      const chosen = typeof cycle === 'number' ? cycle : cycle(step.measurements);
      // Taken by itself it is no part of a cycle that was broken off, although it stands in its place.
      const run = await db.runs.get(step.sessionId);
      if (run?.cycles === chosen && run.open?.includes(stepId))
        await db.runs.put({ ...run, open: run.open.filter((id) => id !== stepId) });
      const slots = withSlot(step.measurements, chosen, measurement);
      await db.steps.put({ ...step, measurements: slots });
      return slots;
    });
    if (!measurements) return false;
    await logAudit('step', stepId, 'update', null, { measurements });
    return true;
  } catch {
    return false;
  }
}

/** Deletes the step alone: its waste tags stay, and the caller renumbers the others. */
export async function deleteStep(id: number): Promise<void> {
  const before = await db.steps.get(id);
  await db.steps.delete(id);
  await logAudit('step', id, 'delete', before);
}
