import { readSteps } from '../db/live';
import { archiveRecording, resetMeasurements, truncateToCompleteCycles } from '../db/sessions';
import { isFinishedRecording } from '../db/slots';
import { setMeasurement } from '../db/steps';
import { hasCurrentData } from './derive';
import { fillSteps } from './stepOperations';
import { type Lap, measurement, noteLap, storeNotedLaps, strikeAllLaps, strikeLap } from './unstoredLaps';

/** Runs tasks one after the other, in the order in which they came. A failed one doesn't hold up the next. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return function inOrder<T>(task: () => Promise<T>): Promise<T> {
    const result = last.then(task);
    last = result.catch(() => {});
    return result;
  };
}

/** One for the whole application, so that a run finishes its writes although its page was left. */
const inOrder = createQueue();

/** Stores what an earlier page had no time for. */
export function recoverLaps(): Promise<void> {
  return inOrder(storeNotedLaps);
}

/**
 * Makes a session ready for a run: what it holds is archived, a finished recording as it is, any other one without its
 * incomplete cycles; missing steps are added. Gives the ids of the steps in their order.
 */
export function prepareRun(sessionId: number, stepCount: number, nameAt: (place: number) => string): Promise<number[]> {
  return inOrder(async () => {
    strikeAllLaps();
    const stored = await readSteps(sessionId);
    if (hasCurrentData(stored)) {
      if (!isFinishedRecording(stored)) await truncateToCompleteCycles(sessionId);
      await archiveRecording(sessionId);
    }
    if (stored.length < stepCount) await fillSteps(sessionId, stepCount, nameAt);
    const steps = stored.length < stepCount ? await readSteps(sessionId) : stored;
    return steps.map((step) => step.id);
  });
}

/** Stores the laps of one run as they come. The first lap that can't be stored is reported; the end of the run tries again. */
export function createRunWriter(sessionId: number, onLapLost: () => void, store = setMeasurement) {
  const lost: Lap[] = [];
  const write = ({ stepId, cycle, deltaMs }: Lap) => store(stepId, cycle, measurement(deltaMs));
  return {
    lap: (lap: Lap) => {
      noteLap(lap);
      return inOrder(async () => {
        if (await write(lap)) strikeLap(lap);
        else if (lost.push(lap) === 1) onLapLost();
      });
    },
    /** Keeps exactly these cycles. */
    finish: (completeCycles: number) =>
      inOrder(async () => {
        for (const lap of lost) await write(lap);
        await truncateToCompleteCycles(sessionId, completeCycles);
        strikeAllLaps();
      }),
  };
}

export type RunWriter = ReturnType<typeof createRunWriter>;

/** Empties the current recording, after every lap that is still on its way. */
export function clearRecording(sessionId: number): Promise<void> {
  return inOrder(async () => {
    await resetMeasurements(sessionId);
    strikeAllLaps();
  });
}
