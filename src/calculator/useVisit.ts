import { useCallback, useEffect, useRef, useState } from 'react';
import type { CalcState } from '../db/types';
import { DEMO_CALC_STATE, readCalcState, withoutTargetSteps } from '../figures/calcState';
import { readJson, readText, removeKey, STORAGE_KEYS, writeJson } from '../lib/storage';
import { NO_PROGRESS } from '../recorder/types';
import { useFailureToast } from '../ui/useFailureToast';
import { NO_LAPS } from './assembly/laps';
import { linkSession } from './edits';
import { type KnownRecording, nextVisit, type Visit, type VisitEvent } from './visit';

const readStateText = () => readText(STORAGE_KEYS.calcState);

function readRecording(sessionId: number | undefined): KnownRecording | undefined {
  const known = readJson(STORAGE_KEYS.calcRecording) as KnownRecording | null | undefined;
  const isSound = !known?.figures || Array.isArray(known.figures.montageSchritte);
  return known && sessionId && known.sessionId === sessionId && isSound ? known : undefined;
}

/** The state as it is stored, or the demo, with what it knows of the recording that it is linked to. */
function readStored(): Pick<Visit, 'state' | 'recording'> {
  const stored = readCalcState() ?? DEMO_CALC_STATE;
  // Linking a recording once left the demo's steps in its target.
  const holdsDemoSteps = String(stored.ziel.montageSchritte) === String(DEMO_CALC_STATE.ziel.montageSchritte);
  const state = stored.linkedSessionId && holdsDemoSteps ? withoutTargetSteps(stored) : stored;
  return { state, recording: readRecording(state.linkedSessionId) };
}

/** An upgrade of the database may have left a session to link to. */
function openVisit(): Visit {
  const visit: Visit = { ...readStored(), laps: NO_LAPS, progress: NO_PROGRESS, revision: 0 };
  const handedOver = Number(readText(STORAGE_KEYS.calcLinkedSession));
  if (visit.state.linkedSessionId || !handedOver) return visit;
  return nextVisit(visit, { type: 'typed', edit: linkSession(handedOver) });
}

/** False where the store is full or refused. */
function storeState(state: CalcState): boolean {
  const isStored = writeJson(STORAGE_KEYS.calcState, state);
  if (isStored && Number(readText(STORAGE_KEYS.calcLinkedSession)) === state.linkedSessionId) {
    removeKey(STORAGE_KEYS.calcLinkedSession);
  }
  return isStored;
}

function storeRecording(recording: KnownRecording | undefined) {
  if (recording) writeJson(STORAGE_KEYS.calcRecording, recording);
  else removeKey(STORAGE_KEYS.calcRecording);
}

/**
 * What the calculator works on, and the one way to change it. An event applies on top of what is stored at that moment,
 * or else it would undo what another window entered meanwhile, and what it changes is stored at once.
 */
export function useVisit(): [Visit, (event: VisitEvent) => void] {
  const reportFailure = useRef<() => void>(undefined);
  reportFailure.current = useFailureToast();
  const [opened] = useState(() => ({ visit: openVisit(), text: readStateText() }));
  const [visit, show] = useState(opened.visit);
  /** The visit, drawn or not, and the stored text that it goes on from. */
  const latest = useRef(opened);
  const isRefused = useRef(false);

  const goOnWith = useCallback((next: Visit, text = latest.current.text) => {
    latest.current = { visit: next, text };
    show(next);
  }, []);

  const takeIn = useCallback(() => {
    const text = readStateText();
    if (text === latest.current.text) return;
    goOnWith(nextVisit(latest.current.visit, { type: 'elsewhere', ...readStored() }), text);
  }, [goOnWith]);

  const keepState = useCallback(() => {
    const isStored = storeState(latest.current.visit.state);
    if (!isStored && !isRefused.current) reportFailure.current?.();
    isRefused.current = !isStored;
    latest.current.text = readStateText();
  }, []);

  const send = useCallback(
    (event: VisitEvent) => {
      takeIn();
      const before = latest.current.visit;
      const next = nextVisit(before, event);
      goOnWith(next);
      // Before the state: another window that hears of a link finds beside it whether it was taken over.
      if (next.recording !== before.recording) storeRecording(next.recording);
      if (next.state !== before.state) keepState();
    },
    [takeIn, goOnWith, keepState],
  );

  useEffect(() => {
    takeIn();
    // What was opened is stored too: made whole, or handed over.
    storeRecording(latest.current.visit.recording);
    keepState();
    const follow = ({ key }: StorageEvent) => {
      if (key === null || key === STORAGE_KEYS.calcState) takeIn();
    };
    window.addEventListener('storage', follow);
    return () => window.removeEventListener('storage', follow);
  }, [takeIn, keepState]);

  return [visit, send];
}
