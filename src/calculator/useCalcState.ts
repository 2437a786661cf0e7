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

/** The calculator's working state, stored after every change. */
export function useCalcState() {
  const reportFailure = useFailureToast();
  const [state, setState] = useState(openingState);
  const refused = useRef(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change of the state is stored
  useEffect(() => {
    const stored = writeJson(STORAGE_KEYS.calcState, state);
    if (!stored && !refused.current) reportFailure();
    refused.current = !stored;
    if (stored && Number(readText(STORAGE_KEYS.calcLinkedSession)) === state.linkedSessionId) {
      removeKey(STORAGE_KEYS.calcLinkedSession);
    }
  }, [state]);

  return [state, setState] as const;
}
