/*
 * Checks how names and measurements stay with their steps when steps are removed or put back, and
 * whose measurements count. The panel's own ones win over those of a linked session, which are
 * matched by step id or, without ids, by place. The last tests cover rounding between shown and
 * stored times.
 */
import { expect, test } from 'vitest';
import type { CalcInputs } from '../../db/types';
import { slots, step } from '../../figures/testSteps';
import {
  analysisSteps,
  hasLaps,
  measuredTimes,
  NO_LAPS,
  shownTime,
  storedSeconds,
  withLap,
  withName,
  withoutStep,
  withStepBack,
} from './laps';

const named = ['A', 'B', 'C'].reduce((laps, name, step) => withName(laps, step, name), NO_LAPS);
/**
 * A has 10.4 s in cycle 0 and 11 s in cycle 2 with a gap between them, B has nothing, and C has 30
 * s in cycle 0.
 */
const timed = withLap(withLap(withLap(named, 0, 0, 10_400), 0, 2, 11_000), 2, 0, 30_000);

const linkedStep = (seconds: number) => step(seconds, slots(seconds));

test('the steps behind a deleted one keep their names and measurements, also when it comes back', () => {
  const others = withoutStep(timed, 1);
  // Only the first two places are compared, because withoutStep fills up the end with an empty
  // place under a new id. Putting B back drops that place again, so the whole list equals the old
  // one, ids included.
  expect(others.slice(0, 2)).toEqual([timed[0], timed[2]]);
  expect(withStepBack(others, 1, timed[1] as (typeof timed)[number])).toEqual(timed);
});

test('each step of a linked recording can be timed, also where it has more than can be added here', () => {
  // Index 149 is the 150th place. withLap ignores a place that does not exist, so a shorter list
  // would leave hasLaps false.
  expect(hasLaps(withLap(NO_LAPS, 149, 0, 9000))).toBe(true);
});

const inputs = (stepCount: number, stepIds?: (number | null)[]) =>
  ({ montageSchritte: Array(stepCount).fill(9), montageSchritteStepIds: stepIds }) as CalcInputs;

test('own measurements take the place of the linked session’s', () => {
  const linked = [linkedStep(5), linkedStep(6), linkedStep(7)];
  expect(measuredTimes(NO_LAPS, inputs(3), linked).map(({ bestSec }) => bestSec)).toEqual([5, 6, 7]);
  // B reads 0 and not the linked 6: one measurement here is enough to set the linked session aside
  // for all steps.
  expect(measuredTimes(timed, inputs(3), linked).map(({ bestSec }) => bestSec)).toEqual([10.4, 0, 30]);
  expect(analysisSteps(NO_LAPS, ['x'], linked)).toBe(linked);
  expect(analysisSteps(timed, ['A', 'B', 'C'], linked).map(({ name }) => name)).toEqual(['A', 'B', 'C']);
});

test('a linked step speaks for its own one, wherever that stands now, and for none that was added', () => {
  const linked = [linkedStep(5), linkedStep(6), linkedStep(7)];
  const bestTimes = (...given: Parameters<typeof inputs>) =>
    measuredTimes(NO_LAPS, inputs(...given), linked).map(({ bestSec }) => bestSec);
  // The ids decide and not the places: the first step has id 6 and so gets 6, while null marks a
  // step without a linked one.
  expect(bestTimes(3, [6, 7, null])).toEqual([6, 7, 0]);
  expect(bestTimes(3)).toEqual([5, 6, 7]);
  // Without ids, two steps cannot be matched by place with three linked ones, so nothing is
  // returned.
  expect(bestTimes(2)).toEqual([]);
});

test.each([
  [90, 'min', 1.5],
  [45, 'min', 0.8],
  [0, 'sec', undefined],
] as const)('%d seconds in %s read %s', (seconds, unit, expected) => {
  expect(shownTime(seconds, unit)).toBe(expected);
});

test('a time is stored to a tenth of a second', () => {
  expect([storedSeconds(1.5, 'min'), storedSeconds(0.01, 'sec'), storedSeconds(undefined, 'h')]).toEqual([90, 0, 0]);
});
