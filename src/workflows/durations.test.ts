/*
 * Puts each row of seconds through all three formatters at once, so a row also shows where their
 * results part.
 */
import { expect, test } from 'vitest';
import { formatDurationHm, formatDurationLong, formatDurationShort } from './durations';

// 3569 s is 59.48 minutes and stays "59min"; 3599 s rounds to 60 and becomes "1h", while the long
// form still counts seconds.
test.each([
  [0, '0s', '0s', '0s'],
  [59.4, '59s', '59s', '59s'],
  [59.5, '1min', '1min', '1min'],
  [90, '2min', '2min', '1min 30s'],
  [119.6, '2min', '2min', '2min'],
  [3569, '59min', '59min', '59min 29s'],
  [3599, '1h', '1h 0min', '59min 59s'],
  [3599.6, '1h', '1h 0min', '1h'],
  [3629, '1h', '1h 0min', '1h'],
  [3630, '1h 1min', '1h 1min', '1h 1min'],
  [7175, '2h', '2h 0min', '2h'],
  [10_990, '3h 3min', '3h 3min', '3h 3min'],
])('%d seconds never leave a 60 beside a larger unit', (seconds, short, hm, long) => {
  expect([formatDurationShort(seconds), formatDurationHm(seconds), formatDurationLong(seconds)]).toEqual([short, hm, long]);
});
