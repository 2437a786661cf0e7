import { readSteps } from '../db/live';
import { archiveRecording, resetMeasurements, truncateToCompleteCycles } from '../db/sessions';
import { isFinishedRecording } from '../db/slots';
import { setMeasurement } from '../db/steps';
import { hasCurrentData } from './derive';
import { fillSteps } from './stepOperations';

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

/**
 * Makes a session ready for a run: what it holds is archived, a finished recording as it is, any other one without its
 * incomplete cycles; missing steps are added. Gives the ids of the steps in their order.
 */
export function prepareRun(sessionId: number, stepCount: number, nameAt: (place: number) => string): Promise<number[]> {
  return inOrder(async () => {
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

interface Lap {
  stepId: number;
  cycle: number;
  deltaMs: number;
}

/** Stores the laps of one run as they come. The first lap that can't be stored is reported; the end of the run tries again. */
export function createRunWriter(sessionId: number, onLapLost: () => void, store = setMeasurement) {
  const lost: Lap[] = [];
  const write = ({ stepId, cycle, deltaMs }: Lap) => store(stepId, cycle, { startMs: 0, endMs: deltaMs, deltaMs });
  return {
    lap: (lap: Lap) =>
      inOrder(async () => {
        if (await write(lap)) return;
        if (lost.push(lap) === 1) onLapLost();
      }),
    /** Keeps exactly these cycles. */
    finish: (completeCycles: number) =>
      inOrder(async () => {
        for (const lap of lost) await write(lap);
        await truncateToCompleteCycles(sessionId, completeCycles);
      }),
  };
}

export type RunWriter = ReturnType<typeof createRunWriter>;

/** Empties the current recording, after every lap that is still on its way. */
export function clearRecording(sessionId: number): Promise<void> {
  return inOrder(() => resetMeasurements(sessionId));
}
