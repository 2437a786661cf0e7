import { textLines } from '../lib/fitText';
import { clampNumber } from '../lib/format';
import { anchorBeside, onCircle } from './geometry';
import { labelLines, lineHeight, TEXT_SIZE, widestText } from './labelLayout';

const MOST_LINES = 4;
/** Between two labels of which one makes way. */
const GAP = 4;

interface RoundLabels {
  texts: readonly string[];
  /** What stands below each of them. */
  values?: readonly string[];
  /** Where the first one stands, in parts of the way to the next. */
  start?: number;
}

/**
 * Texts around a circle in a drawing of this width, seen from the centre; of very many only some, so that they stay apart.
 */
export function layOutAround({ texts, values = [], start = 0 }: RoundLabels, radius: number, width: number) {
  const count = texts.length;
  /** The heights of the texts that fit around the circle, taken together. */
  const roomAround = 2 * radius;
  const every = Math.ceil((count * TEXT_SIZE) / roomAround);
  const places = texts.map((_, i) => {
    const place = onCircle({ x: 0, y: 0 }, radius, ((i + start) * 360) / count);
    return { ...place, textAnchor: anchorBeside(place.x / radius, 0.15) };
  });
  // Those above and below the circle end where their neighbours begin.
  const besideNext = 2 * radius * Math.sin(Math.PI / Math.max(2, count / every / 2)) - TEXT_SIZE;
  const roomOf = (i: number) => {
    const { x = 0, textAnchor = 'middle' } = places[i] ?? {};
    return textAnchor === 'middle' ? Math.min(besideNext, width - 2 * Math.abs(x)) : width / 2 - Math.abs(x);
  };
  const mostLines = clampNumber(Math.floor((2 * roomAround * every) / (count * TEXT_SIZE)), 1, MOST_LINES);
  const labels = labelLines(texts, roomOf, mostLines);
  const written = places.flatMap(({ x, y, textAnchor }, i) => {
    if (i % every !== 0) return [];
    const lines = [...(labels[i] ?? []), ...textLines(values[i] ?? '', TEXT_SIZE, roomOf(i))];
    const [width, height] = [widestText(lines), lines.length * lineHeight()];
    const left = x - { start: 0, middle: width / 2, end: width }[textAnchor];
    // Above the circle it stands on its place, below it hangs from there.
    const top = y + ((y / radius - 1) * height) / 2;
    return [{ x, left, right: left + width, top, bottom: top + height, lines, textAnchor }];
  });
  return makingWay(written);
}

interface Box {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

const isOver = (box: Box, other: Box) =>
  box.left < other.right && other.left < box.right && box.top < other.bottom && other.top < box.bottom;

/** Those that lie over none of the ones before them. */
export function apart<T extends Box>(boxes: readonly T[]): T[] {
  const kept: T[] = [];
  for (const box of boxes) if (!kept.some((other) => isOver(box, other))) kept.push(box);
  return kept;
}

/** All of them: from the height of the centre up and down, each leaves the ones before it their place. */
function makingWay<T extends Box>(boxes: readonly T[]): T[] {
  const height = ({ top, bottom }: Box) => (top + bottom) / 2;
  const placed: T[] = [];
  for (const box of [...boxes].sort((a, b) => Math.abs(height(a)) - Math.abs(height(b)))) {
    const moved = { ...box };
    for (const other of placed) {
      if (!isOver(moved, other)) continue;
      const way = height(box) < 0 ? other.top - GAP - moved.bottom : other.bottom + GAP - moved.top;
      moved.top += way;
      moved.bottom += way;
    }
    placed.push(moved);
  }
  return placed;
}
