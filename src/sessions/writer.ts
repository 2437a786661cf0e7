import { archiveRecording, endRun, newRunKey, storeLaps } from '../db/runs';
import { db } from '../db/schema';
import type { Lap, Run } from '../db/types';
import { drawn } from '../lib/drawn';
import { createQueue } from '../lib/queue';
import { noteLap, storeNotedLaps, strikeLaps } from './unstoredLaps';

/**
 * Whatever changes a session's steps or their laps: what was asked for first is stored first. There is one for the whole
 * application, so that a run finishes its writes although its page was left.
 */
export const inOrder = createQueue();

/** Stores what an earlier page had no time for. */
export function recoverLaps(): Promise<void> {
  return inOrder(storeNotedLaps);
}

interface RunOptions {
  /** Told of the first lap that can't be stored. The end of the run tries again, and tells again. */
  onLapLost: () => void;
  /**
   * Told once when this run takes no more laps, because of what was done in another window: something else was timed, or the
   * session was emptied.
   */
  onOver: (isTimedElsewhere: boolean) => void;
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
  const lost: Lap[] = [];

  const begin = async () => {
    try {
      await drawn();
      await storeNotedLaps(key);
      await archiveRecording(sessionId, key);
      state = 'stored';
    } catch (error) {
      state = 'over';
      throw error;
    }
  };
  const compare = (latest: Run | undefined) => {
    if (state !== 'stored' || (latest?.key === key && latest.toCome)) return;
    state = 'over';
    onOver(latest?.cycle !== undefined);
  };
  const write = async (laps: Lap[]) => {
    if (laps.length === 0) return;
    try {
      if (!(await store(laps))) compare(await db.runs.get(sessionId));
      strikeLaps(laps);
    } catch {
      if (lost.length === 0) onLapLost();
      lost.push(...laps);
    }
  };

  return {
    /** Resolves once the run is stored. Where that fails it is over. */
    begun: inOrder(begin),
    lap: (lap: Omit<Lap, 'sessionId' | 'run'>) => {
      last = { ...lap, sessionId, run: key, ...(state === 'beginning' && { isEarly: true }) };
      noteLap(last);
      waiting.push(last);
      // Where the disk is slower than the fingers, one write takes all that came meanwhile.
      return inOrder(() => write(waiting.splice(0)));
    },
    /** Ends the run behind its last lap. Laps that still can't be stored stay noted, for the next run or visit. */
    finish: () =>
      inOrder(async () => {
        await write(lost.splice(0));
        if (state === 'over' || !last) return;
        if (await endRun(last)) state = 'over';
        else compare(await db.runs.get(sessionId));
      }),
    /** Takes note of what is stored as the session's latest run. */
    compare,
  };
}

export type RunWriter = ReturnType<typeof startRun>;
