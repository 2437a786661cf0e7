/*
 * Checks how two displayed figures turn into a trend and a bar width, how much of the actual value
 * a target leaves, and in which unit a duration is written.
 */
import { expect, test } from 'vitest';
import { compareTexts, remainingShare } from './comparison';
import { formatDuration } from './format';

test.each([
  ['100.0', '80.0', 'lower', { trend: 'improved', width: 20 }],
  ['100.0', '120.0', 'lower', { trend: 'worsened', width: 0 }],
  ['50.0', '150.0', 'higher', { trend: 'improved', width: 100 }],
  ['0.0', '5.0', 'higher', { trend: 'improved', width: 0 }],
  ['7.0', '7.0', 'lower', { width: 0 }],
  ['∞', '7.0', 'lower', { width: 0 }],
  ['40.0', '20.0', undefined, { width: 50 }],
  ['0.0', '20.0', undefined, { width: 0 }],
  ['1.000,0', '1.500,0', 'higher', { trend: 'improved', width: 50 }],
] as const)('%s against %s, better %s', (ist, ziel, better, expected) => {
  // The width is the gain relative to the actual value: from 1.000,0 to 1.500,0 is 500 of 1000,
  // hence 50. A worsening, an unreadable figure or an actual value of 0 gives 0.
  expect(compareTexts(ist, ziel, better)).toEqual(expected);
});

test('progress bars are full where the target is no better', () => {
  // 40.5 of 57 is about 71.05 per cent.
  expect(remainingShare(57, 40.5, 'lower')).toBeCloseTo(71.05, 2);
  expect(remainingShare(40, 57, 'lower')).toBe(100);
  expect(remainingShare(0, 80, 'higher')).toBe(0);
});

test('a duration is written in the largest unit that says enough', () => {
  const t = ((key: string) => key.split('.').at(-1)) as never;
  // The values sit at the limits: minutes begin at 120 seconds, hours at 7200. 7199 seconds are
  // 119.98 minutes and therefore read 120.0 min.
  const texts = [119, 120, 7199, 7200, 172_800].map((seconds) => formatDuration(seconds, t));
  expect(texts).toEqual(['119s', '2.0 min', '120.0 min', '2.0 h', '2.0 d']);
});
