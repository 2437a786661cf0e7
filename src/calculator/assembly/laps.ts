import { MAX_SHOWN_STEPS } from '../../db/recordShape';
import { hasMeasurement, measurementOf, withSlot } from '../../db/slots';
import type { CalcInputs, MeasurementSlots, Recorded, Step, StepTimeUnit } from '../../db/types';
import { latestTimes } from '../../figures/recordings';
import { averageDeltaMs, stepStatsAll } from '../../figures/steps';
import { TIME_UNIT_SECONDS } from '../../i18n/durations';
import { roundTo } from '../../lib/format';
import type { SummaryStep } from '../../recorder/summary/SummaryTable';
import type { StepTimes } from '../money';

/** What the assembly panel knows of a step besides its time. */
interface AssemblyStep {
  /** The recorder drops the laps of a step that is gone. */
  id: number;
  /** A step without a name of its own is called by its position. */
  name?: string;
  slots: MeasurementSlots;
}

/** One for each place that a step can take, taken or not. They live as long as the calculator is open. */
export type AssemblyLaps = readonly AssemblyStep[];

/** A linked recording may bring more steps than can be added here. */
function emptyPlaces(firstId: number): AssemblyLaps {
  return Array.from({ length: MAX_SHOWN_STEPS }, (_, place) => ({ id: firstId + place, slots: [] }));
}

function nextId(laps: AssemblyLaps): number {
  return Math.max(...laps.map(({ id }) => id)) + 1;
}

export const NO_LAPS = emptyPlaces(0);

export function withName(laps: AssemblyLaps, step: number, name: string): AssemblyLaps {
  return laps.map((known, place) => (place === step ? { ...known, name } : known));
}

export function withLap(laps: AssemblyLaps, step: number, cycle: number, deltaMs: number): AssemblyLaps {
  return laps.map((known, place) =>
    place === step ? { ...known, slots: withSlot(known.slots, cycle, measurementOf(deltaMs)) } : known,
  );
}

/** Without what was timed behind these cycles, in one that was broken off. */
export function withCycles(laps: AssemblyLaps, count: number): AssemblyLaps {
  return laps.map((step) => ({ ...step, slots: step.slots.slice(0, count) }));
}

export function withoutMeasurements(laps: AssemblyLaps): AssemblyLaps {
  return laps.map((step) => ({ ...step, slots: [] }));
}

/** The steps behind the removed one move up with their names and measurements. */
export function withoutStep(laps: AssemblyLaps, step: number): AssemblyLaps {
  return [...laps.toSpliced(step, 1), { id: nextId(laps), slots: [] }];
}

/** Puts a removed step into this place. */
export function withStepBack(laps: AssemblyLaps, place: number, removed: AssemblyStep): AssemblyLaps {
  return laps.toSpliced(place, 0, removed).slice(0, -1);
}

/** New steps of these names in place of all the old ones. */
export function withOtherSteps(laps: AssemblyLaps, names: readonly string[]): AssemblyLaps {
  return emptyPlaces(nextId(laps)).map((step, place) => ({ ...step, name: names[place] }));
}

export function hasLaps(laps: AssemblyLaps): boolean {
  return laps.some(({ slots }) => hasMeasurement(slots));
}

/** The mean of a step's measurements in whole seconds, as it becomes the step's time. */
export function meanSeconds(slots: MeasurementSlots): number {
  return roundTo(averageDeltaMs(slots) / 1000, 0);
}

/** The steps that the analysis shows: the panel's own, or the linked session's while nothing was measured here. */
export function analysisSteps(
  laps: AssemblyLaps,
  names: readonly string[],
  linkedSteps: readonly Step[],
): readonly SummaryStep[] {
  if (!hasLaps(laps) && linkedSteps.some((step) => stepStatsAll(step).count > 0)) return linkedSteps;
  return names.map((name, nr) => ({ id: nr, nr, name, measurements: laps[nr]?.slots ?? [] }));
}

function stepTimes(step: Recorded): StepTimes {
  return { meanSec: averageDeltaMs(latestTimes(step)) / 1000, bestSec: stepStatsAll(step).minMs / 1000 };
}

const NOT_MEASURED: StepTimes = { meanSec: 0, bestSec: 0 };

/**
 * What was measured of each assembly step, here or in the linked session. Where nobody knows which step of that session
 * it is, they stand for each other by their place, while there are equally many.
 */
export function measuredTimes(laps: AssemblyLaps, inputs: CalcInputs, linkedSteps: readonly Step[]): StepTimes[] {
  const { montageSchritte, montageSchritteStepIds: stepIds } = inputs;
  if (hasLaps(laps)) return montageSchritte.map((_, step) => stepTimes({ measurements: laps[step]?.slots ?? [] }));
  if (!stepIds) return linkedSteps.length === montageSchritte.length ? linkedSteps.map(stepTimes) : [];
  const timesOf = new Map(linkedSteps.map((step) => [step.id, stepTimes(step)]));
  return stepIds.map((id) => (id === null ? undefined : timesOf.get(id)) ?? NOT_MEASURED);
}

/** The time in its unit as the field shows it; undefined leaves the field empty. */
export function shownTime(seconds: number, unit: StepTimeUnit): number | undefined {
  return seconds > 0 ? roundTo(seconds / TIME_UNIT_SECONDS[unit], 1) : undefined;
}

export function storedSeconds(typed: number | undefined, unit: StepTimeUnit): number {
  return roundTo((typed ?? 0) * TIME_UNIT_SECONDS[unit], 1);
}
