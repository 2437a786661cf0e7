import { logAudit } from './audit';
import { db } from './schema';
import { archiveRecording, truncateToCompleteCycles } from './sessions';
import { measurementOf, withSlot } from './slots';
import { stepsToWrite } from './stepsToWrite';
import type { Lap, Run } from './types';

/** The run once it holds this lap; undefined where it takes none: another one has begun, or its end dropped that cycle. */
function runWithLap(run: Run | undefined, { run: key, stepId, cycle, endsCycle }: Lap): Run | undefined {
  if (run?.key !== key) return undefined;
  if (cycle < run.cycles) return run;
  if (!run.open) return undefined;
  if (endsCycle) return { ...run, cycles: cycle + 1, open: [] };
  return { ...run, cycles: cycle, open: cycle === run.cycles ? [...run.open, stepId] : [stepId] };
}

/**
 * Stores laps in their steps as those are at this moment, and with them how far the run is: all or none. False when the run
 * is over and takes no more. The laps of steps that were deleted meanwhile go with them.
 */
export function storeLaps(laps: readonly Lap[]): Promise<boolean> {
  // The trail is written along: one write to the disk more would hold up the next lap.
  return db.transaction('rw', db.steps, db.runs, db.auditLog, async () => {
    let taken = true;
    for (const lap of laps) taken = (await storeLap(lap)) && taken;
    return taken;
  });
}

async function storeLap(lap: Lap): Promise<boolean> {
  const { sessionId, stepId, cycle, deltaMs } = lap;
  const [before, [step]] = await Promise.all([db.runs.get(sessionId), stepsToWrite([stepId])]);
  const run = runWithLap(before, lap);
  if (!run) return false;
  const writes: Promise<unknown>[] = [db.runs.put(run)];
  if (step) {
    const measurements = withSlot(step.measurements, cycle, measurementOf(deltaMs));
    // The step comes last: as a table with hooks it makes all that follow wait until it is written.
    writes.push(logAudit('step', stepId, 'update', null, { measurements }), db.steps.put({ ...step, measurements }));
  }
  await Promise.all(writes);
  return true;
}

/** A key begins with the time of its run. */
const beganAt = ({ key }: Pick<Run, 'key'>) => Number.parseFloat(key);

/** Begins the run of an early lap whose page was closed before it could, unless a later one has begun since. */
export function beginMissedRun({ sessionId, run: key }: Lap): Promise<void> {
  return db.transaction('rw', db.steps, db.runs, async () => {
    const latest = await db.runs.get(sessionId);
    if (!latest || beganAt(latest) < beganAt({ key })) await archiveRecording(sessionId, key);
  });
}

/** Ends a run and keeps exactly these cycles of it. False when it was over already. */
export function endRun(sessionId: number, key: string, cycles: number): Promise<boolean> {
  return db.transaction('rw', db.steps, db.runs, async () => {
    if ((await db.runs.get(sessionId))?.key !== key) return false;
    await truncateToCompleteCycles(sessionId, cycles);
    await db.runs.put({ sessionId, key, cycles });
    return true;
  });
}
