import { everyNth, fittingSize, fittingTexts, readableSize } from './axisLabels';
import { anchorBeside, onCircle, RADAR_CENTER, RADAR_RADIUS, radarPoint } from './geometry';

const CENTER = { x: RADAR_CENTER, y: RADAR_CENTER };
const RINGS = [1, 2, 3, 4, 5].map((ring) => (ring * RADAR_RADIUS) / 5);
/** The heights of the texts that fit around a circle, taken together. */
export const ROOM_AROUND = 240;

/** From a label beside the circle to the edge of the drawing, and a little into the space around it. */
export const LABEL_ROOM = 120;

export const RADAR_BOX = [-60, 0, 520, 400] as const;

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

interface RadarLabelsProps {
  /** A second line may say the axis's values. */
  labels: readonly { key: number; text: string; values?: string }[];
  size: (drawn: number) => number;
}

/** The names of the axes around the radar; of very many only some, so that they stay apart. */
export function RadarLabels({ labels, size }: RadarLabelsProps) {
  const names = labels.map((label) => label.text);
  const textSize = readableSize(names, size(10), LABEL_ROOM);
  const shownNames = fittingTexts(names, textSize, LABEL_ROOM);
  const valueSize = fittingSize(
    labels.map((label) => label.values ?? ''),
    size(9),
    LABEL_ROOM,
  );
  const lineHeight = size(10) * 1.2;
  const isWritten = everyNth((labels.length * size(10)) / ROOM_AROUND, labels.length);
  return labels
    .filter(({ key }) => isWritten(key))
    .map(({ key, values }) => {
      const { x, y } = onCircle(CENTER, RADAR_RADIUS + 18, (key * 360) / labels.length);
      const sine = (y - RADAR_CENTER) / (RADAR_RADIUS + 18);
      const offset = sine > 0.9 ? 10 : sine < -0.9 ? 8 - lineHeight : 4;
      const anchor = anchorBeside((x - RADAR_CENTER) / (RADAR_RADIUS + 18), 0.1);
      return (
        <g key={key} textAnchor={anchor} fill="var(--chart-label)">
          <text x={x} y={y + offset} fontSize={textSize}>
            {shownNames[key]}
          </text>
          {values && (
            <text x={x} y={y + offset + lineHeight} fontSize={valueSize}>
              {values}
            </text>
          )}
        </g>
      );
    });
}
