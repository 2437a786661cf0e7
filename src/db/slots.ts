import type { Measurement, MeasurementSlots, Step } from './types';

export const DEFAULT_MEASUREMENT_SLOTS = 5;

type Recorded = Pick<Step, 'measurements' | 'previousRecordings'>;

export function emptyMeasurements(count = DEFAULT_MEASUREMENT_SLOTS): MeasurementSlots {
  return Array.from({ length: count }, () => null);
}

export function hasMeasurement(slots: MeasurementSlots): boolean {
  return slots.some((slot) => slot != null);
}

/** A copy in which the slot of this cycle holds the measurement, extended by empty slots where it is shorter. */
export function withSlot(slots: MeasurementSlots, cycle: number, measurement: Measurement | null): MeasurementSlots {
  const next = [...slots, ...emptyMeasurements(Math.max(0, cycle - slots.length))];
  next[cycle] = measurement;
  return next;
}

/** Cuts or fills up to exactly this many slots. */
export function resizeSlots(slots: MeasurementSlots, count: number): MeasurementSlots {
  return [...slots.slice(0, count), ...emptyMeasurements(Math.max(0, count - slots.length))];
}

/** One more than the highest cycle in which every step holds a measurement; 0 when there is none. */
export function completeCycleCount(steps: readonly Recorded[]): number {
  let cycle = Math.min(...steps.map((step) => step.measurements.length));
  if (!Number.isFinite(cycle)) return 0;
  while (cycle > 0 && steps.some((step) => step.measurements[cycle - 1] == null)) cycle--;
  return cycle;
}

/**
 * A recording is finished when all steps that hold laps have equally many slots and none of them is empty.
 * Steps added afterwards hold none and don't undo that.
 */
export function isFinishedRecording(steps: readonly Recorded[]): boolean {
  const timed = steps.filter((step) => hasMeasurement(step.measurements));
  const length = timed[0]?.measurements.length;
  return (
    length !== undefined &&
    timed.every(({ measurements }) => measurements.length === length && measurements.every((slot) => slot != null))
  );
}

/** Moves the current recording of every measured step behind its archived ones, at the same place for all of them. */
export function archivedSteps<T extends Recorded>(steps: readonly T[]): Pick<Step, 'measurements' | 'previousRecordings'>[] {
  const archived = Math.max(0, ...steps.map((step) => step.previousRecordings?.length ?? 0));
  return steps.map(({ measurements, previousRecordings = [] }) => {
    const padding = Array.from({ length: archived - previousRecordings.length }, () => []);
    return {
      measurements: emptyMeasurements(measurements.length),
      previousRecordings: hasMeasurement(measurements)
        ? [...previousRecordings, ...padding, [...measurements]]
        : previousRecordings,
    };
  });
}
