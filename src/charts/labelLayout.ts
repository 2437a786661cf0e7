import i18next from 'i18next';
import { monoWidth, shortenApart, textLines, textWidth } from '../lib/fitText';
import { clampNumber } from '../lib/format';

/** Of the letters in a chart, in pixels. */
export const TEXT_SIZE = 12;
/** Their letters have marks above and below them. */
const MARKED_LANGUAGES = ['hi', 'th', 'vi'];
/** From one line of a label to the next. */
export const lineHeight = () => (MARKED_LANGUAGES.includes(i18next.language) ? 1.5 : 1.15) * TEXT_SIZE;

export function widestText(texts: readonly string[], weight?: number): number {
  return texts.reduce((most, text) => Math.max(most, textWidth(text, TEXT_SIZE, weight)), 0);
}

/** The same of figures in the monospaced font. */
export const widestFigure = (texts: readonly string[]) => Math.max(0, ...texts.map((text) => monoWidth(text, TEXT_SIZE)));

/** Each text on at most so many lines, which fit into its room. Only what is too long for that is cut. */
export function labelLines(texts: readonly string[], roomOf: (index: number) => number, mostLines: number): string[][] {
  const linesOf = (text: string, i: number) => textLines(text, TEXT_SIZE, roomOf(i));
  const fits = (text: string, i: number) => {
    const lines = linesOf(text, i);
    return lines.length <= mostLines && widestText(lines) <= roomOf(i);
  };
  return shortenApart(texts, fits).map(linesOf);
}

/** How the labels of an axis stand: level or turned by 45 degrees, and only every so-many-th where they would collide. */
export interface LabelLayout {
  turned: boolean;
  every: number;
  lines: string[][];
}

/** How many lines labels have at most, and how long these are. */
const MOST_LINES = { level: 3, turned: 2 };
const MOST_LENGTH = 11 * TEXT_SIZE;

/** How far so many turned lines rise above the point where they end. */
const riseOf = (lines: number) => TEXT_SIZE + ((lines - 1) * lineHeight()) / 2;

/** A turned label stands on its corner: its height reaches as far to the left, and down, as its length. */
const turnedReach = (lines: readonly string[]) => (widestText(lines) + riseOf(lines.length)) * Math.SQRT1_2;

/** Lays the labels out for an axis whose first one stands at `x(0)`, in a drawing of this width. */
export function arrangeLabels(
  labels: readonly string[],
  x: (position: number) => number,
  width: number,
  mostLevel = Number.POSITIVE_INFINITY,
): LabelLayout {
  const spacing = x(1) - x(0);
  if (labels.length <= mostLevel) {
    const roomOf = (i: number) => Math.min(spacing - TEXT_SIZE / 2, MOST_LENGTH, 2 * x(i), 2 * (width - x(i)));
    const lines = labels.map((label, i) => textLines(label, TEXT_SIZE, roomOf(i)));
    const isWhole = (label: readonly string[], i: number) =>
      label.length <= MOST_LINES.level && widestText(label) <= roomOf(i) && !label.some((line) => line.endsWith('-'));
    if (lines.every(isWhole)) return { turned: false, every: 1, lines };
  }
  const every = Math.max(1, Math.ceil((1.5 * TEXT_SIZE) / spacing));
  const mostLines = clampNumber(Math.floor((every * spacing * Math.SQRT1_2) / lineHeight()), 1, MOST_LINES.turned);
  const written = labels.map((label, position) => (position % every === 0 ? label : ''));
  const roomOf = (i: number) => Math.min(MOST_LENGTH, x(i) / Math.SQRT1_2 - riseOf(mostLines));
  return { turned: true, every, lines: labelLines(written, roomOf, mostLines) };
}

/** How far the labels reach down from their first line. */
export function labelDepth({ turned, lines }: LabelLayout): number {
  return Math.max(0, ...lines.map((label) => (turned ? turnedReach(label) : (label.length - 1) * lineHeight())));
}

/**
 * An axis that begins at `least`, or further right where its labels are turned: they begin to the left of what they name.
 * `layOut` makes the axis for a left end.
 */
export function withRoomAtLeft<T extends { labels: LabelLayout }>(least: number, most: number, layOut: (left: number) => T): T {
  const axis = layOut(least);
  const reach = axis.labels.turned ? Math.max(...axis.labels.lines.map(turnedReach)) : 0;
  const left = Math.min(reach, most);
  return left > least ? layOut(left) : axis;
}
