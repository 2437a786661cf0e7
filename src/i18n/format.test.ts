import i18next from 'i18next';
import { beforeEach, expect, test } from 'vitest';
import { readNumber } from '../lib/numbers';
import {
  fieldText,
  formatDay,
  formatEuro,
  formatNumber,
  formatPercent,
  formatSeconds,
  formatStopwatch,
  withEuroSign,
} from './format';
import { SUPPORTED_LANGUAGES } from './languages';

beforeEach(() => i18next.init({ lng: 'en', resources: {} }));

/** Blanks that keep a number on one line look like others. */
const plain = (text: string) => text.replace(/\s/g, ' ');

test.each([
  ['de', '1.234,50', '52,5 %', '70.000 €', '01:05,43', '1.3.2026'],
  ['en', '1,234.50', '52.5%', '€70,000', '01:05.43', 'Mar 1, 2026'],
  ['fr', '1 234,50', '52,5 %', '70 000 €', '01:05,43', '01/03/2026'],
  ['zh', '1,234.50', '52.5%', '€70,000', '01:05.43', '2026/3/1'],
  ['th', '1,234.50', '52.5%', '€70,000', '01:05.43', '1/3/2026'],
  ['mt', '1,234.50', '52.5%', '€70,000', '01:05.43', expect.stringMatching(/2026/)],
])('figures and days in %s', async (code, number, percentage, amount, clock, day) => {
  await i18next.changeLanguage(code);
  const texts = [formatNumber(1234.5, 2), formatPercent(52.5, 1), formatEuro(70000, 0), formatStopwatch(65432)];
  expect([...texts, formatDay('2026-03-01')].map(plain)).toEqual([number, percentage, amount, clock, day]);
});

test('the euro sign has one place in each language, whatever stands for the figure', async () => {
  for (const { code } of SUPPORTED_LANGUAGES) {
    await i18next.changeLanguage(code);
    expect(withEuroSign('7'), code).toBe(formatEuro(7, 0));
  }
});

test('every language reads its own fields and figures as the same numbers', async () => {
  const values = [0, 52, -3.5, 1.125, -12.125, 0.125, 1440, 1234.567, 0.1 + 0.2, 1e-7];
  for (const { code } of SUPPORTED_LANGUAGES) {
    await i18next.changeLanguage(code);
    expect(values.map((value) => readNumber(fieldText(value)), code)).toEqual(values);
    expect([1234.5, -70000, 0.5].map((value) => readNumber(formatNumber(value, 1)), code)).toEqual([1234.5, -70000, 0.5]);
  }
});

test.each([
  [1005, '1.01s'],
  [15, '0.02s'],
  [45000, '45.00s'],
  [0.0000001, '0.00s'],
  [1004.9999, '1.00s'],
])('%d ms in seconds are %s', (ms, expected) => {
  expect(formatSeconds(ms)).toBe(expected);
});

test('what is no calendar day stays as it was entered', () => {
  expect(['', 'KW 12', '2026-13-45'].map(formatDay)).toEqual(['', 'KW 12', '2026-13-45']);
});
