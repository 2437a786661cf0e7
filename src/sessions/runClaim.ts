import type { PastRun } from '../db/slots';
import { readJson, STORAGE_KEYS, writeJson } from '../lib/storage';

interface Run extends PastRun {
  id: string;
}

/** The latest run of each session, whichever window it belongs to. A restored backup forgets them all. */
function readRuns(): Record<string, Run | undefined> {
  const runs = readJson(STORAGE_KEYS.runs);
  return runs !== null && typeof runs === 'object' ? { ...runs } : {};
}

function writeRun(sessionId: number, run: Run): boolean {
  return writeJson(STORAGE_KEYS.runs, { ...readRuns(), [sessionId]: run });
}

/** Takes the session from the run that records it by now. Gives what is known of the latest run, if there was one. */
export function releaseSession(sessionId: number): PastRun | undefined {
  const run = readRuns()[sessionId];
  if (run) writeRun(sessionId, { ...run, id: '' });
  return run;
}

/** Makes a new run the session's only one. */
export function claimSession(sessionId: number) {
  const id = `${Date.now()} ${Math.random()}`;
  const claimed = writeRun(sessionId, { id, cycles: 0, ended: false });
  // Without a key-value store no other window can be heard of.
  const isCurrent = () => !claimed || readRuns()[sessionId]?.id === id;
  return {
    isCurrent,
    /** How far the run is, for whoever finds what it left. */
    note: (progress: PastRun) => {
      if (isCurrent()) writeRun(sessionId, { id, ...progress });
    },
  };
}
