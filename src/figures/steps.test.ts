import { expect, test } from 'vitest';
import type { MeasurementSlots, Step } from '../db/types';
import { annualCostOfCycle, costOfDuration, costPerSecond, DEFAULT_ANNUAL_SALARY, workingSecondsPerDay } from './cost';
import { stepsOfArchived } from './recordings';
import {
  cycleTotalAt,
  minMaxDeltaMs,
  savingsPotentialMs,
  savingsPotentialPct,
  stepStats,
  stepStatsAll,
  sumStepAverages,
  sumStepAveragesAll,
  sumStepMinimums,
  sumStepMinimumsAll,
} from './steps';
import { grownSession, slots, step } from './testSteps';

test('empty slots are skipped, not counted as 0', () => {
  expect(stepStats(step(1, slots(10, null, 12, 14, null)))).toEqual({ avgMs: 12000, minMs: 10000, maxMs: 14000, count: 3 });
  expect(stepStats(step(1, slots(null, null)))).toEqual({ avgMs: 0, minMs: 0, maxMs: 0, count: 0 });
  expect(minMaxDeltaMs(slots(null))).toEqual({ min: 0, max: 0 });
});

test('the figures of a session with a gap, archives and a late step', () => {
  expect(sumStepAverages(grownSession)).toBe(12000 + 6000 + 4000);
  expect(sumStepMinimums(grownSession)).toBe(10000 + 5000 + 3000);
  expect(savingsPotentialMs(grownSession)).toBe(4000);
  expect(savingsPotentialPct(grownSession)).toBeCloseTo((4 / 22) * 100);
  expect([0, 1, 3, 9].map((cycle) => cycleTotalAt(grownSession, cycle))).toEqual([18000, 16000, 0, 0]);
  expect(sumStepMinimumsAll(grownSession)).toBe(9000 + 4000 + 2000);
  expect(sumStepAveragesAll(grownSession)).toBeCloseTo(98000 / 7 + 36000 / 6 + 16000 / 5);
  expect(stepStatsAll(grownSession[2] as Step)).toMatchObject({ count: 5, minMs: 2000, maxMs: 5000 });
});

test('an archived recording takes the place of the current one, empty where a step lacks it', () => {
  const archived = stepsOfArchived([...grownSession, step(4, slots(1, 2))], 1);
  expect(archived.map((each) => stepStats(each).avgMs)).toEqual([10000, 5000, 2000, 0]);
  expect(archived[3]?.measurements).toEqual([null, null]);
});

test('damaged records count as not measured', () => {
  const damaged = {
    ...step(1, [{ deltaMs: Number.NaN }, { deltaMs: 2000 }, undefined] as unknown as MeasurementSlots),
    previousRecordings: [null, 'x'] as unknown as MeasurementSlots[],
  };
  expect(stepStatsAll(damaged)).toMatchObject({ avgMs: 2000, count: 1 });
  expect(cycleTotalAt([damaged, { measurements: undefined as unknown as MeasurementSlots }], 1)).toBe(2000);
});

test('time is costed by a fifth of the week on 220 days a year', () => {
  expect(workingSecondsPerDay()).toBe(7 * 3600);
  expect(workingSecondsPerDay(40)).toBe(8 * 3600);
  expect(costPerSecond(DEFAULT_ANNUAL_SALARY) * 3600).toBeCloseTo(42.21, 2);
  expect(costOfDuration(60000, DEFAULT_ANNUAL_SALARY)).toBeCloseTo(0.7035, 3);
  expect(annualCostOfCycle(60000, DEFAULT_ANNUAL_SALARY, 100, 2)).toBeCloseTo(2 * 15476.19, 1);
});
