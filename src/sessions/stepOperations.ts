import { readSteps } from '../db/live';
import { db } from '../db/schema';
import { hasMeasurement } from '../db/slots';
import { createStep, deleteStep, updateStep } from '../db/steps';
import type { Run, Step } from '../db/types';
import { moveItem } from '../lib/list';
import { recoverTyped, storeTyped } from '../lib/typedTexts';
import { RECORDING_VIEW_MAX_STEPS } from './derive';

/** Steps that were taken out of a session's list, and what it takes to put them back where they stood. */
export interface TakenSteps {
  steps: readonly Step[];
  /** The whole list before. */
  before: readonly Step[];
  /** What came in their place. */
  replacements: readonly Step[];
  /** The session's latest run by then. */
  run: Run | undefined;
}

/** Changes a session's step list as it is stored at that moment, wholly or not at all. */
function changeList<T>(sessionId: number, change: (steps: Step[]) => Promise<T>): Promise<T> {
  return db.transaction('rw', db.steps, db.runs, db.auditLog, async () => change(await readSteps(sessionId)));
}

const NAME_OF = 'step name ';

/** Never rejects; false means that the name was not stored. */
export function renameStep(id: number, name: string): Promise<boolean> {
  return storeTyped(`${NAME_OF}${id}`, name, () => updateStep(id, { name }));
}

/** Stores the names that an earlier page had no time for. */
export function recoverStepNames(): Promise<void> {
  return recoverTyped(NAME_OF, (id, name) => renameStep(Number(id), name));
}

export async function renumber(steps: readonly Step[]): Promise<void> {
  const moved = steps.map((step, nr) => ({ step, nr })).filter(({ step, nr }) => step.nr !== nr);
  const written = await Promise.all(moved.map(({ step, nr }) => updateStep(step.id, { nr })));
  if (written.includes(false)) throw new Error('A step could not be renumbered');
}

/** Sessions that came from elsewhere may be numbered from 1 or in tens: a new step still comes last. */
export function nextStepNr(steps: readonly Step[]): number {
  return Math.max(steps.length, steps.at(-1)?.nr ?? 0);
}

/** Adds steps behind the last one until there are this many. `nameAt` names a step by its place, counted from 1. */
export async function fillSteps(sessionId: number, count: number, nameAt: (place: number) => string): Promise<void> {
  await changeList(sessionId, async (steps) => {
    const firstNr = nextStepNr(steps);
    for (let index = steps.length; index < count; index++) {
      await createStep(sessionId, firstNr + index - steps.length, nameAt(index + 1));
    }
  });
}

export async function appendStep(sessionId: number, nameAt: (place: number) => string): Promise<void> {
  await changeList(sessionId, async (steps) => {
    if (steps.length < RECORDING_VIEW_MAX_STEPS) await createStep(sessionId, nextStepNr(steps), nameAt(steps.length + 1));
  });
}

export function removeStep(sessionId: number, id: number): Promise<TakenSteps> {
  return changeList(sessionId, async (before) => {
    await deleteStep(id);
    // Nothing is left that a run could time.
    if (before.every((step) => step.id === id)) await db.runs.delete(sessionId);
    await renumber(before.filter((step) => step.id !== id));
    return { steps: before.filter((step) => step.id === id), before, replacements: [], run: await db.runs.get(sessionId) };
  });
}

/** Deletes the last step unless it holds laps. */
export function removeLastStep(sessionId: number): Promise<TakenSteps> {
  return changeList(sessionId, async (before) => {
    const last = before.at(-1);
    const steps = last && before.length > 1 && !hasMeasurement(last.measurements) ? [last] : [];
    for (const { id } of steps) await deleteStep(id);
    return { steps, before, replacements: [], run: await db.runs.get(sessionId) };
  });
}

/** Puts a step at another one's place. Steps that hold laps neither move nor give way. */
export async function dropStep(sessionId: number, draggedId: number, targetId: number): Promise<void> {
  await changeList(sessionId, async (steps) => {
    const from = steps.findIndex((step) => step.id === draggedId);
    const to = steps.findIndex((step) => step.id === targetId);
    const movable = [from, to].every((index) => steps[index] && !hasMeasurement(steps[index].measurements));
    if (movable && from !== to) await renumber(moveItem(steps, from, to));
  });
}

/** Puts new steps in place of all the old ones. A run that times those, in whichever window, is over. */
export function replaceSteps(sessionId: number, names: readonly string[]): Promise<TakenSteps> {
  return changeList(sessionId, async (steps) => {
    const run = await db.runs.get(sessionId);
    await db.runs.delete(sessionId);
    for (const step of steps) await deleteStep(step.id);
    for (const [nr, name] of names.entries()) await createStep(sessionId, nr, name);
    return { steps, before: steps, replacements: await readSteps(sessionId), run };
  });
}
