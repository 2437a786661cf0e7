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
 * Stores one lap in the step as it is at that moment, so that no lap overwrites another one. `cycle` may choose among
 * the slots. Never rejects; false means that the lap was not stored. `isWanted` is asked once nothing else can write any
 * more.
 */
export async function setMeasurement(
  stepId: number,
  cycle: number | ((slots: MeasurementSlots) => number),
  measurement: Measurement | null,
  isWanted = () => true,
): Promise<boolean> {
  try {
    const measurements = await db.transaction('rw', db.steps, async () => {
      const step = await db.steps.get(stepId);
      if (!step || !isWanted()) return null;
      const slots = withSlot(step.measurements, typeof cycle === 'number' ? cycle : cycle(step.measurements), measurement);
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
