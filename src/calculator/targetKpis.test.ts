import { expect, test } from 'vitest';
import type { CalcState, TargetKpiRow } from '../db/types';
import { DEMO_CALC_STATE, EMPTY_CALC_STATE } from '../figures/calcState';
import { kpiCatalog } from '../figures/kpiCatalog';
import { computeKpis } from '../figures/kpis';
import { slots, step } from '../figures/testSteps';
import { takeTargetNwzz } from './edits';
import { linkedSessionIds, liveValue, newNwzz, setValue, toggleLock, unusedEntries } from './targetKpis';

const steps = [step(1, slots(42.3))];
const row = (key: TargetKpiRow['key'], more: Partial<TargetKpiRow> = {}): TargetKpiRow => ({
  key,
  value: 7,
  locked: false,
  linkedSessionId: 3,
  ...more,
});

test.each([
  ['measured', row('nwzz'), 42.3],
  ['calculated from the target', row('kundentaktSec'), 225],
  ['stored while locked', row('nwzz', { locked: true }), undefined],
  ['stored without a link', row('nwzz', { linkedSessionId: undefined }), undefined],
  ['stored while the session is gone', row('nwzz', { linkedSessionId: 8 }), undefined],
])('a target figure is %s', (_, target, expected) => {
  const entry = kpiCatalog.find(({ key }) => key === target.key);
  expect(liveValue(target, entry, new Map([[3, steps]]), computeKpis(DEMO_CALC_STATE.ziel))).toBe(expected);
});

test('a measured NWZZ is taken over once, so that what is typed after it stays', () => {
  const state = { ...EMPTY_CALC_STATE, zielKennzahlen: [row('nwzz')] };
  const rowsOf = ({ zielKennzahlen }: CalcState) => zielKennzahlen.map((target) => ({ row: target, live: 42.3 }));
  expect(newNwzz(rowsOf(state))).toBe(42.3);
  const taken = takeTargetNwzz(42.3)(state);
  expect([taken.ziel.nwzzSec, newNwzz(rowsOf(taken))]).toEqual([42.3, undefined]);
});

test('a typed value ends the link, but not of a locked row', () => {
  expect(setValue(0, -1.5)([row('oee')])).toEqual([{ key: 'oee', value: -1.5, locked: false }]);
  const locked = toggleLock(0)([row('oee')]);
  expect(setValue(0, 5)(locked)).toEqual(locked);
});

test('every key figure can stand in one row, and five sessions are read', () => {
  expect(unusedEntries(kpiCatalog, DEMO_CALC_STATE.zielKennzahlen)).toHaveLength(13);
  const rows = [1, 2, 2, 3, 4, 5, 6].map((linkedSessionId) => row('oee', { linkedSessionId }));
  expect(linkedSessionIds(rows)).toEqual([1, 2, 3, 4, 5]);
});
