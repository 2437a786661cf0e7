import { sanitizeText } from '../lib/text';
import { logAudit } from './audit';
import { beganAt, endRunByTime } from './runs';
import { db } from './schema';
import { emptyMeasurements, measurementOf, slotForSingleLap, withSlot } from './slots';
import type { AuditEntry, Lap, Measurement, MeasurementSlots, Step } from './types';

export function sanitizeStepName(name: string): string {
  return sanitizeText(name, 100);
}

let lastId = 0;

/**
 * An id that no step has had on this device: a run times steps that are still on their way into the database. It has 15
 * digits, as many as spreadsheets keep, and another window would have to draw the same one in the same millisecond.
 */
function newStepId(): number {
  lastId = Math.max(lastId + 1, Date.now() * 100 + Math.floor(Math.random() * 100));
  return lastId;
}

/** A step as it is stored by `createStep`. */
export function newStep(sessionId: number, nr: number, name: string): Step {
  return { id: newStepId(), sessionId, nr, name: sanitizeStepName(name), measurements: emptyMeasurements() };
}

export async function createStep(step: Step): Promise<void> {
  const { id, sessionId, nr, name } = step;
  await db.steps.add(step);
  await logAudit('step', id, 'create', null, { sessionId, nr, name });
}

/** Sessions that came from elsewhere may be numbered from 1 or in tens: a new step still comes last. */
const nextStepNr = (steps: readonly Step[]) => Math.max(steps.length, steps.at(-1)?.nr ?? 0);

/** Adds steps behind the others. One that the trail knows was stored before, and may have been deleted since. */
export async function appendSteps(others: readonly Step[], added: readonly Step[]): Promise<void> {
  const firstNr = nextStepNr(others);
  for (const [i, step] of added.entries())
    if ((await db.auditLog.where({ entityId: step.id }).count()) === 0) await createStep({ ...step, nr: firstNr + i });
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
 * slots. False means that there is no such step.
 */
export function setMeasurement(
  stepId: number,
  cycle: number | ((slots: MeasurementSlots) => number),
  measurement: Measurement | null,
): Promise<boolean> {
  return db.transaction('rw', db.steps, db.runs, db.auditLog, async () => {
    const step = await db.steps.get(stepId);
    if (!step) return false;
    const chosen = typeof cycle === 'number' ? cycle : cycle(step.measurements);
    await endRunByTime(step.sessionId, chosen);
    await logAudit('step', stepId, 'update', null, { cycle: chosen, deltaMs: measurement?.deltaMs ?? null });
    await db.steps.put({ ...step, measurements: withSlot(step.measurements, chosen, measurement) });
    return true;
  });
}

/** Stores a time that was taken of a step alone. It comes but once, also where several windows try: the trail knows it then. */
export function storeTime({ run, stepId, cycle, deltaMs }: Lap): Promise<boolean> {
  return db.transaction('rw', db.steps, db.runs, db.auditLog, async () => {
    const since = db.auditLog.where('timestamp').aboveOrEqual(beganAt(run));
    const isThis = ({ entityId, after }: AuditEntry) => entityId === stepId && (after as Partial<Lap>)?.deltaMs === deltaMs;
    if ((await since.filter(isThis).count()) > 0) return true;
    return setMeasurement(stepId, (slots) => slotForSingleLap(slots, cycle), measurementOf(deltaMs));
  });
}

/** Deletes the step alone: its waste tags stay, and the caller renumbers the others. */
export async function deleteStep(id: number): Promise<void> {
  const before = await db.steps.get(id);
  await db.steps.delete(id);
  await logAudit('step', id, 'delete', before);
}
