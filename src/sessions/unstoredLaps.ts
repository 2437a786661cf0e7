import { db } from '../db/schema';
import { measurementOf } from '../db/slots';
import { setMeasurement } from '../db/steps';
import { readJson, readText, removeKey, STORAGE_KEYS, writeJson } from '../lib/storage';

export interface Lap {
  stepId: number;
  cycle: number;
  deltaMs: number;
}

/**
 * Laps that have not reached the database. They are noted in the key-value store, which takes them at once: a page that
 * is closed in the same moment as it is tapped loses no lap.
 */
let unstored: readonly Lap[] = [];

function note(laps: readonly Lap[]) {
  if (laps.length > 0) writeJson(STORAGE_KEYS.unstoredLaps, laps);
  else if (unstored.length > 0) removeKey(STORAGE_KEYS.unstoredLaps);
  unstored = laps;
}

export function noteLap(lap: Lap): void {
  note([...unstored, lap]);
}

export function strikeLap(lap: Lap): void {
  note(unstored.filter((other) => other !== lap));
}

/** Also those that an earlier page left behind. */
export function strikeAllLaps(): void {
  unstored = [];
  removeKey(STORAGE_KEYS.unstoredLaps);
}

function isLap(value: unknown): value is Lap {
  const { stepId, cycle, deltaMs } = (value ?? {}) as Partial<Lap>;
  return [stepId, cycle, deltaMs].every((number) => Number.isFinite(number) && Number(number) >= 0);
}

function readNotes(): Lap[] {
  const noted = readJson(STORAGE_KEYS.unstoredLaps);
  return Array.isArray(noted) ? noted.filter(isLap) : [];
}

/**
 * Stores the laps that an earlier page was closed with, where their slots are still empty. They stay noted until all of
 * them are stored. Those of a run in another window may have been stored meanwhile, and dropped with a broken-off cycle.
 */
export async function storeNotedLaps(): Promise<void> {
  const before = readText(STORAGE_KEYS.unstoredLaps);
  let allStored = true;
  for (const { stepId, cycle, deltaMs } of readNotes()) {
    const isNoted = () => readNotes().some((other) => other.stepId === stepId && other.cycle === cycle);
    const step = await db.steps.get(stepId);
    if (!step || step.measurements[cycle] != null) continue;
    if (!(await setMeasurement(stepId, cycle, measurementOf(deltaMs), isNoted)) && isNoted()) allStored = false;
  }
  if (allStored && unstored.length === 0 && readText(STORAGE_KEYS.unstoredLaps) === before) removeKey(STORAGE_KEYS.unstoredLaps);
}
