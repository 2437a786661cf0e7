import { expect, test } from 'vitest';
import type { CalcState } from '../db/types';
import {
  DEMO_CALC_STATE,
  EMPTY_CALC_STATE,
  isDemoCalcState,
  isEntered,
  mergeCalcState,
  withFigure,
  withoutDemo,
} from './calcState';

const merge = (stored: unknown) => mergeCalcState(stored, DEMO_CALC_STATE);

function reversed(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(reversed);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value)
      .reverse()
      .map(([key, field]) => [key, reversed(field)]),
  );
}

test.each([
  ['nothing', undefined],
  ['an empty object', {}],
  ['a list', []],
  ['null sides', { ist: null, ziel: null }],
  ['lists that are none', { investments: 7, zielKennzahlen: 'x', ziel: { montageSchritte: 3 } }],
  ['figures that are none', { ist: { bedarfProTag: '100' }, krankenstandPct: null }],
  ['the demo itself with its fields in another order', reversed(DEMO_CALC_STATE)],
  ['a link that is none', { linkedSessionId: null }],
])('%s gives the demo state', (_, stored) => {
  expect(isDemoCalcState(merge(stored))).toBe(true);
});

test('one stored field keeps the demo values around it and ends the demo', () => {
  const merged = merge({ ist: { mitarbeiterProSchicht: 4 } });
  expect(merged.ist).toEqual({ ...DEMO_CALC_STATE.ist, mitarbeiterProSchicht: 4 });
  expect(isDemoCalcState(merged)).toBe(false);
});

test('of the demo with a linked recording only what that measured is somebody’s own', () => {
  const measured = { montageSchritte: [12, 30], nwzzSec: 40, stoerungsanteilPct: 4, montageSchritteStepIds: [8, 9] };
  const linked = { ...DEMO_CALC_STATE, ist: { ...DEMO_CALC_STATE.ist, ...measured }, linkedSessionId: 5 };
  expect(withoutDemo(linked)).toEqual({ ...EMPTY_CALC_STATE, ist: { ...EMPTY_CALC_STATE.ist, ...measured }, linkedSessionId: 5 });
  expect(withoutDemo({ ...DEMO_CALC_STATE, linkedSessionId: 5 })).toEqual({ ...EMPTY_CALC_STATE, linkedSessionId: 5 });
  const oneStepLess = {
    ...linked.ist,
    montageSchritte: [30],
    montageSchritteUnits: ['sec' as const],
    montageSchritteStepIds: [9],
  };
  expect(withoutDemo({ ...linked, ist: oneStepLess })).toMatchObject({
    personalkostenProJahr: 0,
    ist: { montageSchritte: [30] },
  });
  const own = { ...linked, krankenstandPct: 4 };
  expect(withoutDemo(own)).toBe(own);
});

test('damaged list elements are dropped or made whole', () => {
  const merged = merge({
    investments: [null, { betrag: '5' }, { name: 'Hebehilfe', betrag: 900 }],
    zielKennzahlen: [null, { value: 3 }, { key: 'oee', value: 85, linkedSessionId: 4 }],
    ist: { montageSchritte: [null, 12], montageSchritteUnits: ['min', 'weeks'] },
  });
  expect(merged.investments).toEqual([
    { name: '', betrag: 0 },
    { name: 'Hebehilfe', betrag: 900 },
  ]);
  expect(merged.zielKennzahlen).toEqual([{ key: 'oee', value: 85, locked: false, linkedSessionId: 4 }]);
  expect(merged.ist.montageSchritte).toEqual([0, 12]);
  expect(merged.ist.montageSchritteUnits).toEqual(['min', 'sec']);
});

test('an entered 0 is told apart from a figure that nobody entered, also after storing it', () => {
  const entered = withFigure(withFigure(EMPTY_CALC_STATE.ziel, 'ruestanteilPct', 0), 'pausenMin', 0);
  const ziel = withFigure(withFigure(entered, 'pausenMin', undefined), 'nwzzSec', 40);
  const state = withFigure({ ...EMPTY_CALC_STATE, ziel }, 'krankenstandPct', 0);
  const stored = merge(JSON.parse(JSON.stringify(state)));
  expect(stored).toEqual(state);
  const isKnown = (['ruestanteilPct', 'pausenMin', 'stoerungsanteilPct', 'nwzzSec'] as const).map((f) =>
    isEntered(stored.ziel, f),
  );
  expect([...isKnown, isEntered(stored, 'krankenstandPct')]).toEqual([true, false, false, true, true]);
  expect(merge({ ist: { enteredZeros: ['pausenMin', 'x', null] }, enteredZeros: 7 })).toEqual(DEMO_CALC_STATE);
});

test('a state survives storing and reading letter by letter, its link last', () => {
  const state: CalcState = {
    ...EMPTY_CALC_STATE,
    ist: { ...EMPTY_CALC_STATE.ist, montageSchritteUnits: ['h'] },
    linkedSessionId: 5,
  };
  const text = JSON.stringify(merge(reversed(state)));
  expect(text).toBe(JSON.stringify(state));
  expect(text.endsWith('"linkedSessionId":5}')).toBe(true);
});
