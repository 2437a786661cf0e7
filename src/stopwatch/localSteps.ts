import { emptyMeasurements, hasMeasurement, measurementOf, resizeSlots, withSlot } from '../db/slots';
import type { MeasurementSlots } from '../db/types';
import { placeBack } from '../lib/list';

/** A step of the stopwatch page's own list, which no database holds. */
export interface LocalStep {
  id: number;
  /** Position in the list, from 0. */
  nr: number;
  name: string;
  measurements: MeasurementSlots;
}

/**
 * The list beside the two counts that the user sets. It may be longer than its count: a step that holds a time is not
 * thrown away because the count falls.
 */
export interface StepPlan {
  steps: readonly LocalStep[];
  stepCount: number;
  cycleCount: number;
  /** The cycle whose times the list shows. */
  selectedCycle: number;
}

/** Gives the name of the step at this number, counted from 1. */
export type NameStep = (nr: number) => string;

export const MAX_STEPS = 20;
export const MIN_CYCLES = 3;
export const MAX_CYCLES = 50;

// Ids are only told apart, so that a number left out does no harm.
let nextLocalStepId = 1;

function localStep(nr: number, name: string, cycles: number): LocalStep {
  return { id: nextLocalStepId++, nr, name, measurements: emptyMeasurements(cycles) };
}

function createLocalSteps(count: number, cycles: number, word = 'Schritt'): LocalStep[] {
  return Array.from({ length: count }, (_, nr) => localStep(nr, `${word} ${nr + 1}`, cycles));
}

export function initialPlan(): StepPlan {
  return { steps: createLocalSteps(5, 5), stepCount: 5, cycleCount: 5, selectedCycle: 0 };
}

function filledUp(steps: readonly LocalStep[], count: number, cycles: number, nameStep: NameStep): LocalStep[] {
  const missing = Array.from({ length: Math.max(0, count - steps.length) }, (_, i) => steps.length + i);
  return [...steps, ...missing.map((nr) => localStep(nr, nameStep(nr + 1), cycles))];
}

/** Sets the counts and brings the list in line: missing steps are added, steps without a time are taken off its end. */
export function withCounts(plan: StepPlan, stepCount: number, cycleCount: number, nameStep: NameStep): StepPlan {
  if (stepCount === plan.stepCount && cycleCount === plan.cycleCount) return plan;
  const lastTimed = plan.steps.findLastIndex(({ measurements }) => hasMeasurement(measurements));
  const kept = plan.steps.slice(0, Math.max(stepCount, lastTimed + 1));
  const steps = filledUp(kept, stepCount, cycleCount, nameStep).map((step) =>
    step.measurements.length < cycleCount ? { ...step, measurements: resizeSlots(step.measurements, cycleCount) } : step,
  );
  return { ...plan, steps, stepCount, cycleCount, selectedCycle: Math.min(plan.selectedCycle, cycleCount - 1) };
}

function emptied({ steps, cycleCount }: StepPlan): LocalStep[] {
  return steps.map((step) => ({ ...step, measurements: emptyMeasurements(cycleCount) }));
}

export function withoutTimes(plan: StepPlan): StepPlan {
  return { ...plan, steps: emptied(plan), selectedCycle: 0 };
}

/** The list as a recording of this many steps finds it. */
export function readyToRecord(plan: StepPlan, stepCount: number, nameStep: NameStep): StepPlan {
  return { ...plan, steps: filledUp(emptied(plan), stepCount, plan.cycleCount, nameStep) };
}

function withChangedStep(plan: StepPlan, isMeant: (step: LocalStep) => boolean, change: (step: LocalStep) => LocalStep) {
  return { ...plan, steps: plan.steps.map((step) => (isMeant(step) ? change(step) : step)) };
}

function timed(step: LocalStep, cycle: number, deltaMs: number): LocalStep {
  return { ...step, measurements: withSlot(step.measurements, cycle, measurementOf(deltaMs)) };
}

/** A lap of the recorder, whose cycle the list then shows. */
export function withLap(plan: StepPlan, cycle: number, position: number, deltaMs: number): StepPlan {
  const recorded = withChangedStep(
    plan,
    (step) => step.nr === position,
    (step) => timed(step, cycle, deltaMs),
  );
  return { ...recorded, selectedCycle: cycle };
}

/** The list behind a recording with so many whole cycles: one that was broken off goes, unless there is no other. */
export function withWholeCycles(plan: StepPlan, count: number): StepPlan {
  if (count === 0) return plan;
  const steps = plan.steps.map((step) => ({ ...step, measurements: step.measurements.slice(0, count) }));
  return { ...plan, steps, selectedCycle: 0 };
}

/** A time taken of one step alone, in the cycle that the list shows. */
export function withSingleTime(plan: StepPlan, id: number, deltaMs: number): StepPlan {
  return withChangedStep(
    plan,
    (step) => step.id === id,
    (step) => timed(step, plan.selectedCycle, deltaMs),
  );
}

export function withName(plan: StepPlan, id: number, name: string): StepPlan {
  return withChangedStep(
    plan,
    (step) => step.id === id,
    (step) => ({ ...step, name }),
  );
}

export function withTemplate(plan: StepPlan, names: readonly string[]): StepPlan {
  const steps = names.map((name, nr) => localStep(nr, name, plan.cycleCount));
  return { ...plan, steps, stepCount: Math.max(1, steps.length), selectedCycle: 0 };
}

/** A blank name gives the step its default name. */
export function withAddedStep(plan: StepPlan, name: string, nameStep: NameStep): StepPlan {
  const nr = plan.steps.length;
  const steps = [...plan.steps, localStep(nr, name.trim() || nameStep(nr + 1), plan.cycleCount)];
  // Where the list is longer than its count, one more would not reach the new step, and it would go again.
  return withCounts({ ...plan, steps }, Math.max(plan.stepCount + 1, steps.length), plan.cycleCount, nameStep);
}

export function withoutStep(plan: StepPlan, id: number, nameStep: NameStep): StepPlan {
  const position = plan.steps.findIndex((step) => step.id === id);
  // A step behind the count is not among those that the recorder times: they stay as many as they are.
  const stepCount = position < plan.stepCount ? Math.max(1, plan.stepCount - 1) : plan.stepCount;
  const steps = plan.steps.filter((step) => step.id !== id).map((step, nr) => ({ ...step, nr }));
  return withCounts({ ...plan, steps }, stepCount, plan.cycleCount, nameStep);
}

/** The steps of one list that are not in the other. */
export function stepsMissing(from: StepPlan, list: StepPlan): LocalStep[] {
  return list.steps.filter(({ id }) => !from.steps.some((step) => step.id === id));
}

/**
 * Brings back the steps that a change took from the list, with their times. Whatever was added or timed since stays; steps
 * that came in their place and are as they came go again.
 */
export function withStepsBack(plan: StepPlan, before: StepPlan, after: StepPlan): StepPlan {
  const came = stepsMissing(before, after);
  const isAsItCame = ({ id, name, measurements }: LocalStep) =>
    !hasMeasurement(measurements) && came.some((step) => step.id === id && step.name === name);
  let steps = plan.steps.filter((step) => !isAsItCame(step));
  for (const step of stepsMissing(after, before)) {
    const slots = resizeSlots(step.measurements, Math.max(step.measurements.length, plan.cycleCount));
    steps = steps.toSpliced(placeBack(step, [...before.steps, ...came], steps), 0, { ...step, measurements: slots });
  }
  const notCounted = before.steps.length - before.stepCount;
  return { ...plan, steps: steps.map((step, nr) => ({ ...step, nr })), stepCount: Math.max(1, steps.length - notCounted) };
}
