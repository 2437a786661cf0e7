import { hasMeasurement, measurementOf, withSlot } from '../../db/slots';
import type { CalcInputs, MeasurementSlots, Recorded, Step, StepTimeUnit } from '../../db/types';
import { averageDeltaMs, stepStats, stepStatsAll, sum } from '../../figures/steps';
import { TIME_UNIT_SECONDS } from '../../i18n/durations';
import { roundTo } from '../../lib/format';
import { withItem } from '../../lib/list';
import type { SummaryStep } from '../../recorder/summary/SummaryTable';
import type { RecordedCycle } from '../../recorder/types';
import { MAX_STEPS } from '../edits';
import type { StepTimes } from '../money';

/**
 * What the assembly panel knows of its steps besides their times: names and measurements, by position. It lives as long
 * as the calculator is open.
 */
export interface AssemblyLaps {
  /** A step without a name of its own is called by its position. */
  names: readonly (string | undefined)[];
  slots: readonly MeasurementSlots[];
  /** Tell the places for steps apart, taken or not: the recorder drops the laps of a removed one. */
  stepIds: readonly number[];
}

export const NO_LAPS: AssemblyLaps = {
  names: [],
  slots: [],
  stepIds: Array.from({ length: MAX_STEPS }, (_, place) => place),
};

export function withName(laps: AssemblyLaps, step: number, name: string): AssemblyLaps {
  return { ...laps, names: withItem(laps.names, step, name, undefined) };
}

export function withLap(laps: AssemblyLaps, step: number, cycle: number, deltaMs: number): AssemblyLaps {
  const slots = withSlot(laps.slots[step] ?? [], cycle, measurementOf(deltaMs));
  return { ...laps, slots: withItem(laps.slots, step, slots, []) };
}

export function withoutMeasurements(laps: AssemblyLaps): AssemblyLaps {
  return { ...laps, slots: [] };
}

/** The steps behind the removed one move up with their names and measurements. */
export function withoutStep({ names, slots, stepIds }: AssemblyLaps, step: number): AssemblyLaps {
  const others = (_: unknown, index: number) => index !== step;
  return {
    names: names.filter(others),
    slots: slots.filter(others),
    stepIds: [...stepIds.filter(others), Math.max(...stepIds) + 1],
  };
}

/** Puts a removed step, with what was known of it before, into this place. */
export function withStepBack(
  { names, slots, stepIds }: AssemblyLaps,
  place: number,
  step: number,
  before: AssemblyLaps,
): AssemblyLaps {
  const insert = <T>(list: readonly T[], earlier: readonly T[], filler: T) => [
    ...Array.from({ length: place }, (_, index) => list[index] ?? filler),
    earlier[step] ?? filler,
    ...list.slice(place),
  ];
  return {
    names: insert(names, before.names, undefined),
    slots: insert(slots, before.slots, []),
    stepIds: insert(stepIds, before.stepIds, 0).slice(0, MAX_STEPS),
  };
}

/** New steps of these names in place of all the old ones. */
export function withOtherSteps({ stepIds }: AssemblyLaps, names: readonly string[]): AssemblyLaps {
  const firstId = Math.max(...stepIds) + 1;
  return { names: names.slice(0, MAX_STEPS), slots: [], stepIds: stepIds.map((_, place) => firstId + place) };
}

export function hasLaps({ slots }: AssemblyLaps): boolean {
  return slots.some(hasMeasurement);
}

/** The mean of a step's measurements in whole seconds, as it becomes the step's time. */
export function meanSeconds(slots: MeasurementSlots): number {
  return roundTo(averageDeltaMs(slots) / 1000, 0);
}

/** The mean time of each step over whole cycles, in whole seconds. */
export function cycleMeans(cycles: readonly RecordedCycle[]): number[] {
  const steps = cycles[0]?.steps ?? [];
  return steps.map((_, step) => {
    const total = sum(cycles.map((cycle) => cycle.steps[step]?.deltaMs ?? 0));
    return roundTo(total / cycles.length / 1000, 0);
  });
}

/** The steps that the analysis shows: the panel's own, or the linked session's while nothing was measured here. */
export function analysisSteps(
  laps: AssemblyLaps,
  names: readonly string[],
  linkedSteps: readonly Step[],
): readonly SummaryStep[] {
  if (!hasLaps(laps) && linkedSteps.some((step) => stepStatsAll(step).count > 0)) return linkedSteps;
  return names.map((name, nr) => ({ id: nr, nr, name, measurements: laps.slots[nr] ?? [] }));
}

function stepTimes(step: Recorded): StepTimes {
  return { meanSec: stepStats(step).avgMs / 1000, bestSec: stepStatsAll(step).minMs / 1000 };
}

const NOT_MEASURED: StepTimes = { meanSec: 0, bestSec: 0 };

/**
 * What was measured of each assembly step, here or in the linked session. Where nobody knows which step of that session
 * it is, they stand for each other by their place, while there are equally many.
 */
export function measuredTimes(laps: AssemblyLaps, inputs: CalcInputs, linkedSteps: readonly Step[]): StepTimes[] {
  const { montageSchritte, montageSchritteStepIds: stepIds } = inputs;
  if (hasLaps(laps)) return laps.slots.map((measurements) => stepTimes({ measurements }));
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
