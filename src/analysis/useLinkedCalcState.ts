import { useMemo } from 'react';
import { readCalcState } from '../figures/calcState';

/** The calculator's state where it is linked to this session; read once for each session. */
export function useLinkedCalcState(sessionId: number | undefined) {
  return useMemo(() => {
    const state = readCalcState();
    return sessionId && state?.linkedSessionId === sessionId ? state : undefined;
  }, [sessionId]);
}
