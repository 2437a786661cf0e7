import { expect, test } from 'vitest';
import { slots } from '../../figures/testSteps';
import { formatEuro } from '../../i18n/format';
import { readCyclesPerDay, readSalary, readWeeklyHours } from './costEntries';
import { cyclesByTable, followingWindowStart, lastMeasuredCycle } from './cycleWindow';
import { summaryFigures } from './figures';

const twoSteps = [{ measurements: slots(10, 14) }, { measurements: slots(20, 28) }];

test('costs and savings with the default inputs, the day filled with cycles', () => {
  const figures = summaryFigures(twoSteps, {});
  expect(figures).toMatchObject({ fastestMs: 30_000, fastestMsAll: 30_000, savingsMs: 6000 });
  expect(figures.annualCost).toBeCloseTo(65_000, 6);
  expect(figures.savingsPct).toBeCloseTo(16.67, 2);
  expect([figures.costPerCycle, figures.savingsPerCycle].map((amount) => formatEuro(amount))).toEqual(['€0.42', '€0.07']);
  expect(figures.annualSavings).toBeCloseTo(65_000 / 6, 6);
});

test('a number of cycles per day replaces the automatic one, and the multiplier counts for the year alone', () => {
  const figures = summaryFigures(twoSteps, { cyclesPerDay: 500, multiplier: 2 });
  expect(figures.annualCost).toBeCloseTo((65_000 * 2 * 5) / 7, 6);
  expect(figures.annualSavings).toBeCloseTo((65_000 * 2 * 5) / 7 / 6, 6);
  expect(formatEuro(figures.costPerCycle)).toBe('€0.42');
});

test('a process longer than a working day costs and saves by the same number of cycles', () => {
  const figures = summaryFigures([{ measurements: slots(30_000, 42_000) }], {});
  expect(figures.annualCost).toBeCloseTo(65_000, 6);
  expect(figures.annualSavings).toBeCloseTo(65_000 / 6, 6);
});

test('archived recordings count for the savings alone', () => {
  const figures = summaryFigures([{ measurements: slots(12, 12), previousRecordings: [slots(9)] }], {});
  expect(figures).toMatchObject({ fastestMs: 12_000, fastestMsAll: 9000, savingsMs: 2000 });
});

test('a recording that has only begun makes the savings of a year no larger than its cost', () => {
  const earlier = { previousRecordings: [slots(10, 14)] };
  const figures = summaryFigures(
    [
      { ...earlier, measurements: slots(12) },
      { ...earlier, measurements: slots(null) },
    ],
    {},
  );
  expect(figures.annualCost).toBeCloseTo(65_000, 6);
  expect(figures.annualSavings).toBeCloseTo(65_000 / 6, 6);
});

test('nothing measured gives zeros, never a division by zero', () => {
  const figures = summaryFigures([{ measurements: slots(null, null) }], {});
  expect(new Set(Object.values(figures))).toEqual(new Set([0]));
});

test.each([
  ['none measured', -1, 8, 0],
  ['data up to the fifth of eight', 4, 8, 3],
  ['the next one recorded', 5, 8, 4],
  ['the last one measured', 7, 8, 5],
  ['fewer cycles than columns', 1, 2, 0],
])('the cycle window with %s', (_, last, total, start) => {
  const steps = [{ measurements: slots(...Array.from({ length: total }, (_, i) => (i === last ? 1 : null))) }];
  expect(lastMeasuredCycle(steps, total)).toBe(last);
  expect(followingWindowStart(last, total)).toBe(start);
});

test.each([
  [readSalary, { '65.000 €': 65_000, '52.000,00': 52_000, '1,5': 1.5, '0': undefined, abc: undefined, '': undefined }],
  [readWeeklyHours, { '37,5': 37.5, '40h': 40, '80': 80, '81': undefined, '0': undefined, abc: undefined }],
  [readCyclesPerDay, { At: 0, ' ': 0, '500': 500, '0,2': 0.2, '0': undefined, auto: undefined }],
])('entries as people type them', (read, cases) => {
  for (const [text, value] of Object.entries(cases)) expect([text, read(text)]).toEqual([text, value]);
});

test.each([
  [5, [[0, 1, 2, 3, 4]]],
  [6, [[0, 1, 2, 3, 4, 5], []]],
  [9, [[0, 1, 2, 3, 4, 5, 6, 7], [8]]],
  [0, []],
])('paper shows all of %d cycles, and keeps the figures behind them together', (count, tables) => {
  expect(cyclesByTable(count, 8, 3)).toEqual(tables);
});
