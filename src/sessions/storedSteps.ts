import { useRef } from 'react';
import { readSteps, useDbQuery } from '../db/live';
import type { MeasurementSlots, Step } from '../db/types';

function sameSlots(a: MeasurementSlots, b: MeasurementSlots): boolean {
  return a.length === b.length && a.every((slot, i) => slot?.deltaMs === b[i]?.deltaMs && slot?.startMs === b[i]?.startMs);
}

function sameRecordings(a: MeasurementSlots[] = [], b: MeasurementSlots[] = []): boolean {
  return a.length === b.length && a.every((slots, i) => sameSlots(slots, b[i] ?? []));
}

function sameStep(a: Step, b: Step): boolean {
  return (
    a.id === b.id &&
    a.nr === b.nr &&
    a.name === b.name &&
    a.valueCategory === b.valueCategory &&
    sameSlots(a.measurements, b.measurements) &&
    sameRecordings(a.previousRecordings, b.previousRecordings)
  );
}

/** The new list, in which steps that did not change are the objects of the old one: their rows need no redrawing. */
export function keepUnchanged(before: readonly Step[], now: Step[]): Step[] {
  const known = new Map(before.map((step) => [step.id, step]));
  return now.map((step) => {
    const old = known.get(step.id);
    return old && sameStep(old, step) ? old : step;
  });
}

/** The live steps of a session; undefined until they have been read. */
export function useStoredSteps(sessionId: number): Step[] | undefined {
  const last = useRef<Step[]>([]);
  return useDbQuery(async () => {
    last.current = keepUnchanged(last.current, sessionId ? await readSteps(sessionId) : []);
    return last.current;
  }, [sessionId]);
}
