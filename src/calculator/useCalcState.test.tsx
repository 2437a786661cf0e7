// @vitest-environment jsdom
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { EMPTY_CALC_STATE } from '../figures/calcState';
import { readJson, STORAGE_KEYS, writeJson } from '../lib/storage';
import { setField } from './edits';
import { useCalcState, useStateOfOtherWindows } from './useCalcState';

vi.mock('../ui/useFailureToast', () => ({ useFailureToast: () => () => {} }));

function Demand() {
  const [state, change] = useCalcState();
  useStateOfOtherWindows(change);
  return state.ist.bedarfProTag;
}

test('what another window types is shown, and never stored over what it types next', async () => {
  const page = document.createElement('div');
  const root = createRoot(page);
  flushSync(() => root.render(<Demand />));
  const type = (demand: number) => writeJson(STORAGE_KEYS.calcState, setField('ist', 'bedarfProTag', demand)(EMPTY_CALC_STATE));
  type(3);
  window.dispatchEvent(new StorageEvent('storage', { key: STORAGE_KEYS.calcState }));
  type(33);
  await vi.waitFor(() => expect(page.textContent).toBe('3'));
  expect(readJson(STORAGE_KEYS.calcState)).toMatchObject({ ist: { bedarfProTag: 33 } });
  root.unmount();
});
