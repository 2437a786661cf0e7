import { readJson, STORAGE_KEYS, writeJson } from '../lib/storage';

/** The latest run of each session, whichever window it belongs to. A restored backup forgets them all. */
function readClaims(): Record<string, unknown> {
  const claims = readJson(STORAGE_KEYS.runs);
  return claims !== null && typeof claims === 'object' ? { ...claims } : {};
}

/** Ends the run that records the session by now. Tells whether there was one: a run that came to its end is none any more. */
export function releaseSession(sessionId: number): boolean {
  const claims = readClaims();
  if (!(sessionId in claims)) return false;
  delete claims[sessionId];
  writeJson(STORAGE_KEYS.runs, claims);
  return true;
}

/** Makes a new run the session's only one. The result tells whether it still is. */
export function claimSession(sessionId: number): () => boolean {
  const run = `${Date.now()} ${Math.random()}`;
  const claimed = writeJson(STORAGE_KEYS.runs, { ...readClaims(), [sessionId]: run });
  // Without a key-value store no other window can be heard of.
  return () => !claimed || readClaims()[sessionId] === run;
}
