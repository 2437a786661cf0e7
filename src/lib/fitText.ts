type Fits = (text: string) => boolean;

/** The longest of these cuts that fits, or the shortest; each is one letter longer than the one before. */
function longestCut(cut: (length: number) => string, upTo: number, fits: Fits): string {
  let [length, tooLong] = [0, upTo];
  while (tooLong - length > 1) {
    const middle = (length + tooLong) >> 1;
    if (fits(cut(middle))) length = middle;
    else tooLong = middle;
  }
  return cut(length);
}

/** Its beginning, and `end`. */
function shortenEnd(text: string, fits: Fits, end = ''): string {
  const letters = lettersOf(text);
  return longestCut((length) => `${letters.slice(0, length).join('').trimEnd()}…${end}`, letters.length, fits);
}

/** All its words, of which the longest ones lose their ends, but keep so many letters. A single one would make no room. */
const shortenWords = (least: number) => (text: string, fits: Fits) => {
  const words = text.split(/\s+/).map(lettersOf);
  const cut = (length: number) =>
    words
      .map((word) => (word.length > least + length + 1 ? `${word.slice(0, least + length).join('')}…` : word.join('')))
      .join(' ');
  const shown = longestCut(cut, Math.max(...words.map((word) => word.length)), fits);
  return fits(shown) ? shown : shortenEnd(text, fits);
};

/** Its beginning and its last characters. */
function shortenMiddle(text: string, fits: Fits): string {
  const letters = lettersOf(text);
  return shortenEnd(letters.slice(0, -4).join(''), fits, letters.slice(-4).join(''));
}

/**
 * Names that fit as they are; of the others, what fits. "…" stands wherever something was cut. Different names stay
 * different: those that begin alike keep all their words, or their ends.
 */
export function shortenApart(names: readonly string[], fits: (text: string, index: number) => boolean): string[] {
  let shown = [...names];
  for (const cut of [shortenEnd, shortenWords(4), shortenMiddle, shortenWords(2)]) {
    shown = names.map((name, i) => {
      const nameFits = (text: string) => fits(text, i);
      const text = shown[i] ?? '';
      if (nameFits(name)) return name;
      return text === name || names.some((other) => other !== name && mayStandFor(text, other)) ? cut(name, nameFits) : text;
    });
  }
  return shown;
}

/** Whether a reader may take a text, in which "…" stands for what was cut, for this name. */
function mayStandFor(text: string, name: string): boolean {
  const [start = '', ...parts] = text.split('…');
  const end = parts.pop() ?? '';
  let from = start.length;
  for (const part of parts) {
    const found = name.indexOf(part, from + 1);
    if (found < 0) return false;
    from = found + part.length;
  }
  return name.startsWith(start) && name.endsWith(end) && from < name.length - end.length;
}

/**
 * The text on lines that are no wider than the room. A word that would need more than one of them is divided between
 * syllables, or where a language without spaces ends its words.
 */
export function textLines(text: string, size: number, room: number): string[] {
  const shown = (line: string) =>
    line
      .trimEnd()
      .replace(/-?\u00ad$/, '-')
      .replaceAll('\u00ad', '');
  const fits = (line: string) => textWidth(shown(line), size) <= room;
  const parts = (text.match(/\S+\s*/g) ?? []).flatMap((word) => (fits(word) ? [word] : partsOf(word)));
  const lines: string[] = [];
  for (const part of parts) {
    const longer = `${lines.at(-1) ?? ''}${part}`;
    if (lines.length > 0 && fits(longer)) lines[lines.length - 1] = longer;
    else lines.push(part);
  }
  return lines.map(shown);
}

const VOWEL = 'aeiouyà-æè-ïò-öø-ýāăąēėęěīįōőœūůűųаеёиоуыэюяєіїά-ίαεηιουωό-ώ';
/** Of the consonants between two vowels the last one begins a syllable. A hyphen ends one. */
const SYLLABLE = new RegExp(
  `[^${VOWEL}]*[${VOWEL}]+(?:[^${VOWEL}]+$|(?:(?:c[hk]|(?!sch|ck)[^${VOWEL}])(?=c[hk]|[^${VOWEL}h]))*-*)`,
  'gi',
);
const WITHOUT_SPACES = /[\u0e00-\u0eff\u2e80-\uffdc]/;

function partsOf(word: string): string[] {
  if (WITHOUT_SPACES.test(word)) return split(word, 'word') ?? lettersOf(word);
  return word.match(SYLLABLE)?.map((syllable, i, all) => (i < all.length - 1 ? `${syllable}\u00ad` : syllable)) ?? [word];
}

/** The letters of a text, each with its marks. */
function lettersOf(text: string): string[] {
  return split(text, 'grapheme') ?? [...text];
}

const segmenters: { [granularity in 'grapheme' | 'word']?: Intl.Segmenter } = {};

/** Its parts, or null in a browser that can't tell them. */
function split(text: string, granularity: 'grapheme' | 'word'): string[] | null {
  if (!Intl.Segmenter) return null;
  segmenters[granularity] ??= new Intl.Segmenter(undefined, { granularity });
  return Array.from(segmenters[granularity].segment(text), ({ segment }) => segment);
}

/** The width of a text in a monospaced font. East Asian signs are twice as wide as Latin letters. */
export function monoWidth(text: string, size: number): number {
  return [...text].reduce((width, sign) => width + (sign > '\u2e7f' ? 1 : 0.6), 0) * size;
}

let ruler: OffscreenCanvasRenderingContext2D | null | undefined;
let family = '';
/** What was measured before, at 100 pixels: a chart lays out the same labels with each of its drawings. */
const widths = new Map<string, number>();

export const BOLD = 700;

/** The width of a text in the font of the pages, guessed where nothing can measure it. */
export function textWidth(text: string, size: number, weight = 400): number {
  if (ruler === undefined) {
    ruler = typeof OffscreenCanvas === 'undefined' ? null : new OffscreenCanvas(1, 1).getContext('2d');
    if (ruler) family = getComputedStyle(document.documentElement).fontFamily;
  }
  if (!ruler) return monoWidth(text, size);
  const key = `${weight} ${text}`;
  let width = widths.get(key);
  if (width === undefined) {
    ruler.font = `${weight} 100px ${family}`;
    width = ruler.measureText(text).width;
    widths.set(key, width);
  }
  return (width * size) / 100;
}
