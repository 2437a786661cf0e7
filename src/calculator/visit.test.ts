import { describe, expect, test } from 'vitest';
import type { CalcState } from '../db/types';
import { DEMO_CALC_STATE, EMPTY_CALC_STATE } from '../figures/calcState';
import { slots, step } from '../figures/testSteps';
import { NO_PROGRESS } from '../recorder/types';
import { measuredTimes, NO_LAPS } from './assembly/laps';
import {
  addInvestment,
  addMontageSchritt,
  type CalcEdit,
  linkSession,
  removeMontageSchritt,
  setField,
  setMontage,
  setMontageCount,
} from './edits';
import { timePotential } from './money';
import { nextVisit, type Visit, type VisitEvent } from './visit';

const opened = (state: CalcState, more: Partial<Visit> = {}): Visit => ({
  state,
  laps: NO_LAPS,
  progress: NO_PROGRESS,
  revision: 0,
  ...more,
});
const visitAfter = (visit: Visit, ...events: VisitEvent[]) => events.reduce(nextVisit, visit);
const typed = (edit: CalcEdit): VisitEvent => ({ type: 'typed', edit });
const withTimes = (montageSchritte: number[], state = EMPTY_CALC_STATE): CalcState => ({
  ...state,
  ist: { ...state.ist, montageSchritte },
});
const times = ({ state }: Visit) => state.ist.montageSchritte;

/** The recording of session 7 with steps of these times; 0 is a step that nobody timed. */
const recorded = (...seconds: number[]): VisitEvent => ({
  type: 'recorded',
  steps: seconds.map((time, i) => ({ ...step(20 + i, slots(time || null)), sessionId: 7 })),
});

test.each<[string, CalcEdit]>([
  ['linking a recording', linkSession(7)],
  ['adding a step', addMontageSchritt],
  ['a template', setMontageCount(5)],
  ['adding an investment', addInvestment],
])('%s ends the demo, and with it the step times of its target, which nobody sees', (_, edit) => {
  const { state } = visitAfter(opened(DEMO_CALC_STATE), typed(edit));
  expect(state.ziel.montageSchritte.every((time) => time === 0)).toBe(true);
  expect(state.ziel).toMatchObject({ mitarbeiterProSchicht: 2, nwzzSec: 43 });
  expect(visitAfter(opened(state), typed(addMontageSchritt)).state.ist.bedarfProTag).toBe(100);
});

describe('a linked recording', () => {
  const linked = visitAfter(opened(EMPTY_CALC_STATE), typed(linkSession(7)));
  const followed = visitAfter(linked, recorded(10, 20));

  test('is taken over once, and again when its figures have changed, but for the steps that nobody timed', () => {
    expect(times(followed)).toEqual([10, 20]);
    const corrected = visitAfter(followed, typed(setMontage(0, 9)), recorded(10, 20));
    expect(times(corrected)).toEqual([9, 20]);
    expect(times(visitAfter(corrected, recorded(8, 15, 0)))).toEqual([8, 15, 0]);
    expect(times(visitAfter(corrected, recorded(8, 15, 0), typed(setMontage(2, 6)), recorded(7, 15, 0)))).toEqual([7, 15, 6]);
  });

  test('is taken over late when its steps are read late, and never while another one is linked', () => {
    expect(visitAfter(linked, { type: 'recorded', steps: [] })).toBe(linked);
    const other = visitAfter(followed, typed(linkSession(8)));
    expect(visitAfter(other, recorded(10, 20))).toBe(other);
  });

  test.each<[string, Visit]>([
    ['an earlier version or a file', opened(linkSession(7)(withTimes([1, 2])))],
    ['a scenario', visitAfter(followed, { type: 'replaced', edit: () => linkSession(7)(withTimes([1, 2])) })],
  ])('leaves a state of %s its own figures until it changes', (_, visit) => {
    const kept = visitAfter(visit, recorded(10, 20));
    expect(times(kept)).toEqual([1, 2]);
    expect(times(visitAfter(kept, recorded(10, 25)))).toEqual([10, 25]);
  });

  test('waits for what is measured here, but not when it is linked', () => {
    const timing = visitAfter(followed, { type: 'lap', step: 1, cycle: 0, deltaMs: 18_000 });
    expect(times(visitAfter(timing, recorded(8, 15)))).toEqual([10, 18]);
    expect(times(visitAfter(timing, { type: 'laps', change: () => NO_LAPS }, recorded(8, 15)))).toEqual([8, 15]);
    const relinked = visitAfter(timing, typed(linkSession(8)), typed(linkSession(7)), recorded(8, 15));
    expect([times(relinked), relinked.laps]).toEqual([[8, 15], NO_LAPS]);
  });

  test('knows its steps after one of them was replaced', () => {
    const replace = [typed(removeMontageSchritt(0)), typed(addMontageSchritt)];
    expect(visitAfter(followed, ...replace).state.ist.montageSchritteStepIds).toEqual([21, null]);
    const scenario = visitAfter(opened(linkSession(7)(withTimes([1, 2]))), recorded(10, 20));
    expect(visitAfter(scenario, ...replace).state.ist.montageSchritteStepIds).toEqual([21, null]);
  });
});

test('a recording that ends in the middle of a cycle leaves the means of the whole ones, and their rounding saves nothing', () => {
  const lap = (cycle: number, step: number, deltaMs: number): VisitEvent => ({ type: 'lap', step, cycle, deltaMs });
  const laps = [lap(0, 0, 1600), lap(0, 1, 1700), lap(1, 0, 1600), lap(1, 1, 1700), lap(2, 0, 300)];
  const cycles = [0, 1].map(() => ({ steps: [], totalMs: 3300 }));
  const clock = (running: boolean): VisitEvent => ({ type: 'progress', progress: { ...NO_PROGRESS, cycles, running } });
  const ended = visitAfter(opened(withTimes([0, 0, 7])), clock(true), ...laps, clock(false));
  expect(times(ended)).toEqual([2, 2, 7]);
  expect(timePotential(times(ended), measuredTimes(ended.laps, ended.state.ist, []))).toBeNull();
});

describe('the NWZZ', () => {
  const ofCycles = (...seconds: number[]) => seconds.map((total) => ({ steps: [], totalMs: total * 1000 }));
  const progress = (running: boolean, ...seconds: number[]): VisitEvent => ({
    type: 'progress',
    progress: { ...NO_PROGRESS, cycles: ofCycles(...seconds), running },
  });
  const typedBefore = visitAfter(opened(EMPTY_CALC_STATE), typed(setField('ist', 'nwzzSec', 43)));

  test.each<[string, VisitEvent[], number]>([
    ['stays without a whole one', [progress(true), progress(false)], 43],
    ['follows a run that goes on', [progress(true), progress(true, 52), progress(true, 52, 47.6)], 48],
    ['forgets the run before', [progress(true), progress(false, 40), progress(true), progress(false, 60)], 60],
    ['is open where it rounds to 0', [progress(true), progress(false, 0.4)], 0],
    [
      'stays as it is typed after the run',
      [progress(true), progress(false, 40), typed(setField('ist', 'nwzzSec', 45)), progress(false, 30)],
      45,
    ],
  ])('is the fastest whole cycle of a run: %s', (_, events, seconds) => {
    const { ist } = visitAfter(typedBefore, ...events).state;
    expect([ist.nwzzSec, ist.enteredZeros]).toEqual([seconds, undefined]);
  });
});

test('the rounded time of a step that the latest recording lacks saves nothing either', () => {
  const steps = [step(20, slots(10)), step(21, [], slots(20.6))].map((timed) => ({ ...timed, sessionId: 7 }));
  const followed = visitAfter(opened(EMPTY_CALC_STATE), typed(linkSession(7)), { type: 'recorded', steps });
  expect(times(followed)).toEqual([10, 21]);
  expect(timePotential(times(followed), measuredTimes(NO_LAPS, followed.state.ist, steps))).toBeNull();
});

describe('what another window enters', () => {
  const own = opened(withTimes([10, 20, 30]));
  const lap: VisitEvent = { type: 'lap', step: 2, cycle: 0, deltaMs: 31_000 };
  const running: VisitEvent = { type: 'progress', progress: { ...NO_PROGRESS, running: true } };
  const unsaved: VisitEvent = { type: 'progress', progress: { ...NO_PROGRESS, cycles: [{ steps: [], totalMs: 61_000 }] } };
  const elsewhere = (montageSchritte: number[]): VisitEvent => ({
    type: 'elsewhere',
    state: withTimes(montageSchritte, setField('ist', 'bedarfProTag', 333)(EMPTY_CALC_STATE)),
  });

  test.each<[string, VisitEvent[], number[], { steps: number[]; lapOfStep?: number }]>([
    ['a step added while laps are timed', [lap, running], [10, 20, 31, 0], { steps: [10, 20, 31, 0], lapOfStep: 2 }],
    ['a step removed after they were', [lap], [10, 31], { steps: [10, 31], lapOfStep: 1 }],
    ['a step removed while they are', [lap, running], [10, 31], { steps: [10, 20, 31], lapOfStep: 2 }],
    ['other steps after they were', [lap], [1, 2, 3, 4], { steps: [1, 2, 3, 4] }],
    ['other steps while they are', [lap, running], [1, 2, 3, 4], { steps: [10, 20, 31], lapOfStep: 2 }],
    ['other steps before they are saved', [lap, unsaved], [1, 2, 3, 4], { steps: [10, 20, 31], lapOfStep: 2 }],
  ])('holds here too, and laps stay with their steps: %s', (_, before, theirs, { steps, lapOfStep = -1 }) => {
    const visit = visitAfter(own, ...before, elsewhere(theirs));
    expect([times(visit), visit.state.ist.bedarfProTag]).toEqual([steps, 333]);
    expect(visit.laps.findIndex(({ slots }) => slots.length > 0)).toBe(lapOfStep);
  });

  test('leaves the steps that are timed here none of the demo around them, when that comes back there', () => {
    const reset = visitAfter(own, lap, running, { type: 'elsewhere', state: DEMO_CALC_STATE });
    expect(reset.state).toEqual(withTimes([10, 20, 31]));
  });
});
