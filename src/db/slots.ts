import type { Measurement, MeasurementSlots, Recorded, Run, Step } from './types';

const DEFAULT_MEASUREMENT_SLOTS = 5;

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

/** Where a time goes that is taken of a step alone: the first empty slot, else the selected cycle. */
export function slotForSingleLap(slots: MeasurementSlots, selectedCycle: number): number {
  const empty = slots.findIndex((slot) => slot == null);
  return empty === -1 ? selectedCycle : empty;
}

/** Cuts or fills up to exactly this many slots. */
export function resizeSlots(slots: MeasurementSlots, count: number): MeasurementSlots {
  return [...slots.slice(0, count), ...emptyMeasurements(Math.max(0, count - slots.length))];
}

type LastLap = Pick<Run, 'cycle' | 'toCome'>;

/** Whether the last cycle of a run lacks something: a step that was still to come in it is there without a lap. */
export function isBrokenOff(steps: readonly Step[], { cycle = 0, toCome = [] }: LastLap): boolean {
  return steps.some(({ id, measurements }) => toCome.includes(id) && measurements[cycle] == null);
}

/** The slots of the steps without such a cycle, and without the last ones where those are empty in all of them. */
export function withoutBrokenCycle<T extends Step>(steps: readonly T[], run: LastLap = {}): T[] {
  const kept = isBrokenOff(steps, run) ? run.cycle : undefined;
  const slots = steps.map(({ measurements }) => measurements.slice(0, kept));
  const cycles = 1 + Math.max(-1, ...slots.map((laps) => laps.findLastIndex((lap) => lap != null)));
  return steps.map((step, i) => ({ ...step, measurements: resizeSlots(slots[i] ?? [], cycles) }));
}

/** How many archived recordings a session has; the current one carries this number as its index. */
export function archivedCount(steps: readonly Recorded[]): number {
  return Math.max(0, ...steps.map((step) => step.previousRecordings?.length ?? 0));
}

/** Moves the current recording of every measured step behind its archived ones, at the same place for all of them. */
export function archivedSteps<T extends Recorded>(steps: readonly T[]): Recorded[] {
  const archived = archivedCount(steps);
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
