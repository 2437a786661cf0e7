/*
 * Checks that a cycle with fewer timed laps can't win: of the totals 300, 700 and 750, 700 is
 * best.
 */
import { expect, test } from 'vitest';
import { bestTotal } from './bestTotal';

test('the best cycle is none from before a step was added', () => {
  const cycles = [
    [300, 0],
    [300, 400],
    [250, 500],
  ].map((laps) => ({
    steps: laps.map((deltaMs) => ({ deltaMs })),
    totalMs: laps.reduce((total, lap) => total + lap),
  }));
  expect(bestTotal(cycles)).toBe(700);
});
