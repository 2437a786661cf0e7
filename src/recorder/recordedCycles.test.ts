/*
 * Checks that removing the step at index 1 takes its 2000 ms off the total of 7000.
 */
import { expect, test } from 'vitest';
import { cyclesWithoutStep } from './recordedCycles';

test('recorded cycles lose the laps of a removed step, and its time', () => {
  const cycle = { steps: [1000, 2000, 4000].map((deltaMs) => ({ deltaMs })), totalMs: 7000 };
  expect(cyclesWithoutStep([cycle], 1)).toEqual([{ steps: [{ deltaMs: 1000 }, { deltaMs: 4000 }], totalMs: 5000 }]);
});
