import { describe, expect, test } from 'vitest';
import type { CalcState } from '../db/types';
import { DEMO_CALC_STATE, EMPTY_CALC_STATE, isDemoCalcState, unlinkSession } from '../figures/calcState';
import { step as anyStep, slots } from '../figures/testSteps';
import {
  addInvestment,
  addMontageSchritt,
  type CalcEdit,
  linkSession,
  putBackMontage,
  putBackMontageSchritt,
  recordingFigures,
  removeMontageSchritt,
  setField,
  setInvestmentAmount,
  setInvestmentName,
  setMontage,
  setMontageCount,
  setMontageUnit,
  setTargetDescription,
} from './edits';

const withSteps = (montageSchritte: number[]): CalcState => ({
  ...EMPTY_CALC_STATE,
  ist: { ...EMPTY_CALC_STATE.ist, montageSchritte },
});

describe('the demo', () => {
  test('gives way to an empty state with the first entry', () => {
    expect(setField('ist', 'mitarbeiterProSchicht', 4)(DEMO_CALC_STATE)).toEqual({
      ...EMPTY_CALC_STATE,
      ist: { ...EMPTY_CALC_STATE.ist, mitarbeiterProSchicht: 4 },
    });
  });

  test('keeps no entry that happens to repeat its figure', () => {
    const { ist } = setMontage(1, 25)(setMontage(0, 18)(DEMO_CALC_STATE));
    expect(ist.montageSchritte).toEqual([18, 25, 0, 0, 0]);
  });

  test.each<[string, CalcEdit]>([
    ['linking a session', linkSession(5)],
    ['adding a step', addMontageSchritt],
    ['adding an investment', addInvestment],
  ])('keeps its figures but ends with %s', (_, edit) => {
    const state = edit(DEMO_CALC_STATE);
    expect(isDemoCalcState(state)).toBe(false);
    expect(state.ist.bedarfProTag).toBe(100);
    expect(state.investments.slice(0, 3)).toEqual(DEMO_CALC_STATE.investments);
  });
});

describe('steps', () => {
  test('a removed one comes back as both sides held it, and all of them after a template', () => {
    const before = setMontageUnit(1, 'min')(setMontageCount(3)(DEMO_CALC_STATE));
    const removed = setMontage(0, 99)(removeMontageSchritt(1)(before));
    expect(putBackMontageSchritt(1, 1, before)(removed)).toEqual(setMontage(0, 99)(before));
    expect(putBackMontage(before)(setMontageCount(1)(before))).toEqual(before);
  });

  test('a time behind the end fills up the list', () => {
    expect(setMontage(7, 12)(withSteps([1, 2, 3, 4, 5])).ist.montageSchritte).toEqual([1, 2, 3, 4, 5, 0, 0, 12]);
  });

  test.each([
    [0, 1],
    [15, 10],
    [3, 3],
  ])('a count of %i gives %i steps on both sides, units included', (count, expected) => {
    const { ist, ziel } = setMontageCount(count)(setMontageUnit(1, 'min')(DEMO_CALC_STATE));
    for (const side of [ist, ziel]) {
      expect(side.montageSchritte).toHaveLength(expected);
      expect(side.montageSchritteUnits).toHaveLength(expected);
    }
  });

  test('removing one keeps the times and units of the others together', () => {
    const { ist, ziel } = removeMontageSchritt(1)(setMontageUnit(2, 'h')(withSteps([10, 20, 30, 40, 50])));
    expect(ist.montageSchritte).toEqual([10, 30, 40, 50]);
    expect(ist.montageSchritteUnits).toEqual(['sec', 'h', 'sec', 'sec']);
    expect(ziel.montageSchritte).toHaveLength(4);
  });

  test('a new one is in seconds, whatever unit a step had there before a shorter session was linked', () => {
    const state = withSteps([9, 9, 9]);
    const { ist } = addMontageSchritt({ ...state, ist: { ...state.ist, montageSchritteUnits: ['sec', 'min', 'sec', 'h'] } });
    expect(ist.montageSchritteUnits).toEqual(['sec', 'min', 'sec', 'sec']);
  });

  test('a linked session of twelve steps gets no thirteenth', () => {
    const state = withSteps(Array(12).fill(9));
    expect(addMontageSchritt(state)).toBe(state);
  });
});

test('texts lose their markup and what is too long, not the blank being typed', () => {
  expect(setTargetDescription('<b>Takt</b> 45 ')(EMPTY_CALC_STATE).zielBeschreibung).toBe('Takt 45 ');
  expect(setTargetDescription('x'.repeat(1200))(EMPTY_CALC_STATE).zielBeschreibung).toHaveLength(1000);
  expect(setInvestmentName(0, `${'y'.repeat(120)}`)(EMPTY_CALC_STATE).investments[0]?.name).toHaveLength(100);
});

test('an amount in the second row of an empty list leaves the first one empty', () => {
  expect(setInvestmentAmount(1, -50)(EMPTY_CALC_STATE).investments).toEqual([
    { name: '', betrag: 0 },
    { name: '', betrag: -50 },
  ]);
});

test('a position of the demo keeps the name that it shows when it gets another amount', () => {
  const own = addInvestment(DEMO_CALC_STATE);
  expect(setInvestmentAmount(2, 900, 'Training')(own).investments[2]).toEqual({ name: 'Training', betrag: 900 });
});

test('unlinking leaves no trace of the link', () => {
  const linked = linkSession(7)(DEMO_CALC_STATE);
  expect(JSON.stringify(unlinkSession(linked))).toBe(JSON.stringify(DEMO_CALC_STATE));
});

describe('a recording', () => {
  const step = (id: number, seconds: (number | null)[], ...archived: number[][]) =>
    anyStep(id, slots(...seconds), ...archived.map((each) => slots(...each)));

  test('gives times, shortest cycle and disruptions', () => {
    expect(recordingFigures([step(3, [10, 12]), step(4, [20, 30])])).toEqual({
      montageSchritte: [11, 25],
      montageSchritteStepIds: [3, 4],
      nwzzSec: 30,
      stoerungsanteilPct: 16.7,
    });
  });

  test('leaves the archived times of the steps that it has not timed yet to take', () => {
    expect(recordingFigures([step(3, [null, null], [14, 16])])).toMatchObject({ montageSchritte: [15], nwzzSec: 14 });
    const underWay = [step(3, [8, null], [14, 16]), step(4, [null, null], [20, 22]), step(5, [null, null])];
    expect(recordingFigures(underWay)?.montageSchritte).toEqual([8, 21, 0]);
  });

  test('without a time says nothing', () => {
    expect([recordingFigures([step(3, [null, null])]), recordingFigures([])]).toEqual([undefined, undefined]);
  });
});
