/** Removes every run from "<" to the next ">" and cuts the rest; white space at the ends stays, for fields being typed into. */
export function stripTags(text: string, max = 200): string {
  return text.replace(/<[^>]*>/g, '').slice(0, max);
}

/** Removes markup, trims, then cuts: the form in which typed texts are stored. */
export function sanitizeText(text: string, max = 200): string {
  return text
    .replace(/<[^>]*>/g, '')
    .trim()
    .slice(0, max);
}

/** The value within the range; what is not a finite number gives the lower bound. */
export function clampNumber(value: number, min: number, max: number): number {
  return Number.isFinite(value) ? Math.min(max, Math.max(min, value)) : min;
}

/** The text, or its first characters and "…" where it is longer than that. */
export function shorten(text: string, length: number): string {
  return text.length > length ? `${text.slice(0, length)}…` : text;
}

/** All its words, of which the longest ones lose their ends. */
function shortenWords(text: string, length: number): string {
  const words = text.split(/\s+/);
  while (words.join(' ').length > length + 1) {
    const longest = words.reduce((most, word) => (word.length > most.length ? word : most));
    if (longest.length === 1) return words.join(' ').slice(0, length + 1);
    words[words.indexOf(longest)] = longest.slice(0, -1);
  }
  return words.join(' ');
}

/** Its beginning and its last characters. */
function shortenMiddle(text: string, length: number): string {
  return `${text.slice(0, length - 4)}…${text.slice(-4)}`;
}

/**
 * Names of at most this many characters and "…". Different ones stay different: those that begin alike keep all their
 * words, or their ends.
 */
export function shortenApart(names: readonly string[], length: number): string[] {
  let shown = names.map((name) => shorten(name, length));
  for (const shortenOtherwise of [shortenWords, shortenMiddle]) {
    const before = shown;
    const isAmbiguous = (text: string) => new Set(names.filter((_, i) => before[i] === text)).size > 1;
    shown = names.map((name, i) => (isAmbiguous(before[i] ?? '') ? shortenOtherwise(name, length) : (before[i] ?? '')));
  }
  return names.map((name, i) => (name.length > length + 1 ? (shown[i] ?? '') : name));
}

/** The width of a text, good enough to keep texts apart. East Asian signs are twice as wide as Latin letters. */
export function textWidth(text: string, size: number): number {
  return [...text].reduce((width, sign) => width + (sign > '\u2e7f' ? 1 : 0.6), 0) * size;
}

/** The longest beginning of the text that needs no more bytes than this, without half a character at its end. */
export function cutToBytes(text: string, bytes: number): string {
  return text.slice(0, new TextEncoder().encodeInto(text, new Uint8Array(Math.max(0, bytes))).read);
}

/** "avgSec" with the prefix "y" is "yAvgSec". */
export function prefixed(prefix: string, key: string): string {
  return `${prefix}${key.charAt(0).toUpperCase()}${key.slice(1)}`;
}
