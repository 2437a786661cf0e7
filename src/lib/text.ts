import { entriesOf } from './records';

/**
 * Without every run from "<" to the next ">". Behind the last ">" there is none: searched all the same, a million "<" take
 * minutes.
 */
function withoutTags(text: string): string {
  const end = text.lastIndexOf('>') + 1;
  return text.slice(0, end).replace(/<[^>]*>/g, '') + text.slice(end);
}

/** Removes markup and cuts the rest; white space at the ends stays, for fields being typed into. */
export function stripTags(text: string, max = 200): string {
  return withoutTags(text).slice(0, max);
}

/** Removes markup, trims, then cuts: the form in which typed texts are stored. */
export function sanitizeText(text: string, max = 200): string {
  return withoutTags(text).trim().slice(0, max);
}

/** Of these fields those that are given, in the form in which they are stored, each cut to its length. */
export function sanitizeFields<F extends string, R extends Partial<Record<F, string>>>(
  record: R,
  lengths: Readonly<Record<F, number>>,
): Pick<R, F & keyof R> {
  const given = entriesOf(lengths).filter(([field]) => record[field] !== undefined);
  return Object.fromEntries(given.map(([field, max]) => [field, sanitizeText(record[field] ?? '', max)])) as typeof record;
}

/** The longest beginning of the text that needs no more bytes than this, without half a character at its end. */
export function cutToBytes(text: string, bytes: number): string {
  return text.slice(0, new TextEncoder().encodeInto(text, new Uint8Array(Math.max(0, bytes))).read);
}

/** "avgSec" with the prefix "y" is "yAvgSec". */
export function prefixed(prefix: string, key: string): string {
  return `${prefix}${key.charAt(0).toUpperCase()}${key.slice(1)}`;
}
