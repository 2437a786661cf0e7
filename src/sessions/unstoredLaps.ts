import { beginMissedRun, storeLaps } from '../db/runs';
import { db } from '../db/schema';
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

export function noteLap(lap: Lap): void {
  note([...unstored, lap]);
  // Archiving a large session may take longer than the key-value store takes to reach the disk. This table doesn't wait for it.
  if (lap.isEarly) void db.earlyLaps.add(lap).catch(() => {});
}

export function strikeLaps(laps: readonly Lap[]): void {
  const left = unstored.filter((lap) => !laps.includes(lap));
  if (left.length < unstored.length) note(left);
  const early = laps.find(({ isEarly }) => isEarly);
  if (early)
    void db.earlyLaps
      .where({ run: early.run })
      .delete()
      .catch(() => {});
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
  const early = await db.earlyLaps.toArray().catch(() => []);
  let allStored = true;
  for (const lap of [...early, ...(Array.isArray(noted) ? noted : [])].filter(isLap)) {
    if (lap.run === beginning) continue;
    try {
      if (lap.isEarly) await beginMissedRun(lap);
      const step = await db.steps.get(lap.stepId);
      if (step && step.measurements[lap.cycle] == null) await storeLaps([lap]);
    } catch {
      allStored = false;
    }
  }
  if (!allStored) return;
  const left = new Set(early.map(({ run }) => run).filter((run) => run !== beginning));
  if (left.size > 0)
    await db.earlyLaps
      .where('run')
      .anyOf([...left])
      .delete()
      .catch(() => {});
  if (readText(STORAGE_KEYS.unstoredLaps) === before) note(unstored.filter(({ run }) => run === beginning));
}
