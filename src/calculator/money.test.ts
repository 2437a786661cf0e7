import { expect, test } from 'vitest';
import type { CalcState } from '../db/types';
import { DEMO_CALC_STATE, EMPTY_CALC_STATE } from '../figures/calcState';
import { slots, step } from '../figures/testSteps';
import { calcFigures, costPerSickPercent, hourlyRate, timeMoney, timePotential } from './money';
import { savingsTiles } from './savingsTiles';

const measured = (...seconds: number[]) => step(1, slots(...seconds));

test('a saving per piece is priced with salary, demand and working time', () => {
  expect(timeMoney(DEMO_CALC_STATE, 2)).toBeCloseTo(((2 * 100) / 3600) * (65000 / 7.5), 6);
  expect(timeMoney({ ...DEMO_CALC_STATE, personalkostenProJahr: 0 }, 2)).toBe(0);
  expect(timeMoney(EMPTY_CALC_STATE, 2)).toBe(0);
  expect(Math.round(costPerSickPercent(DEMO_CALC_STATE))).toBe(2397);
});

test.each([
  ['one', 1, 480, 270, 3],
  ['two, one after the other', 2, 960, 270, 3],
  ['three around the clock', 3, 1440, 270, 3],
  ['two at the same time, or with the working time of one', 2, 480, 135, 6],
])('shifts that each have as much to do are as busy and as dear: %s', (_, shifts, worktime, taktSec, employeesAtOnce) => {
  const entered = {
    schichtenProTag: shifts,
    bedarfProTag: 100 * shifts,
    bruttoArbeitszeitMin: worktime,
    pausenMin: worktime / 16,
  };
  const state = { ...DEMO_CALC_STATE, ist: { ...DEMO_CALC_STATE.ist, ...entered } };
  const { ist } = calcFigures(state, [], null);
  expect([ist.kundentaktSec, ist.montageZeitProStueckSec]).toEqual([taktSec, 109 / employeesAtOnce]);
  expect(ist.kapazitaetAuslastungPct).toBeCloseTo(16.02, 2);
  expect(hourlyRate(state)).toBeCloseTo(65_000 / (179 * 7.5), 6);
});

const times = (meanSec: number, bestSec = meanSec) => ({ meanSec, bestSec });

test.each([
  ['one timed step of five speaks for itself alone', [18, 29, 18, 36, 8], [times(16, 15)], { bestSec: 15, gapSec: 3 }],
  ['all steps timed', [20, 30], [times(19, 18), times(26, 25)], { bestSec: 43, gapSec: 7 }],
  ['a mean rounded up saves no more than the mean', [11], [times(10.75, 10)], { bestSec: 10, gapSec: 0.75 }],
  ['half a second is noise', [20.5], [times(20)], null],
  ['nothing was timed', [20, 30], [], null],
])('possible savings: %s', (_, entered, measuredSteps, expected) => {
  expect(timePotential(entered, measuredSteps)).toEqual(expected);
});

test('the linked session raises the yearly savings and shortens the payback', () => {
  const { savedSec, timeSavings, investment } = calcFigures(DEMO_CALC_STATE, [measured(9, 11), measured(20, 22)], null);
  expect(savedSec).toBe(2);
  expect(Math.round(timeSavings)).toBe(481);
  expect(Math.round(investment.gesamtEinsparungProJahr)).toBe(70481);
  expect(investment.amortisationMonate).toBeLessThan((4500 / 70000) * 12);
  expect(calcFigures(DEMO_CALC_STATE, [measured(10, 10.8)], null).savedSec).toBe(0);
});

test('of the panel and the linked session the larger saving counts, not both', () => {
  const steps = [measured(9, 11), measured(20, 22)];
  const { timeSavings } = calcFigures(DEMO_CALC_STATE, steps, { bestSec: 30, gapSec: 5 });
  expect(timeSavings).toBeCloseTo(timeMoney(DEMO_CALC_STATE, 5), 6);
});

const withStepTimes = (ist: number[], ziel: number[]): CalcState => ({
  ...EMPTY_CALC_STATE,
  ist: { ...EMPTY_CALC_STATE.ist, montageSchritte: ist },
  ziel: { ...EMPTY_CALC_STATE.ziel, montageSchritte: ziel },
});
const tileTexts = (state: CalcState) =>
  savingsTiles(calcFigures(state, [], null), { sec: 'sec', min: 'min' }).tiles.map(({ value }) => value);

test.each([
  ['the demo', DEMO_CALC_STATE, ['€70,000', '€15,407/a', '-64.0s', '-45.0 min', '+19.1%']],
  ['nothing entered', EMPTY_CALC_STATE, ['€—', '€—/a', '— %']],
  ['a saving without a salary', withStepTimes([12.5], [2.5]), ['€—', '-10.0 sec/Stk', '-10.0s']],
  ['a target without step times', withStepTimes([12.5], [0]), ['€—', '€—/a', '— %']],
])('savings tiles of %s', (_, state, expected) => {
  expect(tileTexts(state)).toEqual(expected);
});
