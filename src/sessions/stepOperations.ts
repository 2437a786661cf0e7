import { readSteps } from '../db/live';
import { restoreRecord } from '../db/restoreRecord';
import { newRunKey } from '../db/runs';
import { db } from '../db/schema';
import { hasMeasurement } from '../db/slots';
import { appendSteps, createStep, deleteStep, updateStep } from '../db/steps';
import type { Step } from '../db/types';
import { despiteLeaving } from '../lib/leaving';
import { moveItem, placeBack } from '../lib/list';
import { recoverTyped, storeTyped } from '../lib/typedTexts';
import type { Direction } from '../ui/useReorder';
import { RECORDING_VIEW_MAX_STEPS } from './derive';
import { note, strike } from './unstored';
import { inOrder } from './writer';

/** Steps that were taken out of a session's list, and what it takes to put them back where they stood. */
export interface TakenSteps {
  steps: readonly Step[];
  /** The whole list before. */
  before: readonly Step[];
  /** What came in their place. */
  replacements: readonly Step[];
  /** What the session's latest run was called then: under another name, their laps would come into another recording. */
  key: string | undefined;
}

/** Changes a session's step list as it is stored when its turn comes, wholly or not at all. */
function changeList<T>(sessionId: number, change: (steps: Step[]) => Promise<T>): Promise<T> {
  return inOrder(() =>
    db.transaction('rw', db.sessions, db.steps, db.runs, db.auditLog, async () => change(await readSteps(sessionId))),
  );
}

const keyOf = async (sessionId: number) => (await db.runs.get(sessionId))?.key;

const NAME_OF = 'step name ';

/** Never rejects; false means that the name was not stored. */
export async function renameStep(id: number, name: string): Promise<boolean> {
  return (await storeTyped(`${NAME_OF}${id}`, name, () => inOrder(() => updateStep(id, { name })))) !== false;
}

/** Stores the names that an earlier page had no time for. */
export function recoverStepNames(): Promise<void> {
  return recoverTyped(NAME_OF, (id, name) => renameStep(Number(id), name));
}

async function renumber(steps: readonly Step[]): Promise<void> {
  const moved = steps.map((step, nr) => ({ step, nr })).filter(({ step, nr }) => step.nr !== nr);
  const written = await Promise.all(moved.map(({ step, nr }) => updateStep(step.id, { nr })));
  if (written.includes(false)) throw new Error('A step could not be renumbered');
}

/** Adds these steps behind the last one. They are noted until their page can tell of a failure: by then it may be closed. */
export async function addSteps(sessionId: number, added: readonly Step[]): Promise<void> {
  added.forEach(note);
  const append = async (steps: Step[]) => {
    if (steps.length + added.length > RECORDING_VIEW_MAX_STEPS) throw new Error('There is no room for the steps');
    await appendSteps(steps, added);
  };
  await despiteLeaving(() => changeList(sessionId, append)).finally(() => strike(added));
}

export function removeStep(sessionId: number, id: number): Promise<TakenSteps> {
  return changeList(sessionId, async (before) => {
    const others = before.filter((step) => step.id !== id);
    const key = await keyOf(sessionId);
    await deleteStep(id);
    // Nothing is left that a run could time.
    if (key && others.length === 0) await db.runs.put({ sessionId, key });
    await renumber(others);
    return { steps: before.filter((step) => step.id === id), before, replacements: [], key };
  });
}

/** Deletes the last step unless it holds laps. */
export function removeLastStep(sessionId: number): Promise<TakenSteps> {
  return changeList(sessionId, async (before) => {
    const last = before.at(-1);
    const steps = last && before.length > 1 && !hasMeasurement(last.measurements) ? [last] : [];
    for (const { id } of steps) await deleteStep(id);
    return { steps, before, replacements: [], key: await keyOf(sessionId) };
  });
}

/** Steps that hold laps neither move nor give way. */
const isMovable = (step: Step | undefined) => step !== undefined && !hasMeasurement(step.measurements);

/** Resolves to the list as it is then, or to nothing where no step has moved. */
function moveStep(sessionId: number, id: number, findPlace: (steps: Step[], from: number) => number) {
  return changeList(sessionId, async (steps) => {
    const from = steps.findIndex((step) => step.id === id);
    const to = findPlace(steps, from);
    if (from === to || !isMovable(steps[from]) || !isMovable(steps[to])) return undefined;
    const moved = moveItem(steps, from, to);
    await renumber(moved);
    return moved;
  });
}

/** Puts a step at another one's place. */
export function dropStep(sessionId: number, draggedId: number, targetId: number) {
  return moveStep(sessionId, draggedId, (steps) => steps.findIndex((step) => step.id === targetId));
}

/** Puts a step at the next place, up or down, whose step gives way. */
export function nudgeStep(sessionId: number, id: number, direction: Direction) {
  return moveStep(sessionId, id, (steps, from) =>
    direction < 0
      ? steps.findLastIndex((step, place) => place < from && isMovable(step))
      : steps.findIndex((step, place) => place > from && isMovable(step)),
  );
}

/** Puts new steps in place of all the old ones. A run that times those, in whichever window, is over. */
export function replaceSteps(sessionId: number, replacements: readonly Step[]): Promise<TakenSteps> {
  return changeList(sessionId, async (steps) => {
    const key = newRunKey();
    await db.runs.put({ sessionId, key });
    for (const step of steps) await deleteStep(step.id);
    for (const step of replacements) await createStep(step);
    return { steps, before: steps, replacements, key };
  });
}

/** Puts steps back as they were, in place of what replaced them. Rejects once another recording has begun. */
export function putBack(sessionId: number, { steps, before, replacements, key }: TakenSteps): Promise<void> {
  return changeList(sessionId, async (present) => {
    if ((await keyOf(sessionId)) !== key || !(await db.sessions.get(sessionId))) throw new Error('The recording is over');
    for (const { id } of replacements) await deleteStep(id);
    let list = present.filter((step) => !replacements.some(({ id }) => id === step.id));
    for (const step of steps) {
      await restoreRecord('step', step);
      list = list.toSpliced(placeBack(step, before, list), 0, step);
    }
    await renumber(list);
  });
}
