import { readSteps } from '../db/live';
import { restoreRecord } from '../db/restoreRecord';
import { db } from '../db/schema';
import { emptyMeasurements, hasMeasurement } from '../db/slots';
import { deleteStep } from '../db/steps';
import type { Step } from '../db/types';
import { archivedCount, archivedOf } from '../figures/recordings';
import { byNr, placeBack, withItem } from '../lib/list';
import { renumber, type TakenSteps } from './stepOperations';

/**
 * Puts the steps back with all that hung on them, into the list as it is by now: whatever was added or recorded since
 * stays. Only replacements that nobody has touched go again.
 */
export async function putBack(sessionId: number, taken: TakenSteps): Promise<void> {
  await db.transaction('rw', [db.sessions, db.steps, db.runs, db.mudaTags, db.auditLog], async () => {
    if (!(await db.sessions.get(sessionId))) throw new Error('The session is gone');
    const present = await readSteps(sessionId);
    const superseded = await untouched(present, taken.replacements);
    for (const { id } of superseded) await deleteStep(id);

    const run = await db.runs.get(sessionId);
    const isNewerRun = run !== undefined && run.key !== taken.run?.key;
    if (!run && taken.run) await db.runs.put(taken.run);
    const order = [...taken.before, ...taken.replacements];
    let list = present.filter((step) => !superseded.includes(step));
    for (const step of isNewerRun ? withCurrentArchived(taken) : taken.steps) {
      await restoreRecord('step', step);
      list = list.toSpliced(placeBack(step, order, list), 0, step);
    }
    if (list.some((step, i) => i > 0 && byNr(list[i - 1] as Step, step) > 0)) await renumber(list);
  });
}

/** The steps that are still as they came. */
async function untouched(present: readonly Step[], asTheyCame: readonly Step[]): Promise<Step[]> {
  const tags = await db.mudaTags
    .where('stepId')
    .anyOf(asTheyCame.map(({ id }) => id))
    .toArray();
  const tagged = new Set(tags.map(({ stepId }) => stepId));
  const content = (step: Step) => JSON.stringify({ ...step, nr: 0 });
  const contents = new Set(asTheyCame.map(content));
  return present.filter((step) => contents.has(content(step)) && !tagged.has(step.id));
}

/**
 * Their recording was the current one. A newer run has made it an earlier one: their laps would otherwise be counted among
 * those of that run.
 */
function withCurrentArchived({ steps, before }: TakenSteps): readonly Step[] {
  const others = before.filter((step) => !steps.includes(step));
  const archived = archivedCount(others.length > 0 ? others : before);
  return steps.map((step) => {
    if (!hasMeasurement(step.measurements)) return step;
    const earlier = archivedOf(step);
    return {
      ...step,
      measurements: emptyMeasurements(step.measurements.length),
      previousRecordings: withItem(earlier, Math.max(archived, earlier.length), step.measurements, []),
    };
  });
}
