import { useLiveQuery, useSuspendingLiveQuery } from 'dexie-react-hooks';
import { useState } from 'react';
import { byNr } from '../lib/list';
import { MAX_SHOWN_CYCLES, MAX_SHOWN_STEPS } from './recordShape';
import { db } from './schema';
import { type MeasurementSlots, MUDA_TYPES, type MudaTag, type Reflection, type Session, type Step } from './types';

/**
 * Runs the query again when a dependency or the records it read change. Until the answer for the present
 * dependencies is there the result is `initial`, never the answer for earlier ones. A failing query fails the screen.
 */
export function useDbQuery<T>(query: () => Promise<T>, deps: readonly unknown[], initial: T): T;
export function useDbQuery<T>(query: () => Promise<T>, deps?: readonly unknown[]): T | undefined;
export function useDbQuery<T>(query: () => Promise<T>, deps: readonly unknown[] = [], initial?: T): T | undefined {
  const answer = useLiveQuery(async () => ({ deps, result: await query() }), [...deps]);
  const current = answer?.deps.length === deps.length && deps.every((dep, i) => Object.is(dep, answer.deps[i]));
  return current ? answer.result : initial;
}

/**
 * The same for a page that is nothing without its records. It is drawn once they are there, also out of sight; until then
 * the page before it stays.
 */
export function usePageQuery<T>(query: () => Promise<T>): T {
  return useSuspendingLiveQuery(query, [query]);
}

/** What lists hold until they have been read: the very same list, so that a screen can tell it from an empty one. */
export const NOT_READ: never[] = [];

/** All sessions, newest first. */
export async function readSessions(): Promise<Session[]> {
  // Read in the index's own order they come all at once, backwards one by one.
  return (await db.sessions.orderBy('createdAt').toArray()).toReversed();
}

export function useSessions(): Session[] {
  return useDbQuery(readSessions, [], NOT_READ);
}

/** Null where there is none, undefined until that is known. */
export function useSession(id: number | undefined): Session | null | undefined {
  return useDbQuery(async () => (await db.sessions.get(id ?? 0)) ?? null, [id]);
}

type Numbered = Pick<Session, 'id' | 'createdAt'>;

/**
 * Tells a record from another one that a restored backup has put under its number. What is open or half-typed belongs to the one
 * from before.
 */
export const identityOf = ({ id, createdAt }: Numbered) => `${id} ${createdAt}`;

/** Whether that has happened to this record since it was first read. */
export function useIsReplaced(record: Numbered | null | undefined): boolean {
  const [first, setFirst] = useState(record);
  if (record?.id !== first?.id) setFirst(record);
  return record?.id === first?.id && record?.createdAt !== first?.createdAt;
}

/** The steps of a session in the order in which they are shown. */
export async function readSteps(sessionId: number): Promise<Step[]> {
  return (await stepsOf(sessionId).toArray()).map(shownStep).sort(byNr);
}

/** So many that a page can still show them: a file of an earlier version may have brought more. */
export function stepsOf(sessionId: number) {
  return db.steps.where('sessionId').equals(sessionId).limit(MAX_SHOWN_STEPS);
}

/** The same for its cycles; a step that has no more is given back itself. */
export function shownStep(step: Step): Step {
  const { measurements, previousRecordings } = step;
  if (measurements.length <= MAX_SHOWN_CYCLES && !previousRecordings?.some(({ length }) => length > MAX_SHOWN_CYCLES))
    return step;
  const shown = (slots: MeasurementSlots) => slots.slice(0, MAX_SHOWN_CYCLES);
  return {
    ...step,
    measurements: shown(measurements),
    ...(previousRecordings && { previousRecordings: previousRecordings.map(shown) }),
  };
}

export function useSteps(sessionId: number | undefined): Step[] {
  return useDbQuery(async () => (sessionId ? readSteps(sessionId) : NOT_READ), [sessionId], NOT_READ);
}

/** All coachings, newest first. */
export async function readReflections(): Promise<Reflection[]> {
  return (await db.reflections.orderBy('date').toArray()).toReversed();
}

export function useReflections(): Reflection[] {
  return useDbQuery(readReflections, [], NOT_READ);
}

/** The coachings of a session, newest first. */
export async function readSessionReflections(sessionId: number): Promise<Reflection[]> {
  const reflections = await db.reflections.where('sessionId').equals(sessionId).toArray();
  return reflections.sort((a, b) => b.createdAt - a.createdAt || b.id - a.id);
}

export function useSessionReflections(sessionId: number | undefined): Reflection[] {
  return useDbQuery(async () => (sessionId ? readSessionReflections(sessionId) : NOT_READ), [sessionId], NOT_READ);
}

async function readMudaTags(sessionId: number): Promise<MudaTag[]> {
  const tags = await db.mudaTags.where('sessionId').equals(sessionId).sortBy('id');
  return tags.filter(({ type }) => MUDA_TYPES.includes(type));
}

export function useMudaTags(sessionId: number | undefined): MudaTag[] {
  return useDbQuery(async () => (sessionId ? readMudaTags(sessionId) : NOT_READ), [sessionId], NOT_READ);
}
