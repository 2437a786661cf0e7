import { heldUpLaps, nameOf } from '../db/heldUpLaps';
import { readSteps } from '../db/live';
import { archiveRecording, beganAt, hasBegunSince, storeLaps } from '../db/runs';
import { db } from '../db/schema';
import { appendSteps, storeTime } from '../db/steps';
import type { Lap, Noted, Step } from '../db/types';
import { keysFrom, readJson, removeKey, STORAGE_KEYS, writeJson } from '../lib/storage';

/**
 * What a finger has given and the database doesn't have yet is noted in the key-value store, which takes it at once: a page
 * that is closed in the same moment loses nothing. Each lap has a key of its own, so that no window writes over another one's.
 */
const keyOf = (noted: Noted) => `${STORAGE_KEYS.unstoredLaps} ${nameOf(noted)}` as const;

/** No lap takes so long, unless something holds it up. The next one can't come sooner. */
const HELD_UP_MS = 200;

/**
 * What this page has noted, and where it was put aside. The key-value store takes seconds to reach the disk. Where the steps are
 * held up for as long, by a large recording that is being archived or a backup, laps are put aside, which waits for nobody.
 */
const unstored = new Map<string, { noted: Noted; aside?: Promise<void> }>();

export function note(noted: Noted): void {
  const name = nameOf(noted);
  writeJson(keyOf(noted), noted);
  unstored.set(name, { noted });
  const putAside = () => {
    if (!unstored.has(name)) return;
    const aside = heldUpLaps.put(noted);
    aside.catch(() => {});
    unstored.set(name, { noted, aside });
  };
  if ('isEarly' in noted) putAside();
  else setTimeout(putAside, HELD_UP_MS);
}

export function strike(stored: readonly Noted[]): void {
  for (const noted of stored) {
    removeKey(keyOf(noted));
    const { aside } = unstored.get(nameOf(noted)) ?? {};
    unstored.delete(nameOf(noted));
    aside?.then(() => heldUpLaps.delete(noted)).catch(() => {});
  }
}

const areCounts = (values: readonly unknown[]) => values.every((value) => Number.isFinite(value) && Number(value) >= 0);

function isLap(value: unknown): value is Lap {
  const { sessionId, run, stepId, cycle, deltaMs } = (value ?? {}) as Partial<Lap>;
  return typeof run === 'string' && areCounts([sessionId, stepId, cycle, deltaMs]);
}

function isStep(value: unknown): value is Step {
  const { id, sessionId, nr, name } = (value ?? {}) as Partial<Step>;
  return typeof name === 'string' && areCounts([id, sessionId, nr]);
}

/** What is noted, in whichever window: first the steps, then their laps in the order in which they were taken. */
async function readNoted(): Promise<Noted[]> {
  // Earlier versions noted all laps under one key.
  const together = [readJson(STORAGE_KEYS.unstoredLaps)].flat().filter(isLap);
  removeKey(STORAGE_KEYS.unstoredLaps);
  for (const lap of together) writeJson(keyOf(lap), lap);

  const own = [...unstored.values()].map(({ noted }) => noted);
  const heldUp = await heldUpLaps.read().catch(() => []);
  const noted = [...own, ...heldUp, ...keysFrom(STORAGE_KEYS.unstoredLaps).map(readJson)];
  const steps = noted.filter(isStep).sort((a, b) => takenAt(a) - takenAt(b));
  const laps = noted
    .filter(isLap)
    .sort((a, b) => takenAt(a) - takenAt(b) || a.cycle - b.cycle || (b.toCome?.length ?? 0) - (a.toCome?.length ?? 0));
  return [...new Map([...steps, ...laps].map((one) => [nameOf(one), one])).values()];
}

/** The run of a lap tells when that began, the id of a step when it was added. */
const takenAt = (noted: Noted) => ('run' in noted ? beganAt(noted.run) : noted.id / 100);

/** Stores what a page was closed too soon for, unless the session holds another recording by now. */
function storeMissed(noted: Noted): Promise<unknown> {
  const { sessionId } = noted;
  return db.transaction('rw', db.sessions, db.steps, db.runs, db.auditLog, async () => {
    const isOver = !(await db.sessions.get(sessionId)) || (await hasBegunSince(sessionId, takenAt(noted)));
    if (!('run' in noted)) return isOver || appendSteps(await readSteps(sessionId), [noted]);
    if (noted.isAlone) return isOver || storeTime(noted);
    if (noted.isEarly && !isOver) await archiveRecording(sessionId, noted.run);
    return storeLaps([noted]);
  });
}

/**
 * Tries again to store what is noted, where it isn't stored by now. Whatever fails stays noted; the answer is whether nothing
 * did.
 */
export async function storeNoted(): Promise<boolean> {
  let isAllStored = true;
  for (const noted of await readNoted()) {
    try {
      await storeMissed(noted);
      strike([noted]);
      await heldUpLaps.delete(noted).catch(() => {});
    } catch {
      isAllStored = false;
    }
  }
  return isAllStored;
}
