import { archiveRecording, endRun, newRunKey, storeLaps } from '../db/runs';
import { db } from '../db/schema';
import { storeTime } from '../db/steps';
import type { Lap, Run } from '../db/types';
import { drawn } from '../lib/drawn';
import { despiteLeaving } from '../lib/leaving';
import { createQueue } from '../lib/queue';
import { note, storeNoted, strike } from './unstored';

/**
 * Whatever changes a session's steps or their laps: what was asked for first is stored first. There is one for the whole
 * application, so that a run finishes its writes although its page was left.
 */
export const inOrder = createQueue();

/** Stores what an earlier page had no time for, and what the disk refused. */
export function recoverLaps(): Promise<boolean> {
  return inOrder(storeNoted, despiteLeaving);
}

/** Stores a time that was taken of a step alone. False means that it is not stored yet, or that its step is gone. */
export function recordTime(time: Omit<Lap, 'run'>): Promise<boolean> {
  const lap = { ...time, run: newRunKey(), isAlone: true };
  note(lap);
  const store = async () => {
    // First those that were refused before.
    await storeNoted();
    const isStored = await storeTime(lap);
    strike([lap]);
    return isStored;
  };
  return inOrder(store, despiteLeaving).catch(() => false);
}

interface RunOptions {
  /** Told of the first lap that can't be stored. The end of the run, however it comes, tries again and tells again. */
  onLapLost: () => void;
  /**
   * Told once when this run takes no more laps, because of what was done in another window: something else was timed, or the
   * session was emptied.
   */
  onOver: () => void;
  store?: typeof storeLaps;
}

/**
 * Begins a run and stores its laps as they come. What the session held is archived behind the first picture of the running
 * clock; the laps follow in order.
 */
export function startRun(sessionId: number, { onLapLost, onOver, store = storeLaps }: RunOptions) {
  const key = newRunKey();
  let state: 'beginning' | 'stored' | 'over' = 'beginning';
  let last: Lap | undefined;
  const waiting: Lap[] = [];
  let isLapLost = false;

  const begin = async () => {
    await drawn();
    await storeNoted();
    await archiveRecording(sessionId, key);
    state = 'stored';
  };
  const compare = (latest: Run | undefined) => {
    if (state !== 'stored' || (latest?.key === key && latest.toCome)) return;
    state = 'over';
    onOver();
  };
  const write = () => {
    const laps: Lap[] = [];
    const storeWaiting = async () => {
      // Where the disk is slower than the fingers, one write takes all that came meanwhile.
      laps.push(...waiting.splice(0));
      if (laps.length === 0) return;
      if (!(await store(laps))) compare(await db.runs.get(sessionId));
      strike(laps);
    };
    return inOrder(storeWaiting, despiteLeaving).catch(() => {
      if (!isLapLost) onLapLost();
      isLapLost = true;
    });
  };
  const tryAgain = async () => {
    if (isLapLost && !(await storeNoted())) onLapLost();
  };

  return {
    /** Resolves once the run is stored. Where that fails it is over. */
    begun: inOrder(begin, despiteLeaving).catch((error) => {
      state = 'over';
      throw error;
    }),
    lap: (lap: Omit<Lap, 'sessionId' | 'run'>) => {
      last = { ...lap, sessionId, run: key, ...(state === 'beginning' && { isEarly: true }) };
      note(last);
      waiting.push(last);
      return write();
    },
    /** For a run that ends before its first whole cycle, or that is reset. What still can't be stored waits for the next one. */
    leave: () => inOrder(tryAgain, despiteLeaving),
    /** Ends the run behind its last lap. */
    finish: () =>
      inOrder(async () => {
        await tryAgain();
        if (state === 'over' || !last) return;
        if (await endRun(last)) state = 'over';
        else compare(await db.runs.get(sessionId));
      }, despiteLeaving),
    /** Takes note of what is stored as the session's latest run. */
    compare,
  };
}

export type RunWriter = ReturnType<typeof startRun>;
