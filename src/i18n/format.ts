import i18next from 'i18next';
import { roundTo, twoDigits } from '../lib/format';
import { numberText } from '../lib/numbers';

/**
 * What to ask the browser for where a language's code alone gets the habits of another region, or of the device where
 * browsers don't know the language.
 */
const TAGS: Readonly<Record<string, readonly string[]>> = {
  pt: ['pt-PT'],
  ga: ['ga', 'en-IE'],
  mt: ['mt', 'en-MT', 'en-GB'],
  // Date fields and files count the years like this too.
  th: ['th-u-ca-gregory'],
};

const language = () => i18next.language ?? 'en';
const tagsOf = (code: string) => TAGS[code] ?? [code, 'en'];

/** Keeps what `make` gives for each language and key: a formatter takes longer to make than a page of figures to write. */
export function perLanguage<T>(make: (tags: string[], key: string) => T): (key?: string) => T {
  const made = new Map<string, T>();
  return (key = '') => {
    const place = `${language()} ${key}`;
    const known = made.get(place) ?? make([...tagsOf(language())], key);
    made.set(place, known);
    return known;
  };
}

const exactly = (decimals: string) => ({ minimumFractionDigits: Number(decimals), maximumFractionDigits: Number(decimals) });
const numbers = perLanguage((tags, decimals) => new Intl.NumberFormat(tags, exactly(decimals)));
const roundedNumbers = perLanguage((tags, most) => new Intl.NumberFormat(tags, { maximumFractionDigits: Number(most) }));
const percentages = perLanguage((tags, decimals) => new Intl.NumberFormat(tags, { style: 'percent', ...exactly(decimals) }));
const amounts = perLanguage(
  (tags, decimals) =>
    new Intl.NumberFormat(tags, { style: 'currency', currency: 'EUR', currencyDisplay: 'narrowSymbol', ...exactly(decimals) }),
);
/** "," for readers of German, "." for those of English. */
export const decimalSign = perLanguage(
  (tags) => new Intl.NumberFormat(tags).formatToParts(0.5).find(({ type }) => type === 'decimal')?.value ?? '.',
);

/** Rounded as `roundTo` does; adding 0 turns a negative zero into a plain one. */
const rounded = (value: number, decimals: number) => roundTo(value, decimals) + 0;

/** A number as the reader's language writes it, with exactly this many decimals: 1234.5 → "1.234,50", "1,234.50". */
export function formatNumber(value: number, decimals: number): string {
  return numbers(String(decimals)).format(rounded(value, decimals));
}

/** The same, without decimals that say nothing: 2 → "2", 2.5 → "2,5". */
export function formatRounded(value: number, mostDecimals: number): string {
  return roundedNumbers(String(mostDecimals)).format(rounded(value, mostDecimals));
}

/** 52.5 → "52,5 %", "52.5%" */
export function formatPercent(value: number, decimals = 0): string {
  return percentages(String(decimals)).format(rounded(value, decimals) / 100);
}

/** "Total: 109s"; in French a blank stands before the colon, too. */
export function labelled(label: string, text = ''): string {
  return `${label}${language() === 'fr' ? '\u00a0' : ''}: ${text}`;
}

const MOST_VALUES = 20;

/** What a line of values shows, in words: for those who can't see it. */
export function describeValues<T>(label: string, values: readonly T[], textOf: (value: T) => string): string {
  const texts = values.slice(0, MOST_VALUES).map(textOf);
  return labelled(label, `${texts.join(', ')}${values.length > MOST_VALUES ? ' …' : ''}`);
}

const FULL_STOPS: Readonly<Record<string, string>> = { hi: '।', ja: '。', th: '', zh: '。', 'zh-TW': '。' };

/** What ends a sentence. */
export const fullStop = () => FULL_STOPS[language()] ?? '.';

/** 1234.5 → "1.234,50 €", "€1,234.50" */
export function formatEuro(amount: number, decimals = 2): string {
  return amounts(String(decimals)).format(rounded(amount, decimals));
}

/** A figure that is a text already, with the sign where the language has it: "1,5k" → "1,5k €", "€1.5k" */
export function withEuroSign(figure: string): string {
  const parts = amounts('0').formatToParts(0);
  return parts.map(({ type, value }) => (type === 'integer' ? figure : value)).join('');
}

/** 1500 → "1,50s", "1.50s" */
export function formatSeconds(ms: number): string {
  return `${formatNumber(ms / 1000, 2)}s`;
}

/** 65432 → "01:05,43", "01:05.43"; hundredths are cut, not rounded. */
export function formatStopwatch(ms: number): string {
  const seconds = Math.floor(ms / 1000);
  const hundredths = Math.floor((ms % 1000) / 10);
  return `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}${decimalSign()}${twoDigits(hundredths)}`;
}

/** A number as a field shows it, so that `readNumber` finds the same one in it. */
export function fieldText(value: number): string {
  return numberText(value).replace('.', decimalSign());
}

/** To one reader of English 3/1 is the first of March, to another one the third of January: there the month is a word. */
const day = (tags: readonly string[]) =>
  ({ day: 'numeric', month: tags[0] === 'en' ? 'short' : 'numeric', year: 'numeric' }) as const;
const TIME = { hour: 'numeric', minute: '2-digit' } as const;

const calendarDays = perLanguage((tags) => new Intl.DateTimeFormat(tags, { ...day(tags), timeZone: 'UTC' }));
const dates = perLanguage((tags) => new Intl.DateTimeFormat(tags, day(tags)));
const times = perLanguage((tags) => new Intl.DateTimeFormat(tags, TIME));
const moments = perLanguage((tags) => new Intl.DateTimeFormat(tags, { ...day(tags), ...TIME, second: '2-digit' }));

/** "2025-03-01" → "1.3.2025", "Mar 1, 2025". The text is a calendar day, so no time zone has a say in it; others stay. */
export function formatDay(text: string): string {
  const date = /^\d{4}-\d{2}-\d{2}$/.test(text) ? new Date(text) : undefined;
  return date && !Number.isNaN(date.getTime()) ? calendarDays().format(date) : text;
}

/** The day of a moment where the device stands, written like `formatDay` does. */
export function formatDate(time: number): string {
  return dates().format(time);
}

export function formatDateTime(time: number): string {
  return moments().format(time);
}

/** 14:05, 2:05 PM */
export function formatTime(time: number): string {
  return times().format(time);
}
