import { readClock } from './clock';

/** Longer than any page is busy: an event that seems older was stamped by another clock. */
const MAX_DELAY_MS = 3000;

/**
 * When the finger did it, as a reading of the monotonic clock. A busy page hears of it later, and of two taps at once:
 * by the time of hearing the second one would pass for a bounce.
 */
export function momentOf({ timeStamp }: { timeStamp: number }): number {
  const now = performance.now();
  return readClock(timeStamp <= now && now - timeStamp < MAX_DELAY_MS ? timeStamp : now);
}
