import { isRecord, MAX_CYCLES, MAX_STEPS } from '../db/recordShape';
import type { SessionBundle } from './jsonFile';
import type { Translate } from './labels';

/** Refuses a file with a session that is too large for any page, and tells by how much. */
export function refuseExcess({ steps }: SessionBundle, translate: Translate): void {
  const stepCounts = new Map<unknown, number>();
  for (const step of steps.filter(isRecord)) {
    const count = (stepCounts.get(step.sessionId) ?? 0) + 1;
    stepCounts.set(step.sessionId, count);
    for (const slots of [step.measurements, ...(Array.isArray(step.previousRecordings) ? step.previousRecordings : [])])
      refuse(Array.isArray(slots) ? slots.length : 0, MAX_CYCLES, 'recording:times.cyclesLabel', translate);
  }
  for (const count of stepCounts.values()) refuse(count, MAX_STEPS, 'recording:times.stepsLabel', translate);
}

function refuse(count: number, max: number, labelKey: string, translate: Translate): void {
  if (count > max) throw new Error(`${translate(labelKey)}: ${count} > ${max}`);
}
