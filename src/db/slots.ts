import type { Measurement, MeasurementSlots, Recorded, Run } from './types';

export const DEFAULT_MEASUREMENT_SLOTS = 5;

export function emptyMeasurements(count = DEFAULT_MEASUREMENT_SLOTS): MeasurementSlots {
  return Array.from({ length: count }, () => null);
}

/** A lap by its duration alone. */
export function measurementOf(deltaMs: number): Measurement {
  return { startMs: 0, endMs: deltaMs, deltaMs };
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
 * The steps without the laps of a cycle that their run never completed, and without the last slots where those are empty in
 * all of them. Every other lap stays, also one that was taken of a step alone.
 */
export function withoutOpenCycle<T extends Recorded & { id: number }>(steps: readonly T[], run?: Run): T[] {
  const isOpen = (id: number, cycle: number) => cycle === run?.cycles && run.open?.includes(id);
  const kept = steps.map(({ id, measurements }) => measurements.map((slot, cycle) => (isOpen(id, cycle) ? null : slot)));
  const length = 1 + Math.max(-1, ...kept.map((slots) => slots.findLastIndex((slot) => slot != null)));
  return steps.map((step, i) => {
    const slots = kept[i] ?? [];
    return { ...step, measurements: length > 0 ? resizeSlots(slots, length) : slots };
  });
}

/** Moves the current recording of every measured step behind its archived ones, at the same place for all of them. */
export function archivedSteps<T extends Recorded>(steps: readonly T[]): Recorded[] {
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
