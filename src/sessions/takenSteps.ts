import type { TFunction } from 'i18next';
import { readSteps } from '../db/live';
import { restoreRecord } from '../db/restoreRecord';
import { db } from '../db/schema';
import { emptyMeasurements, hasMeasurement } from '../db/slots';
import { deleteStep } from '../db/steps';
import type { Step } from '../db/types';
import { archivedCount, archivedOf } from '../figures/recordings';
import { byNr, placeBack, withItem } from '../lib/list';
import { displayStepName } from '../recorder/stepNames';
import { renumber, type TakenSteps } from './stepOperations';

/** What went: one step by its name, several by their number. */
export function takenStepsText({ steps, before }: TakenSteps, t: TFunction): string {
  const [first, ...others] = steps;
  if (!first || others.length > 0) return t('session:value.steps', { count: steps.length });
  return displayStepName(first.name, t) || t('recording:times.stepDefault', { nr: before.indexOf(first) + 1 });
}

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
    const newerRun = run?.key === taken.run?.key ? undefined : run;
    if (!run && taken.run) await db.runs.put(taken.run);
    let list = present.filter((step) => !superseded.includes(step));
    for (const step of newerRun ? withCurrentArchived(taken) : taken.steps) {
      await restoreRecord('step', step);
      // Another window may be at it: the step that is being timed keeps its place.
      list = list.toSpliced(
        newerRun?.open ? list.length : placeBack(step, [...taken.before, ...taken.replacements], list),
        0,
        step,
      );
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
