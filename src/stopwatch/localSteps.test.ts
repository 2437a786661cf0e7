/*
 * Checks the functions that turn one step plan into the next, mostly in chains where the result of
 * one is the input of another. The focus is on how the list and its step count may drift apart,
 * and on which steps and times survive a change. No rendering is involved.
 */
import { expect, test } from 'vitest';
import { lapMeasurements } from './laps';
import {
  initialPlan,
  readyToRecord,
  type StepPlan,
  withAddedStep,
  withCounts,
  withLap,
  withoutStep,
  withStepsBack,
  withTemplate,
} from './localSteps';

/**
 * The initial plan says "Schritt", this says "Step", so a name shows whether a step was there from
 * the start or filled in later.
 */
const nameStep = (nr: number) => `Step ${nr}`;
const names = ({ steps }: StepPlan) => steps.map(({ name }) => name);
/**
 * NaN equals no id, so a position without a step matches nothing.
 */
const idAt = ({ steps }: StepPlan, position: number) => steps[position]?.id ?? Number.NaN;

test('a lower count drops steps from the end, but none that holds a time', () => {
  const timed = withLap(initialPlan(), 0, 3, 1000);
  const fewer = withCounts(timed, 2, 5, nameStep);
  // The lap sits at position 3, so four steps are kept although the count is 2.
  expect([fewer.stepCount, fewer.steps.length]).toEqual([2, 4]);

  // A step that the recorder does not time takes none of the timed ones along.
  expect(withoutStep(fewer, idAt(fewer, 3), nameStep).stepCount).toBe(2);

  // The list is longer than its count, and a step typed in now must not vanish at once.
  const added = withAddedStep(fewer, ' Verpacken ', nameStep);
  expect(names(added)).toEqual(['Schritt 1', 'Schritt 2', 'Schritt 3', 'Schritt 4', 'Verpacken']);
  // One more than the count would be 3, which doesn't reach the fifth step, so the count rises to
  // the list's length.
  expect(added.stepCount).toBe(5);
});

test('more cycles give every step more slots; fewer take none away', () => {
  const wide = withCounts(initialPlan(), 6, 8, nameStep);
  expect(wide.steps.map(({ measurements }) => measurements.length)).toEqual([8, 8, 8, 8, 8, 8]);
  expect(names(wide).at(-1)).toBe('Step 6');
  const narrow = withCounts({ ...wide, selectedCycle: 7 }, 6, 3, nameStep);
  expect(narrow.steps[0]?.measurements).toHaveLength(8);
  // Cycle 7 no longer exists, so the selection falls to the last of three, index 2.
  expect(narrow.selectedCycle).toBe(2);
});

test('the last step can go, and the next one added comes with the one that its count asks for', () => {
  const single = withTemplate(initialPlan(), ['Holen']);
  const empty = withoutStep(single, idAt(single, 0), nameStep);
  expect([empty.steps.length, empty.stepCount]).toEqual([0, 1]);
  // The count never drops below 1, even with an empty list. Adding raises it to 2, and the second
  // step is filled in.
  expect(names(withAddedStep(empty, '', nameStep))).toEqual(['Step 1', 'Step 2']);
  expect(names(readyToRecord(empty, 1, nameStep))).toEqual(['Step 1']);
});

test('deleting renumbers, and the next lap lands on the step at its place', () => {
  const plan = initialPlan();
  const fewer = withoutStep(plan, idAt(plan, 1), nameStep);
  // Cycle 6 lies beyond the five slots of the initial plan, and the lap must be stored all the
  // same.
  const timed = withLap(fewer, 6, 1, 250);
  expect(names(timed)).toEqual(['Schritt 1', 'Schritt 3', 'Schritt 4', 'Schritt 5']);
  expect(timed.steps[1]?.measurements[6]).toEqual({ startMs: 0, endMs: 250, deltaMs: 250 });
  expect(timed.selectedCycle).toBe(6);
});

test('a recording starts on empty slots', () => {
  const ready = readyToRecord(withLap(initialPlan(), 0, 0, 1000), 5, nameStep);
  expect(ready.steps.flatMap(({ measurements }) => measurements).every((slot) => slot === null)).toBe(true);
});

test('laps follow one another', () => {
  expect(lapMeasurements([5000, 12_000])).toEqual([
    { startMs: 0, endMs: 5000, deltaMs: 5000 },
    { startMs: 5000, endMs: 12_000, deltaMs: 7000 },
  ]);
});

test('what was deleted or replaced comes back among what was added since', () => {
  const before = withLap(initialPlan(), 0, 1, 1000);
  const deleted = withoutStep(before, idAt(before, 1), nameStep);
  const more = withAddedStep(deleted, 'Pack', nameStep);
  const back = withStepsBack(more, before, deleted);
  expect(names(back)).toEqual([...names(before), 'Pack']);
  // Four steps were left, Pack made five, and the restored one makes six, with its lap.
  expect([back.stepCount, back.steps[1]?.measurements]).toEqual([6, before.steps[1]?.measurements]);

  const replaced = withTemplate(before, ['A', 'B']);
  const used = withLap(replaced, 0, 1, 500);
  // A and B are untouched since they came, so they go and the old plan returns whole.
  expect(withStepsBack(replaced, before, replaced)).toEqual(before);
  // Here B holds a lap and stays, while the unused A goes.
  expect(names(withStepsBack(used, before, replaced))).toEqual([...names(before), 'B']);
});
