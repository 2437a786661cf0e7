import { readSteps } from '../db/live';
import { archiveRecording, resetMeasurements, truncateToCompleteCycles } from '../db/sessions';
import { measurementOf } from '../db/slots';
import { setMeasurement } from '../db/steps';
import { createQueue } from '../lib/queue';
import { claimSession, releaseSession } from './runClaim';
import { fillSteps } from './stepOperations';
import { type Lap, noteLap, storeNotedLaps, strikeAllLaps, strikeLap } from './unstoredLaps';

/** One for the whole application, so that a run finishes its writes although its page was left. */
const inOrder = createQueue();

/** Stores what an earlier page had no time for. */
export function recoverLaps(): Promise<void> {
  return inOrder(storeNotedLaps);
}

/** Makes a session ready for a run: what it holds is archived, missing steps are added. Gives the steps' ids in their order. */
export function prepareRun(sessionId: number, stepCount: number, nameAt: (place: number) => string): Promise<number[]> {
  return inOrder(async () => {
    await storeNotedLaps();
    let steps = await archiveRecording(sessionId, releaseSession(sessionId));
    strikeAllLaps();
    if (steps.length < stepCount) {
      await fillSteps(sessionId, stepCount, nameAt);
      steps = await readSteps(sessionId);
    }
    return steps.map((step) => step.id);
  });
}

/**
 * Stores the laps of one run as they come. The first lap that can't be stored is reported; the end of the run tries again,
 * and reports again. Once another window records the session, or a backup has replaced it, this run stores nothing more:
 * its laps would get among theirs.
 */
export function createRunWriter(sessionId: number, onLapLost: () => void, store = setMeasurement) {
  const lost: Lap[] = [];
  const { isCurrent, note } = claimSession(sessionId);
  let completed = 0;
  const write = ({ stepId, cycle, deltaMs }: Lap) => store(stepId, cycle, measurementOf(deltaMs), isCurrent);
  return {
    lap: (lap: Lap) => {
      noteLap(lap);
      return inOrder(async () => {
        const stored = await write(lap);
        if (stored || !isCurrent()) strikeLap(lap);
        if (!stored && lost.push(lap) === 1) onLapLost();
      });
    },
    /** Tells how many cycles are complete by now: they are kept also when the run is broken off. */
    completed: (cycles: number) => {
      if (cycles > completed) note({ cycles, ended: false });
      completed = cycles;
    },
    /** Keeps exactly these cycles. Laps that still can't be stored stay noted, for the next run or visit. */
    finish: (completeCycles: number) =>
      inOrder(async () => {
        if (!isCurrent()) return onLapLost();
        const stillLost: Lap[] = [];
        for (const lap of lost) if (!(await write(lap)) && lap.cycle < completeCycles) stillLost.push(lap);
        await truncateToCompleteCycles(sessionId, completeCycles);
        note({ cycles: completeCycles, ended: true });
        strikeAllLaps();
        stillLost.forEach(noteLap);
        if (stillLost.length > 0) onLapLost();
      }),
  };
}

export type RunWriter = ReturnType<typeof createRunWriter>;

/** Empties the current recording, or puts new steps in its place, after every lap that is still on its way. */
export function clearRecording(sessionId: number, clear = resetMeasurements): Promise<void> {
  return inOrder(async () => {
    // What is timed alone from here on is not taken for a run that came to its end.
    claimSession(sessionId);
    await clear(sessionId);
    strikeAllLaps();
  });
}
