import i18next from 'i18next';
import { beforeAll, expect, test } from 'vitest';
import { readDuration, readFigure } from './durations';
import { SUPPORTED_LANGUAGES } from './languages';

const catalogs = import.meta.glob<{ calc: { timeUnits: Record<string, string> } }>('../locales/*/calculator.json', {
  eager: true,
  import: 'default',
});

beforeAll(async () => {
  await i18next.init({ lng: 'en', resources: {} });
  for (const { code } of SUPPORTED_LANGUAGES)
    i18next.addResourceBundle(code, 'calculator', catalogs[`../locales/${code}/calculator.json`]);
});

test.each([
  ['en', '90', 1, 90],
  ['en', '3 days', 1, 259_200],
  ['en', '4h', 1, 14_400],
  ['en', '4.5 h', 60, 270],
  ['en', '30 secs', 60, 0.5],
  ['en', '480min', 60, 480],
  ['en', '1 h 30 min', 60, 90],
  ['en', '0:01:30', 1, 90],
  ['en', '1:30', 1, undefined],
  ['en', '1h30', 1, undefined],
  ['en', '5 km', 1, undefined],
  ['en', '250 ms', 1, undefined],
  ['en', 'ca. 5 s', 1, undefined],
  ['en', '3 shifts', 1, undefined],
  ['en', '', 1, undefined],
  ['de', '1.234,5 Sek.', 1, 1234.5],
  ['de', '2 Wochen', 86_400, 14],
  ['de', '1,1 Std', 1, 3960],
  ['de', '1 440 min', 60, 1440],
  ['de', '5 m', 1, 300],
  ['de', '2 Jahre', 2_629_800, 24],
  ['es', '12 seg', 1, 12],
  ['es', '3 mil', 1, undefined],
  ['ru', '5 часов', 3600, 5],
  ['ja', '1時間30分', 60, 90],
])('in %s "%s" in units of %d s is %s', async (code, text, unitSeconds, value) => {
  await i18next.changeLanguage(code);
  expect(readDuration(text, unitSeconds)).toBe(value);
});

test('every language reads the units that its pages show', async () => {
  for (const { code } of SUPPORTED_LANGUAGES) {
    await i18next.changeLanguage(code);
    const { sec, min, h, d } = catalogs[`../locales/${code}/calculator.json`]?.calc.timeUnits ?? {};
    expect(
      [sec, min, h, d].map((unit) => readDuration(`2 ${unit}`, 1)),
      code,
    ).toEqual([2, 120, 7200, 172_800]);
    expect(
      ['sec', 'min', 'h', 'd'].map((unit) => readFigure(`2 ${d}`, unit)),
      code,
    ).toEqual([172_800, 2880, 48, 2]);
  }
});
