import { archivedCount, emptyMeasurements, hasMeasurement } from '../db/slots';
import type { MeasurementSlots, Recorded, Step } from '../db/types';

/** The duration in a slot in milliseconds, or null where none was measured or the record is damaged. */
export function deltaOf(slot: MeasurementSlots[number] | undefined): number | null {
  return slot && Number.isFinite(slot.deltaMs) ? slot.deltaMs : null;
}

/** The measured durations of one recording of one step, in cycle order. */
export function deltasOf(slots: MeasurementSlots | undefined): number[] {
  return Array.isArray(slots) ? slots.map(deltaOf).filter((delta) => delta !== null) : [];
}

/** The archived recordings of a step, oldest first. */
export function archivedOf({ previousRecordings }: Pick<Step, 'previousRecordings'>): MeasurementSlots[] {
  return Array.isArray(previousRecordings) ? previousRecordings : [];
}

/** What the last recording that timed a step holds of it. */
export function latestTimes(step: Recorded): MeasurementSlots {
  return [...archivedOf(step), step.measurements].findLast(hasMeasurement) ?? [];
}

/** What the current recording (index `archived`) or an archived one holds of each step. */
export function recordingSlots(steps: readonly Recorded[], index: number, archived = archivedCount(steps)): MeasurementSlots[] {
  return steps.map((step) => {
    const slots = index === archived ? step.measurements : archivedOf(step)[index];
    return Array.isArray(slots) ? slots : [];
  });
}

/** Whether any step holds a duration of the current recording. */
export function hasCurrentRecording(steps: readonly Recorded[]): boolean {
  return steps.some(({ measurements }) => Array.isArray(measurements) && measurements.some((slot) => deltaOf(slot) !== null));
}

/** Copies of the steps whose current measurements are those of an archived recording; steps that lack it are empty. */
export function stepsOfArchived<T extends Recorded>(steps: readonly T[], index: number): T[] {
  return steps.map((step) => ({
    ...step,
    measurements: archivedOf(step)[index] ?? emptyMeasurements(step.measurements.length),
  }));
}
