import { heldUpLaps } from '../db/heldUpLaps';
import { beginMissedRun, storeLaps } from '../db/runs';
import type { Lap } from '../db/types';
import { readJson, readText, removeKey, STORAGE_KEYS, writeJson } from '../lib/storage';

/**
 * Laps that have not reached the database. They are noted in the key-value store, which takes them at once: a page that
 * is closed in the same moment as it is tapped loses no lap.
 */
let unstored: readonly Lap[] = [];

function note(laps: readonly Lap[]) {
  if (laps.length > 0) writeJson(STORAGE_KEYS.unstoredLaps, laps);
  else removeKey(STORAGE_KEYS.unstoredLaps);
  unstored = laps;
}

/** No lap takes so long, unless something holds it up. The next one can't come sooner. */
const HELD_UP_MS = 200;

/**
 * The key-value store takes seconds to reach the disk. Where the steps are held up for as long, by a large recording that is
 * being archived or read for a backup, laps are put aside, which waits for nobody.
 */
const aside = new Map<Lap, Promise<void>>();

export function noteLap(lap: Lap): void {
  note([...unstored, lap]);
  const putAside = () => {
    if (!unstored.includes(lap)) return;
    const put = heldUpLaps.put(lap);
    put.catch(() => {});
    aside.set(lap, put);
  };
  if (lap.isEarly) putAside();
  else setTimeout(putAside, HELD_UP_MS);
}

export function strikeLaps(laps: readonly Lap[]): void {
  const left = unstored.filter((lap) => !laps.includes(lap));
  if (left.length < unstored.length) note(left);
  for (const lap of laps) {
    const put = aside.get(lap);
    aside.delete(lap);
    put?.then(() => heldUpLaps.delete(lap)).catch(() => {});
  }
}

function isLap(value: unknown): value is Lap {
  const { sessionId, run, stepId, cycle, deltaMs } = (value ?? {}) as Partial<Lap>;
  const numbers = [sessionId, stepId, cycle, deltaMs];
  return typeof run === 'string' && numbers.every((number) => Number.isFinite(number) && Number(number) >= 0);
}

/**
 * Stores the laps that an earlier page was closed with, where their slots are still empty. They stay noted until all of
 * them are stored, or belong to a run that is over. Those of the run that is just beginning are on their way.
 */
export async function storeNotedLaps(beginning?: string): Promise<void> {
  const before = readText(STORAGE_KEYS.unstoredLaps);
  const noted = readJson(STORAGE_KEYS.unstoredLaps);
  const heldUp = await heldUpLaps.read().catch(() => []);
  let allStored = true;
  for (const lap of [...heldUp, ...(Array.isArray(noted) ? noted : [])].filter(isLap)) {
    if (lap.run === beginning) continue;
    try {
      if (lap.isEarly) await beginMissedRun(lap);
      await storeLaps([lap]);
    } catch {
      allStored = false;
    }
  }
  if (!allStored) return;
  for (const lap of heldUp) if (lap.run !== beginning) await heldUpLaps.delete(lap).catch(() => {});
  if (readText(STORAGE_KEYS.unstoredLaps) === before) note(unstored.filter(({ run }) => run === beginning));
}
