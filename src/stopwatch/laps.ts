import type { Measurement } from '../db/types';

/** Each lap from the end of the one before it, given the elapsed time at each. */
export function lapMeasurements(elapsedAtLaps: readonly number[]): Measurement[] {
  return elapsedAtLaps.map((endMs, index) => {
    const startMs = elapsedAtLaps[index - 1] ?? 0;
    return { startMs, endMs, deltaMs: endMs - startMs };
  });
}
