import { expect, test } from 'vitest';
import type { Step } from '../db/types';
import { collectCycleTotals, computeMeasuredKpis, deriveCalcInputs } from './cycles';
import { grownSession, slots, step } from './testSteps';

test.each<[string, Step[], number[]]>([
  ['a step stopped early', [step(1, slots(1, 2, 3)), step(2, slots(4))], [5]],
  ['a cycle lies behind a gap', [step(1, slots(1, null, 3)), step(2, slots(1, null, 3))], [2]],
  ['a cycle took no time', [step(1, slots(0, 2)), step(2, slots(0, 1))], [3]],
  ['a step lacks the archived recording', [step(1, slots(1), slots(9)), step(2, slots(2))], [3]],
  ['recordings were archived', [step(1, slots(3), slots(1), slots(2))], [3, 1, 2]],
  ['there are no steps', [], []],
])('complete cycles when %s', (_, steps, seconds) => {
  expect(collectCycleTotals(steps)).toEqual(seconds.map((value) => value * 1000));
});

test('measured figures of a session with a gap, archives and a late step', () => {
  // Complete now: cycles 1 (18 s) and 3 (26 s). Archived: 15 s and 19 s in the second recording.
  expect(computeMeasuredKpis(grownSession)).toEqual({
    stepCount: 3,
    cycleCount: 2,
    avgStepTime: 7.5,
    totalAssemblyTime: 22,
    avgCycleTime: 22,
    minCycleTime: 18,
    maxCycleTime: 26,
    nwzz: 15,
  });
  // Mean of 18, 26, 15 and 19 s is 19.5 s; the best one lies 4.5 s below.
  expect(deriveCalcInputs(grownSession)).toEqual({ montageSchritte: [12, 6, 4], nwzzSec: 15, stoerungsanteilPct: 23.1 });
});

test('cycle times are absent, not 0, without a complete cycle', () => {
  const incomplete = [step(1, slots(2, 4)), step(2, slots(null))];
  expect(computeMeasuredKpis(incomplete)).toEqual({ stepCount: 2, cycleCount: 0, avgStepTime: 3, totalAssemblyTime: 3 });
  const untimed = [step(1, slots(null), slots(5))];
  expect(computeMeasuredKpis(untimed)).toBeNull();
  expect(deriveCalcInputs([step(1, slots(null)), step(2, [])])).toEqual({
    montageSchritte: [0, 0],
    nwzzSec: 0,
    stoerungsanteilPct: 0,
  });
  expect(deriveCalcInputs([])).toBeNull();
});

test('figures are rounded half up', () => {
  expect(deriveCalcInputs([step(1, slots(1.499)), step(2, slots(1.5))])?.montageSchritte).toEqual([1, 2]);
  expect(computeMeasuredKpis([step(1, slots(0.2345))])?.avgStepTime).toBe(0.23);
  expect(deriveCalcInputs([step(1, slots(100, 120))])).toMatchObject({ nwzzSec: 100, stoerungsanteilPct: 9.1 });
});
