import { textLines } from '../lib/fitText';
import { clampNumber } from '../lib/text';
import { anchorBeside, onCircle, RADAR_CENTER, RADAR_RADIUS, radarPoint } from './geometry';
import { LINE_HEIGHT, labelLines } from './labelLayout';
import { TextLines } from './TextLines';
import type { TextSize } from './useTextSize';

const CENTER = { x: RADAR_CENTER, y: RADAR_CENTER };
const RINGS = [1, 2, 3, 4, 5].map((ring) => (ring * RADAR_RADIUS) / 5);
/** The heights of the texts that fit around a circle, taken together. */
const ROOM_AROUND = 240;

export const RADAR_BOX = [-60, 0, 520, 400] as const;
/** Labels may reach a little into the space around the drawing. */
const LEFT_END = -78;
const RIGHT_END = 478;
/** Where the labels of a radar stand. */
export const RADAR_LABEL_RADIUS = RADAR_RADIUS + 18;

/** The rings and spokes of a radar. */
export function RadarGrid({ count }: { count: number }) {
  return (
    <g fill="none" stroke="var(--color-surface-light, #334155)" strokeWidth={0.5}>
      {RINGS.map((radius) => (
        <circle
          key={radius}
          cx={RADAR_CENTER}
          cy={RADAR_CENTER}
          r={radius}
          opacity={0.6}
          strokeDasharray={radius < RADAR_RADIUS ? '3 3' : undefined}
        />
      ))}
      {Array.from({ length: count }, (_, i) => radarPoint(i, count, 100)).map(({ x, y }) => (
        <line key={`${x} ${y}`} x1={RADAR_CENTER} y1={RADAR_CENTER} x2={x} y2={y} opacity={0.4} />
      ))}
    </g>
  );
}

interface RoundLabelsProps {
  texts: readonly string[];
  /** What stands below each of them. */
  values?: readonly string[];
  size: TextSize;
  /** From the centre. */
  radius: number;
  /** Where the first one stands, in parts of the way to the next. */
  start?: number;
}

const MOST_LINES = 3;

/** Texts around a circle; of very many only some, so that they stay apart. */
export function RoundLabels({ texts, values = [], size, radius, start = 0 }: RoundLabelsProps) {
  const count = texts.length;
  const textSize = size(10);
  const every = Math.ceil((count * textSize) / ROOM_AROUND);
  const places = texts.map((_, i) => {
    const { x, y } = onCircle(CENTER, radius, ((i + start) * 360) / count);
    return { x, y, anchor: anchorBeside((x - CENTER.x) / radius, 0.15) };
  });
  // Those above and below the circle end where their neighbours begin.
  const besideNext = 2 * radius * Math.sin(Math.PI / Math.max(2, count / every / 2)) - textSize;
  const roomOf = (i: number) => {
    const { x = 0, anchor = 'middle' } = places[i] ?? {};
    const [toLeft, toRight] = [x - LEFT_END, RIGHT_END - x];
    if (anchor === 'middle') return Math.min(besideNext, 2 * toLeft, 2 * toRight);
    return anchor === 'start' ? toRight : toLeft;
  };
  const mostLines = clampNumber(Math.floor((2 * ROOM_AROUND * every) / (count * textSize)), 1, MOST_LINES);
  return labelLines(texts, textSize, roomOf, mostLines).map((label, i) => {
    const place = places[i];
    // The last one would reach over the first.
    if (!place || i % every !== 0 || i + every > count) return null;
    const lines = [...label, ...textLines(values[i] ?? '', textSize, roomOf(i))];
    const height = lines.length * textSize * LINE_HEIGHT;
    // Above the circle it stands on its place, below it hangs from there.
    const top = place.y + (((place.y - CENTER.y) / radius - 1) * height) / 2;
    return (
      <TextLines
        key={`${place.x} ${place.y}`}
        lines={lines}
        x={place.x}
        y={top + textSize * 0.9}
        textAnchor={place.anchor}
        fontSize={textSize}
        fill="var(--chart-label)"
      />
    );
  });
}
