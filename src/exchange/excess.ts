import { isRecord, MAX_SHOWN_CYCLES, MAX_SHOWN_STEPS } from '../db/recordShape';
import type { SessionBundle } from './jsonFile';

/** What a session of a file holds more of, or less, than any page shows, or than is stored at all. */
export interface Excess {
  process: string;
  /** The text that names it. */
  labelKey: string;
  count: number;
  /** The bound that it is beyond. */
  limit: number;
}

/** A session of fifty times what a page shows comes from no work, and would hold up every page that reads it. */
const STORED_PAGES = 50;

/**
 * The file without sessions of absurd size; one that holds nothing else is refused. Hands over why, and of which other
 * sessions no page will show everything, so that nobody takes the rest for all.
 */
export function withoutAbsurdSessions<T extends SessionBundle>(
  bundle: T,
  tell: (excess: Excess) => void,
  counts = countsBySession(bundle.steps),
): T {
  const refused = new Map<unknown, Excess[]>();
  for (const { id, prozess } of bundle.sessions.filter(isRecord)) {
    const { steps = 0, cycles = 0 } = counts.get(id) ?? {};
    const process = String(prozess ?? '');
    const excessOver = (pages: number): Excess[] =>
      [
        { process, labelKey: 'recording:times.stepsLabel', count: steps, limit: MAX_SHOWN_STEPS * pages },
        { process, labelKey: 'recording:times.cyclesLabel', count: cycles, limit: MAX_SHOWN_CYCLES * pages },
      ].filter(({ count, limit }) => count > limit);
    const absurd = excessOver(STORED_PAGES);
    if (absurd.length > 0) refused.set(id, absurd);
    for (const one of refused.get(id) ?? excessOver(1)) tell(one);
  }
  if (refused.size === 0) return bundle;
  const sessions = bundle.sessions.filter((session) => !isRecord(session) || !refused.has(session.id));
  if (sessions.length === 0) throw new AbsurdSizeError([...refused.values()].flat());
  return { ...bundle, sessions, steps: bundle.steps.filter((step) => !isRecord(step) || !refused.has(step.sessionId)) };
}

export class AbsurdSizeError extends Error {
  constructor(readonly excess: readonly Excess[]) {
    super('Nothing in the file is small enough to be stored');
  }
}

/** How much each session has, added to what was counted before. */
export function countsBySession(steps: readonly unknown[], counts = new Map<unknown, { steps: number; cycles: number }>()) {
  for (const { sessionId, measurements, previousRecordings } of steps.filter(isRecord)) {
    const recordings = [measurements, ...(Array.isArray(previousRecordings) ? previousRecordings : [])];
    const known = counts.get(sessionId) ?? { steps: 0, cycles: 0 };
    const cycles = recordings.reduce<number>(
      (most, slots) => Math.max(most, Array.isArray(slots) ? slots.length : 0),
      known.cycles,
    );
    counts.set(sessionId, { steps: known.steps + 1, cycles });
  }
  return counts;
}
