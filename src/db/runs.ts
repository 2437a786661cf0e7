import { logAudit } from './audit';
import { db } from './schema';
import {
  archivedCount,
  archivedSteps,
  emptyMeasurements,
  hasMeasurement,
  isBrokenOff,
  measurementOf,
  withoutBrokenCycle,
  withSlot,
} from './slots';
import { stepsToWrite } from './stepsToWrite';
import type { Lap, Recorded, Step } from './types';

/** It begins with the time. */
export const newRunKey = (now = Date.now()) => `${now} ${Math.random()}`;
export const beganAt = (run: string) => Number.parseFloat(run);

/** Whether a run of the session has begun after this time, or the session was emptied or restored. */
export async function hasBegunSince(sessionId: number, time: number): Promise<boolean> {
  const latest = await db.runs.get(sessionId);
  return latest !== undefined && beganAt(latest.key) > time;
}

/** Between two of these writes the browser hears of taps. Step by step, 150 of them would hold up the start of a run. */
const STEPS_AT_ONCE = 10;

/** Rewrites the session's steps from what they hold at that moment; null leaves one as it is. */
async function rewriteSteps(sessionId: number, rewrite: (steps: readonly Step[]) => readonly (Partial<Recorded> | null)[]) {
  const steps = await stepsToWrite(await db.steps.where({ sessionId }).primaryKeys());
  const changes = rewrite(steps);
  const changed = steps.flatMap((step, i) => (changes[i] ? [{ ...step, ...changes[i] }] : []));
  for (let i = 0; i < changed.length; i += STEPS_AT_ONCE) await db.steps.bulkPut(changed.slice(i, i + STEPS_AT_ONCE));
}

/** Empties the current recording; archived ones stay. A run that records it, in whichever window, is over. */
export async function resetMeasurements(sessionId: number): Promise<void> {
  await db.transaction('rw', db.steps, db.runs, async () => {
    await db.runs.put({ sessionId, key: newRunKey() });
    await rewriteSteps(sessionId, (steps) =>
      steps.map((step) => ({ measurements: emptyMeasurements(step.measurements.length) })),
    );
  });
  await logAudit('session', sessionId, 'update', null, { action: 'reset_measurements' });
}

/**
 * Begins a run. The current recording, where there is one, goes behind the archived ones, and the slots are empty. Names of
 * recordings that went with their steps go, too: the next ones would bear them.
 */
export async function archiveRecording(sessionId: number, nextRun: string): Promise<void> {
  let archived = false;
  await db.transaction('rw', db.sessions, db.steps, db.runs, async () => {
    const before = await db.runs.get(sessionId);
    // A page opened beside this one may have found its first laps, and begun the run with them.
    if (before?.key === nextRun) return;
    await db.runs.put({ sessionId, key: nextRun, cycle: -1, toCome: [] });
    let named = 0;
    await rewriteSteps(sessionId, (steps) => {
      named = archivedCount(steps);
      const isTimed = steps.map((step) => hasMeasurement(step.measurements));
      archived = isTimed.includes(true);
      if (!archived) return [];
      const changes = archivedSteps(withoutBrokenCycle(steps, before));
      return changes.map((change, i) => (isTimed[i] || !steps[i]?.previousRecordings ? change : null));
    });
    const names = (await db.sessions.get(sessionId))?.recordingNames ?? [];
    if (names.length > named) await db.sessions.update(sessionId, { recordingNames: names.slice(0, named) });
  });
  // The clock of the next run doesn't wait for the trail.
  if (archived) void logAudit('session', sessionId, 'update', null, { action: 'archive_recording' });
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

async function storeLap({ sessionId, run: key, stepId, cycle, deltaMs, toCome }: Lap): Promise<boolean> {
  const [run, [step]] = await Promise.all([db.runs.get(sessionId), stepsToWrite([stepId])]);
  // Of a run that is over, a lap may still come that was held up. Its end has dropped the cycles behind the last one.
  if (run?.key !== key || (!run.toCome && cycle > (run.cycle ?? cycle))) return false;
  if (step?.measurements[cycle]) return true;
  const writes: Promise<unknown>[] = [];
  if (run.toCome && toCome && cycle >= (run.cycle ?? 0)) writes.push(db.runs.put({ sessionId, key, cycle, toCome }));
  if (step) {
    const measurements = withSlot(step.measurements, cycle, measurementOf(deltaMs));
    // The step comes last: as a table with hooks it makes all that follow wait until it is written.
    writes.push(logAudit('step', stepId, 'update', null, { cycle, deltaMs }), db.steps.put({ ...step, measurements }));
  }
  await Promise.all(writes);
  return true;
}

/**
 * Ends a run behind its last lap. A cycle that was broken off goes, unless it is the only one: that stays until the next run
 * begins. False when the run was over already.
 */
export function endRun(last: Lap): Promise<boolean> {
  const { sessionId, run: key } = last;
  return db.transaction('rw', db.steps, db.runs, async () => {
    const run = await db.runs.get(sessionId);
    if (run?.key !== key || !run.toCome) return false;
    let isBroken = false;
    await rewriteSteps(sessionId, (steps) => {
      isBroken = isBrokenOff(steps, last);
      return isBroken && last.cycle === 0 ? [] : withoutBrokenCycle(steps, last);
    });
    if (!isBroken) await db.runs.put({ sessionId, key, cycle: last.cycle });
    else if (last.cycle > 0) await db.runs.put({ sessionId, key, cycle: last.cycle - 1 });
    return true;
  });
}

/**
 * A time that is taken of a step alone ends the run that goes on, with all its laps: the next one would write over it, and the
 * end of the run would cut it off. The first time after a reset or in other steps begins a recording of its own.
 */
export async function endRunByTime(sessionId: number, cycle: number): Promise<void> {
  const run = await db.runs.get(sessionId);
  if (!run) return;
  const key = run.cycle === undefined ? newRunKey(beganAt(run.key)) : run.key;
  if (run.toCome || key !== run.key) await db.runs.put({ sessionId, key, cycle: Math.max(cycle, run.cycle ?? 0) });
}
