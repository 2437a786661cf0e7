import { useEffect, useMemo, useRef } from 'react';
import { useSearchParams } from 'react-router';
import { useSessions, useSteps } from '../db/live';
import type { CalcState } from '../db/types';
import { isUnsaved } from '../exchange/unsavedCalculation';
import { DEMO_CALC_STATE, EMPTY_CALC_STATE, holdsDemo, isDemoCalcState, unlinkSession, withoutDemo } from '../figures/calcState';
import { useDomainTranslation } from '../i18n/domain';
import { useHoldsTimes } from '../ui/keptPage';
import { usePrinting } from '../ui/usePrinting';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { type AssemblyLaps, measuredTimes } from './assembly/laps';
import { type CalcEdit, hasMeasured, linkSession, putBackMeasured } from './edits';
import { calcFigures, timePotential } from './money';
import { usePartOffers } from './usePartOffers';
import { useVisit } from './useVisit';
import { nextVisit, type VisitEvent } from './visit';

/** Everything the tabs of the calculator share while it is open. */
export function useCalculator() {
  const [visit, send] = useVisit();
  const printing = usePrinting();
  // On paper nobody could tell the demo's figures from their own.
  const state = useMemo(() => (printing ? withoutDemo(visit.state) : visit.state), [printing, visit.state]);
  const { laps } = visit;
  const sessions = useSessions();
  const linkedSteps = useSteps(state.linkedSessionId);
  useLinkFromAddress(send);
  /** Other steps would erase a recording that runs or is not saved yet. They wait until it is saved or dropped. */
  const keepsSteps = useHoldsTimes();
  const { t } = useDomainTranslation('calculator');
  const { offer, offers, withdraw } = usePartOffers(isDemoCalcState(visit.state));
  /** These bring back everything at once, whatever has happened meanwhile. */
  const { offer: offerAll, offers: offersOfAll } = useRestoreOffers();
  /** The link before one whose recording is still to be taken over. */
  const linkBefore = useRef(visit.state.linkedSessionId);

  useEffect(() => {
    if (!visit.recording || visit.recording.figures) linkBefore.current = visit.state.linkedSessionId;
    if (keepsSteps) return;
    const news: VisitEvent = { type: 'recorded', steps: linkedSteps };
    const next = nextVisit(visit, news);
    if (next === visit) return;
    send(news);
    if (next.revision === visit.revision || holdsDemo(visit.state) || !hasMeasured(visit.state)) return;
    const before = { ...visit.state, linkedSessionId: linkBefore.current };
    offer(t('calc.tabs.ist'), () => send({ type: 'replaced', edit: putBackMeasured(before), laps: visit.laps }));
  }, [visit, linkedSteps, send, keepsSteps, offer, t]);

  /** No part of the figures before may come back among the others. */
  const loadAll = (loaded: CalcState, loadedLaps?: AssemblyLaps) => {
    withdraw();
    send({ type: 'replaced', edit: () => loaded, laps: loadedLaps });
  };

  const measured = useMemo(() => measuredTimes(laps, state.ist, linkedSteps), [laps, state.ist, linkedSteps]);
  const potential = useMemo(() => timePotential(state.ist.montageSchritte, measured), [state.ist, measured]);
  const figures = useMemo(() => calcFigures(state, linkedSteps, potential), [state, linkedSteps, potential]);

  return {
    ...visit,
    state,
    send,
    keepsSteps,
    change: (edit: CalcEdit) => send({ type: 'typed', edit }),
    changeLaps: (change: (laps: AssemblyLaps) => AssemblyLaps) => send({ type: 'laps', change }),
    isDemo: isDemoCalcState(state),
    /** Also true of the demo with a recording linked to it, until something is entered. */
    holdsDemo: holdsDemo(state),
    figures,
    sessions,
    linkedSteps,
    linkedSession: sessions.find(({ id }) => id === state.linkedSessionId),
    link: (sessionId: number) => send({ type: 'typed', edit: linkSession(sessionId) }),
    unlink: () => send({ type: 'typed', edit: unlinkSession }),
    reset: () => send({ type: 'replaced', edit: () => DEMO_CALC_STATE }),
    empty: () => send({ type: 'replaced', edit: () => EMPTY_CALC_STATE }),
    loadState: async (loaded: CalcState) => {
      const isLost = await isUnsaved(state);
      loadAll(loaded);
      if (isLost) offerAll(t('calc.pageTitle'), () => loadAll(state, laps));
    },
    /** Offers back what one press took away. */
    offer,
    /** A recording that runs or is not saved yet keeps the steps that it began with. */
    offers: !keepsSteps && [offers, offersOfAll],
    /** What was measured of each step. */
    measured,
    /** What the measured steps could save. */
    potential,
  };
}

export type Calculator = ReturnType<typeof useCalculator>;

/** Links the session that the address names, once, and clears it from there. */
function useLinkFromAddress(send: (event: VisitEvent) => void) {
  const [parameters, setParameters] = useSearchParams();
  const sessionId = Number(parameters.get('sessionId'));
  useEffect(() => {
    if (!sessionId) return;
    send({ type: 'typed', edit: linkSession(sessionId) });
    setParameters({}, { replace: true });
  }, [sessionId, send, setParameters]);
}
