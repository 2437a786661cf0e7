import type { CalcState } from '../db/types';
import { readCalcState, unlinkSession } from '../figures/calcState';
import { readText, removeKey, STORAGE_KEYS, writeJson, writeText } from '../lib/storage';

/** The number that a session or step has now, undefined where it is gone. */
type Relinked = (id: number) => number | undefined;

export function relinkState(state: CalcState, relinked: Relinked, relinkedStep: Relinked): CalcState {
  const { ist, zielKennzahlen } = state;
  const stepIds = ist?.montageSchritteStepIds?.map((id) => (id && relinkedStep(id)) ?? null);
  return {
    ...relinkRecord(state, relinked),
    ...(stepIds && { ist: { ...ist, montageSchritteStepIds: stepIds } }),
    ...(zielKennzahlen && { zielKennzahlen: zielKennzahlen.map((row) => relinkRecord(row, relinked)) }),
  };
}

function relinkRecord<T extends { linkedSessionId?: number }>(record: T, relinked: Relinked): T {
  if (!record.linkedSessionId) return record;
  const { linkedSessionId, ...others } = record;
  const link = relinked(linkedSessionId);
  return (link === undefined ? others : { ...record, linkedSessionId: link }) as T;
}

const { analysisSessionId, calcLinkedSession, calcRecording, calcState } = STORAGE_KEYS;

/**
 * Forgets what stands beside the database about other sessions than these: after a restore their numbers belong to others, or to
 * none. What the calculator took over from one stays, as its own. The returned function brings all of it back.
 */
export function keepLinksTo(sessionIds: ReadonlySet<number>): () => void {
  const before = [analysisSessionId, calcLinkedSession, calcRecording, calcState].map((key) => [key, readText(key)] as const);
  for (const key of [analysisSessionId, calcLinkedSession]) if (!sessionIds.has(Number(readText(key)))) removeKey(key);
  const state = readCalcState();
  const isKept = sessionIds.has(state?.linkedSessionId ?? 0);
  if (!isKept) removeKey(calcRecording);
  if (state) {
    const relinked = (id: number) => (sessionIds.has(id) ? id : undefined);
    writeJson(
      calcState,
      relinkState(isKept ? state : unlinkSession(state), relinked, (id) => (isKept ? id : undefined)),
    );
  }
  return () => {
    for (const [key, text] of before) if (text !== null) writeText(key, text);
  };
}
