import i18next from 'i18next';
import { roundTo } from '../lib/format';
import { clockSeconds, readNumber } from '../lib/numbers';
import { perLanguage } from './format';

const SHORT_UNIT_SECONDS = { second: 1, minute: 60, hour: 3600, day: 86_400, week: 604_800 } as const;
/** In short these look like others: "m" is a minute. */
const LONG_UNIT_SECONDS = { month: 2_629_800, year: 31_557_600 } as const;
/** The seconds of the units that pages show. */
export const TIME_UNIT_SECONDS = { sec: 1, min: 60, h: 3600, d: 86_400 } as const;

/** Some languages have a form for each of these: "1 час", "2 часа", "5 часов", "1,5 часа". */
const COUNTS = [1, 2, 3, 5, 10, 11, 1.5];

/** "Std.", "घं॰" */
const plain = (word: string) => word.trim().toLowerCase().replace(/[.॰]$/, '');

/** What a language calls the units of time, written out and in short, each with its seconds. */
function unitWords(tags: readonly string[]): [string, number][] {
  const wordsAs = (unitDisplay: 'long' | 'short' | 'narrow', units: Readonly<Record<string, number>>) =>
    Object.entries(units).flatMap(([unit, seconds]) => {
      const format = new Intl.NumberFormat([...tags], { style: 'unit', unit, unitDisplay });
      const words = COUNTS.flatMap((count) => format.formatToParts(count).filter(({ type }) => type === 'unit'));
      return words.map(({ value }): [string, number] => [plain(value), seconds]);
    });
  return [
    ...wordsAs('long', LONG_UNIT_SECONDS),
    ...(['long', 'short', 'narrow'] as const).flatMap((unitDisplay) => wordsAs(unitDisplay, SHORT_UNIT_SECONDS)),
  ];
}

/** The international signs are English ones. The reader's own words come before them. */
const wordsOf = perLanguage((tags) => ({
  own: new Map(unitWords(tags)),
  english: new Map([...unitWords(['en']), ['secs', 1], ['mins', 60], ['hrs', 3600]] as const),
}));

/** "Min", "h" and "Std.", also the beginning of a word that none but one unit has: "seg" in Spanish. */
function secondsOf(unit: string): number | undefined {
  const word = plain(unit);
  const shown = Object.entries(TIME_UNIT_SECONDS).find(([key]) => plain(i18next.t(`calculator:calc.timeUnits.${key}`)) === word);
  const { own, english } = wordsOf();
  const known = shown?.[1] ?? own.get(word) ?? english.get(word);
  if (known !== undefined || word.length < 3) return known;
  const begun = new Set([...own].filter(([name]) => name.startsWith(word)).map(([, seconds]) => seconds));
  return begun.size === 1 ? [...begun][0] : undefined;
}

/** A figure and its unit, if there is one. */
const PART = /^([-−]?[\d.,\s'’]*\d[.,]?)\s*(\p{L}[\p{L}\p{M}\s]*[.॰]?)?$/u;

/**
 * A time as somebody types it into a field that counts in units of so many seconds: "90", "1,5 min", "1 h 30 min",
 * "0:01:30". Undefined where another word stands beside a figure: nobody knows what it makes of it.
 */
export function readDuration(text: string, unitSeconds: number): number | undefined {
  const clock = clockSeconds(text);
  if (clock !== undefined) return clock / unitSeconds;
  const parts = text
    .trim()
    .replace(/([\p{L}\p{M}][.॰]?)\s*(?=\d)/gu, '$1|')
    .split('|');
  const seconds = parts.map((part) => {
    const [, figure = '', unit] = PART.exec(part) ?? [];
    const factor = unit ? secondsOf(unit) : parts.length === 1 ? unitSeconds : undefined;
    return (readNumber(figure) ?? Number.NaN) * (factor ?? Number.NaN);
  });
  const total = seconds.reduce((sum, part) => sum + part, 0) / unitSeconds;
  return Number.isNaN(total) ? undefined : roundTo(total, 9);
}

/** The figure in a field of this unit: where that is one of time, others are converted to it; else only the number counts. */
export function readFigure(text: string, unit = ''): number | undefined {
  const unitSeconds = secondsOf(unit);
  return unitSeconds ? readDuration(text, unitSeconds) : readNumber(text);
}
