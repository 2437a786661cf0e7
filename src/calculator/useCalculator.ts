import { useEffect, useMemo, useRef, useState } from 'react';
import { useSearchParams } from 'react-router';
import { useSessions, useSteps } from '../db/live';
import type { CalcState } from '../db/types';
import { DEMO_CALC_STATE, isDemoCalcState } from '../figures/calcState';
import { NO_PROGRESS } from '../recorder/types';
import { type AssemblyLaps, hasLaps, measuredTimes, NO_LAPS } from './assembly/laps';
import { importLinkedSteps, linkSession, unlinkSession } from './edits';
import { calcFigures, timePotential } from './money';
import { useCalcState, useStateOfOtherWindows } from './useCalcState';

/** Everything the tabs of the calculator share during one visit. */
export function useCalculator() {
  const [state, change] = useCalcState();
  const [laps, setLaps] = useState<AssemblyLaps>(NO_LAPS);
  const [progress, setProgress] = useState(NO_PROGRESS);
  // Counts how often the state was replaced as a whole: what was measured before belongs to other steps.
  const [revision, setRevision] = useState(0);
  const importedLink = useRef<number>(undefined);
  const sessions = useSessions();
  const linkedSteps = useSteps(state.linkedSessionId);

  const startOver = () => {
    setLaps(NO_LAPS);
    setRevision((count) => count + 1);
  };
  const reset = () => {
    change(DEMO_CALC_STATE);
    startOver();
  };
  /** A scenario keeps its own figures: its link is not imported again. */
  const loadState = (loaded: CalcState) => {
    importedLink.current = loaded.linkedSessionId;
    change(loaded);
    startOver();
  };
  // An entry on top of an older state would undo what was entered elsewhere meanwhile.
  useStateOfOtherWindows((stored) => {
    const sameSteps = stored.ist.montageSchritte.length === state.ist.montageSchritte.length;
    // Laps stay with the steps that they were taken of.
    if (!sameSteps && (progress.running || hasLaps(laps))) return;
    importedLink.current = stored.linkedSessionId;
    change(stored);
  });

  /** Linking another session, or the same one anew, takes its figures over. */
  const link = (sessionId: number) => {
    if (sessionId !== state.linkedSessionId) importedLink.current = undefined;
    change(linkSession(sessionId));
  };
  useLinkFromAddress(link);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the linked steps are taken over when they arrive
  useEffect(() => {
    if (linkedSteps.length === 0 || progress.running || importedLink.current === state.linkedSessionId) return;
    importedLink.current = state.linkedSessionId;
    const imported = importLinkedSteps(linkedSteps);
    if (imported(state) === state) return;
    change(imported);
    startOver();
  }, [state.linkedSessionId, linkedSteps]);

  const times = state.ist.montageSchritte;
  const measured = useMemo(() => measuredTimes(laps, times.length, linkedSteps), [laps, times.length, linkedSteps]);
  const potential = useMemo(() => timePotential(times, measured), [times, measured]);
  const figures = useMemo(() => calcFigures(state, linkedSteps, potential), [state, linkedSteps, potential]);

  return {
    state,
    change,
    isDemo: isDemoCalcState(state),
    figures,
    sessions,
    linkedSteps,
    linkedSession: sessions.find(({ id }) => id === state.linkedSessionId),
    link,
    unlink: () => change(unlinkSession),
    reset,
    loadState,
    revision,
    laps,
    setLaps,
    progress,
    setProgress,
    /** What was measured of each step. */
    measured,
    /** What the measured steps could save. */
    potential,
  };
}

export type Calculator = ReturnType<typeof useCalculator>;

/** Links the session that the address names, once, and clears it from there. */
function useLinkFromAddress(link: (sessionId: number) => void) {
  const [parameters, setParameters] = useSearchParams();
  const sessionId = Number(parameters.get('sessionId'));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another address links, not another callback
  useEffect(() => {
    if (!sessionId) return;
    link(sessionId);
    setParameters({}, { replace: true });
  }, [sessionId]);
}
