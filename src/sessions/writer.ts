import { readSteps } from '../db/live';
import { endRun, storeLaps } from '../db/runs';
import { db } from '../db/schema';
import { archiveRecording, resetMeasurements } from '../db/sessions';
import type { Lap, Run } from '../db/types';
import { drawn } from '../lib/drawn';
import { createQueue } from '../lib/queue';
import { appendStep, fillSteps } from './stepOperations';
import { noteLap, storeNotedLaps, strikeLaps } from './unstoredLaps';

/** One for the whole application, so that a run finishes its writes although its page was left. */
const inOrder = createQueue();

/** Stores what an earlier page had no time for. */
export function recoverLaps(): Promise<void> {
  return inOrder(storeNotedLaps);
}

interface RunOptions {
  /** How many steps a session without any gets, and their names by their places, counted from 1. */
  stepCount: number;
  nameAt: (place: number) => string;
  /** Told of the first lap that can't be stored. The end of the run tries again, and tells again. */
  onLapLost: () => void;
  /** Told once when this run takes no more laps, because another one has begun, in another window, or the session was emptied. */
  onOver: (anotherBegan: boolean) => void;
  store?: typeof storeLaps;
}

/**
 * Begins a run and stores its laps as they come. What the session held is archived behind the first picture of the running
 * clock; the laps follow in order.
 */
export function startRun(sessionId: number, { stepCount, nameAt, onLapLost, onOver, store = storeLaps }: RunOptions) {
  const key = `${Date.now()} ${Math.random()}`;
  let state: 'beginning' | 'stored' | 'over' = 'beginning';
  const waiting: Lap[] = [];
  const lost: Lap[] = [];

  const begin = async () => {
    try {
      await drawn();
      await storeNotedLaps(key);
      let steps = await archiveRecording(sessionId, key);
      if (steps.length === 0) {
        await fillSteps(sessionId, stepCount, nameAt);
        steps = await readSteps(sessionId);
      }
      state = 'stored';
      return steps.map(({ id }) => id);
    } catch (error) {
      state = 'over';
      throw error;
    }
  };
  const compare = (latest: Run | undefined) => {
    if (state !== 'stored' || latest?.key === key) return;
    state = 'over';
    onOver(latest !== undefined);
  };
  const write = async (laps: Lap[]) => {
    if (laps.length === 0) return;
    try {
      if (state !== 'over' && !(await store(laps))) compare(await db.runs.get(sessionId));
      strikeLaps(laps);
    } catch {
      if (lost.length === 0) onLapLost();
      lost.push(...laps);
    }
  };

  return {
    /** The ids of the steps in their order, once the run is stored. Where that fails it is over. */
    begun: inOrder(begin),
    lap: (lap: Omit<Lap, 'sessionId' | 'run'>) => {
      const noted = { ...lap, sessionId, run: key, ...(state === 'beginning' && { isEarly: true }) };
      noteLap(noted);
      waiting.push(noted);
      // Where the disk is slower than the fingers, one write takes all that came meanwhile.
      return inOrder(() => write(waiting.splice(0)));
    },
    /** Keeps exactly these cycles. Laps that still can't be stored stay noted, for the next run or visit. */
    finish: (cycles: number) =>
      inOrder(async () => {
        const tried = lost.splice(0);
        strikeLaps(tried.filter((lap) => lap.cycle >= cycles));
        await write(tried.filter((lap) => lap.cycle < cycles));
        if (state !== 'over' && !(await endRun(sessionId, key, cycles))) compare(await db.runs.get(sessionId));
      }),
    /** Takes note of what is stored as the session's latest run: another one ends this one. */
    compare,
  };
}

export type RunWriter = ReturnType<typeof startRun>;

/** Adds a step. A run that is begun after this includes it. */
export function addStep(sessionId: number, nameAt: (place: number) => string): Promise<void> {
  return inOrder(() => appendStep(sessionId, nameAt));
}

/** Empties the current recording, or puts new steps in its place, after every lap that is still on its way. */
export function clearRecording(sessionId: number, clear = resetMeasurements): Promise<void> {
  return inOrder(() => clear(sessionId));
}
