// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { EMPTY_CALC_STATE } from '../figures/calcState';
import { readJson, STORAGE_KEYS, writeJson, writeText } from '../lib/storage';
import { type CalcEdit, setField, setShared } from './edits';
import { useVisit } from './useVisit';

vi.mock('../ui/useFailureToast', () => {
  const report = () => {};
  return { useFailureToast: () => report };
});

beforeEach(() => localStorage.clear());

const storedState = () => readJson(STORAGE_KEYS.calcState);
const typeElsewhere = (demand: number) =>
  writeJson(STORAGE_KEYS.calcState, setField('ist', 'bedarfProTag', demand)(EMPTY_CALC_STATE));
const announce = () => window.dispatchEvent(new StorageEvent('storage', { key: STORAGE_KEYS.calcState }));

function openCalculator() {
  const { result } = renderHook(() => useVisit());
  return {
    state: () => result.current[0].state,
    type: (edit: CalcEdit) => act(() => result.current[1]({ type: 'typed', edit })),
  };
}

test('what another window types is shown, and never stored over what it types next', () => {
  const { state } = openCalculator();
  typeElsewhere(3);
  act(() => {
    announce();
    typeElsewhere(33);
  });
  expect(state().ist.bedarfProTag).toBe(3);
  expect(storedState()).toMatchObject({ ist: { bedarfProTag: 33 } });
});

test('an entry keeps what another window typed a moment before, announced or not', () => {
  const { type } = openCalculator();
  typeElsewhere(33);
  type(setShared('krankenstandPct', 4));
  expect(storedState()).toMatchObject({ krankenstandPct: 4, ist: { bedarfProTag: 33 } });
});

test('a session that an upgrade left to link is linked once', () => {
  writeText(STORAGE_KEYS.calcLinkedSession, '7');
  expect(openCalculator().state().linkedSessionId).toBe(7);
  expect(readJson(STORAGE_KEYS.calcLinkedSession)).toBeUndefined();
});
