import { expect, test } from 'vitest';
import { compareTexts, remainingShare } from './comparison';
import { formatDay, formatDuration, formatMoney } from './format';

test.each([
  ['100.0', '80.0', 'lower', { trend: 'improved', width: 20 }],
  ['100.0', '120.0', 'lower', { trend: 'worsened', width: 0 }],
  ['50.0', '150.0', 'higher', { trend: 'improved', width: 100 }],
  ['0.0', '5.0', 'higher', { trend: 'improved', width: 0 }],
  ['7.0', '7.0', 'lower', { width: 0 }],
  ['∞', '7.0', 'lower', { width: 0 }],
  ['40.0', '20.0', undefined, { width: 50 }],
  ['0.0', '20.0', undefined, { width: 0 }],
] as const)('%s against %s, better %s', (ist, ziel, better, expected) => {
  expect(compareTexts(ist, ziel, better)).toEqual(expected);
});

test('progress bars are full where the target is no better', () => {
  expect(remainingShare(57, 40.5, 'lower')).toBeCloseTo(71.05, 2);
  expect(remainingShare(40, 57, 'lower')).toBe(100);
  expect(remainingShare(0, 80, 'higher')).toBe(0);
});

test('figures are written for a German controller', () => {
  expect([119, 120, 7199, 7200, 172_800].map(formatDuration)).toEqual(['119s', '2.0 Min', '120.0 Min', '2.0 Std', '2.0 Tage']);
  expect(formatMoney(65432.505)).toBe('65.432,51');
  expect(formatDay('2025-03-01')).toBe('1.3.2025');
});
