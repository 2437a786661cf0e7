import { monoWidth, shortenApart, textLines, textWidth } from '../lib/fitText';
import { clampNumber } from '../lib/text';

/** From one line of a label to the next, in heights of its text. */
export const LINE_HEIGHT = 1.15;

export function widestText(texts: readonly string[], size: number, widthOf = textWidth): number {
  return texts.reduce((most, text) => Math.max(most, widthOf(text, size)), 0);
}

/** How far the texts of ticks reach over the left edge when they end at this place. */
export function tickOverhang(texts: readonly string[], size: number, end: number): number {
  return Math.max(0, widestText(texts, size, monoWidth) - end);
}

/** The size, or a smaller one at which the widest text fits into the room. */
export function fittingSize(texts: readonly string[], size: number, room: number): number {
  return Math.min(size, (size * room) / widestText(texts, size));
}

/** Each text on at most so many lines, which fit into its room. Only what is too long for that is cut. */
export function labelLines(
  texts: readonly string[],
  size: number,
  roomOf: (index: number) => number,
  mostLines: number,
): string[][] {
  const linesOf = (text: string, i: number) => textLines(text, size, roomOf(i));
  const fits = (text: string, i: number) => {
    const lines = linesOf(text, i);
    return lines.length <= mostLines && widestText(lines, size) <= roomOf(i);
  };
  return shortenApart(texts, fits).map(linesOf);
}

/** How the labels of an axis stand: level or turned by 45 degrees, and only every so-many-th where they would collide. */
export interface LabelLayout {
  turned: boolean;
  every: number;
  lines: string[][];
}

/** How many lines labels have at most, and how long these are, in heights of their text. */
const LEVEL = { lines: 3, length: 9 };
const TURNED = { lines: 2, length: 11 };

export function arrangeLabels(labels: readonly string[], spacing: number, size: number, mostLevel: number): LabelLayout {
  if (labels.length <= mostLevel) {
    const room = Math.min(spacing - size / 2, LEVEL.length * size);
    const lines = labels.map((label) => textLines(label, size, room));
    const isWhole = (label: readonly string[]) =>
      label.length <= LEVEL.lines && widestText(label, size) <= room && !label.some((line) => line.endsWith('-'));
    if (lines.every(isWhole)) return { turned: false, every: 1, lines };
  }
  const every = Math.max(1, Math.ceil((1.5 * size) / spacing));
  const mostLines = clampNumber(Math.floor((every * spacing * Math.SQRT1_2) / (LINE_HEIGHT * size)), 1, TURNED.lines);
  const written = labels.map((label, position) => (position % every === 0 ? label : ''));
  return { turned: true, every, lines: labelLines(written, size, () => TURNED.length * size, mostLines) };
}

/** How far the written labels reach to the left, to the right, and down from their first line. */
export function labelReach(x: (position: number) => number, size: number, { turned, every, lines }: LabelLayout) {
  const reach = { left: Number.POSITIVE_INFINITY, right: 0, down: 0 };
  for (let position = 0; position < lines.length; position += every) {
    const label = lines[position] ?? [];
    const width = widestText(label, size);
    // A turned label stands on its corner: its height reaches as far as its length.
    const turnedReach = (width + ((label.length + 1) / 2) * size) * Math.SQRT1_2;
    reach.left = Math.min(reach.left, x(position) - (turned ? turnedReach : width / 2));
    reach.right = Math.max(reach.right, x(position) + (turned ? size / 2 : width / 2));
    reach.down = Math.max(reach.down, turned ? turnedReach : (label.length - 1) * size * LINE_HEIGHT);
  }
  return reach;
}
