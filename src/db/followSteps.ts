import Dexie, { type ObservabilitySet, RangeSet, rangesOverlap } from 'dexie';
import { despiteLeaving } from '../lib/leaving';
import { byNr } from '../lib/list';
import { readSteps, shownStep, stepsOf } from './live';
import { db } from './schema';
import type { Step } from './types';

const STEPS = `idb://${db.name}/${db.steps.name}/`;

/**
 * Hands over a session's steps, now and after every write to them, whichever window makes it, until the returned
 * function is called. Only steps that a write touched are read again; the others stay the same objects, so that a lap
 * costs the same in a session with thousands of them.
 */
export function followSteps(sessionId: number, onSteps: (steps: Step[]) => void, onError: (error: unknown) => void): () => void {
  let known: Step[] | undefined;
  let touched = new RangeSet();
  let reading = false;
  let stopped = false;

  const read = async () => {
    if (reading) return;
    reading = true;
    try {
      do {
        const changed = touched;
        touched = new RangeSet();
        const steps = await despiteLeaving(() => readChanges(sessionId, known, changed));
        if (stopped) return;
        if (steps !== known) onSteps(steps);
        known = steps;
      } while (!isEmpty(touched));
    } catch (error) {
      if (!stopped) onError(error);
    } finally {
      reading = false;
    }
  };
  const onWrite = (parts: ObservabilitySet) => {
    // A page that the browser kept while the user was away is told that anything may have changed.
    const written = parts.all ?? parts[STEPS];
    if (!written || isEmpty(written)) return;
    touched.add(written);
    void read();
  };

  Dexie.on('storagemutated', onWrite);
  void read();
  return () => {
    stopped = true;
    Dexie.on.storagemutated.unsubscribe(onWrite);
  };
}

const isEmpty = (ranges: object) => !('from' in ranges);

/** The steps as they are now; the known list itself when the writes went to other sessions. */
function readChanges(sessionId: number, known: Step[] | undefined, changed: RangeSet): Promise<Step[]> {
  if (!known) return readSteps(sessionId);
  return db.transaction('r', db.steps, async () => {
    const unchanged = new Map(known.filter(({ id }) => !rangesOverlap(changed, new RangeSet(id))).map((step) => [step.id, step]));
    const ids = await stepsOf(sessionId).primaryKeys();
    if (ids.length === known.length && ids.every((id) => unchanged.has(id))) return known;
    const read = await db.steps.bulkGet(ids.filter((id) => !unchanged.has(id)));
    const others = ids.map((id) => unchanged.get(id));
    return [...others, ...read.map((step) => step && shownStep(step))].filter((step) => step !== undefined).sort(byNr);
  });
}
