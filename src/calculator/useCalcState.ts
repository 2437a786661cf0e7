import { useEffect, useRef, useState } from 'react';
import type { CalcState } from '../db/types';
import { DEMO_CALC_STATE, readCalcState } from '../figures/calcState';
import { readText, removeKey, STORAGE_KEYS, writeJson } from '../lib/storage';
import { useFailureToast } from '../ui/useFailureToast';
import { linkSession } from './edits';

/** The stored state, or the demo. An upgrade of the database may have left a session to link to. */
function openingState(): CalcState {
  const state = readCalcState() ?? DEMO_CALC_STATE;
  const handedOver = Number(readText(STORAGE_KEYS.calcLinkedSession));
  return state.linkedSessionId || !handedOver ? state : linkSession(handedOver)(state);
}

/** States that came from another window. Stored from here, one could replace a newer one of that window. */
const ofOtherWindows = new WeakSet<CalcState>();

/** The calculator's working state, stored after every change. */
export function useCalcState() {
  const reportFailure = useFailureToast();
  const [state, setState] = useState(openingState);
  const refused = useRef(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change of the state is stored
  useEffect(() => {
    if (ofOtherWindows.has(state)) return;
    const stored = writeJson(STORAGE_KEYS.calcState, state);
    if (!stored && !refused.current) reportFailure();
    refused.current = !stored;
    if (stored && Number(readText(STORAGE_KEYS.calcLinkedSession)) === state.linkedSessionId) {
      removeKey(STORAGE_KEYS.calcLinkedSession);
    }
  }, [state]);

  return [state, setState] as const;
}

/** Hands over each state that another window stores. */
export function useStateOfOtherWindows(onStored: (state: CalcState) => void) {
  const callback = useRef(onStored);
  callback.current = onStored;
  useEffect(() => {
    const follow = ({ key }: StorageEvent) => {
      if (key !== null && key !== STORAGE_KEYS.calcState) return;
      const stored = readCalcState() ?? { ...DEMO_CALC_STATE };
      ofOtherWindows.add(stored);
      callback.current(stored);
    };
    window.addEventListener('storage', follow);
    return () => window.removeEventListener('storage', follow);
  }, []);
}
