// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { EMPTY_CALC_STATE } from '../figures/calcState';
import { readJson, STORAGE_KEYS, writeJson } from '../lib/storage';
import { setField } from './edits';
import { useCalcState, useStateOfOtherWindows } from './useCalcState';

vi.mock('../ui/useFailureToast', () => ({ useFailureToast: () => () => {} }));

test('what another window types is shown, and never stored over what it types next', () => {
  const { result } = renderHook(() => {
    const [state, change] = useCalcState();
    useStateOfOtherWindows(change);
    return state.ist.bedarfProTag;
  });
  const type = (demand: number) => writeJson(STORAGE_KEYS.calcState, setField('ist', 'bedarfProTag', demand)(EMPTY_CALC_STATE));
  type(3);
  act(() => {
    window.dispatchEvent(new StorageEvent('storage', { key: STORAGE_KEYS.calcState }));
    type(33);
  });
  expect(result.current).toBe(3);
  expect(readJson(STORAGE_KEYS.calcState)).toMatchObject({ ist: { bedarfProTag: 33 } });
});
