import { isRecord, MAX_CYCLES, MAX_STEPS } from '../db/recordShape';
import type { SessionBundle } from './jsonFile';

/** What a session of a file holds more of than any page shows. It is stored all the same. */
export interface Excess {
  process: string;
  /** The text that names what there is too much of. */
  labelKey: string;
  count: number;
  max: number;
}

/** Hands over what pages will leave out, so that nobody takes the rest for all. */
export function tellExcess({ sessions, steps }: SessionBundle, tell: (excess: Excess) => void): void {
  const counts = new Map<unknown, { steps: number; cycles: number }>();
  for (const { sessionId, measurements, previousRecordings } of steps.filter(isRecord)) {
    const recordings = [measurements, ...(Array.isArray(previousRecordings) ? previousRecordings : [])];
    const known = counts.get(sessionId) ?? { steps: 0, cycles: 0 };
    const cycles = recordings.reduce<number>(
      (most, slots) => Math.max(most, Array.isArray(slots) ? slots.length : 0),
      known.cycles,
    );
    counts.set(sessionId, { steps: known.steps + 1, cycles });
  }
  for (const { id, prozess } of sessions.filter(isRecord)) {
    const { steps: stepCount, cycles } = counts.get(id) ?? { steps: 0, cycles: 0 };
    const process = String(prozess ?? '');
    if (stepCount > MAX_STEPS) tell({ process, labelKey: 'recording:times.stepsLabel', count: stepCount, max: MAX_STEPS });
    if (cycles > MAX_CYCLES) tell({ process, labelKey: 'recording:times.cyclesLabel', count: cycles, max: MAX_CYCLES });
  }
}
