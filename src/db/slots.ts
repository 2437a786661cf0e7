import type { Measurement, MeasurementSlots, Step } from './types';

export const DEFAULT_MEASUREMENT_SLOTS = 5;

type Recorded = Pick<Step, 'measurements' | 'previousRecordings'>;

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

const lapCount = ({ measurements }: Recorded) => measurements.filter((slot) => slot != null).length;

/** What is known of the run that left a recording. */
export interface PastRun {
  /** As many cycles were completed. */
  cycles: number;
  /** It was stopped, not broken off. */
  ended: boolean;
}

/**
 * A recording is finished when no step of its run lacks a lap. Steps added and timed alone afterwards don't undo that:
 * they lag behind by two laps or more, which no run leaves, or have more slots than the run had cycles.
 */
function isFinishedRecording(steps: readonly Recorded[]): boolean {
  const full = steps.filter((step) => step.measurements.length > 0 && lapCount(step) === step.measurements.length);
  const cycles = Math.max(0, ...full.map(lapCount));
  const brokenOff = (step: Recorded) => lapCount(step) === cycles - 1 && step.measurements.length <= cycles;
  return cycles > 0 && !steps.some((step) => hasMeasurement(step.measurements) && brokenOff(step));
}

/**
 * The steps with what is worth archiving of their current recording: a finished one as it is, of a run that was broken
 * off the complete cycles. Steps that were added since don't make those incomplete. Where the run is not known, as of a
 * recording from another device, the laps have to tell.
 */
export function withoutBrokenOffCycles<T extends Recorded>(steps: readonly T[], run?: PastRun): readonly T[] {
  if (run ? run.ended : isFinishedRecording(steps)) return steps;
  const mostLaps = Math.max(0, ...steps.map(lapCount));
  const ofRun = steps.filter((step) => lapCount(step) >= mostLaps - 1);
  const cycles = Math.max(run?.cycles ?? 0, completeCycleCount(ofRun.length > 1 ? ofRun : steps));
  return steps.map((step) => ({ ...step, measurements: resizeSlots(step.measurements, cycles) }));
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
