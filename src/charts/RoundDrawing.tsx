/*
 * Fits a circle and the texts around it into the width that `Drawing` offers. The `draw` callback
 * picks the shown radius, lets `layOutAround` place the labels in coordinates around the circle's
 * centre, and derives the height from how far these reach up and down. The children draw in the
 * radar's fixed coordinates and are scaled afterwards, whereas the labels stay outside that
 * scaling and keep their text size. `RadarGrid` draws in the same radar coordinates, so it can be
 * such a child.
 */
import type { ReactNode } from 'react';
import { Drawing } from './Drawing';
import { RADAR_CENTER, RADAR_RADIUS, radarPoint } from './geometry';
import { TEXT_SIZE } from './labelLayout';
import { layOutAround } from './roundLabels';
import { TextLines } from './TextLines';

const MOST_RADIUS = 230;
const LABEL_DISTANCE = 12;

interface RoundDrawingProps {
  label: string;
  /** Of the circle that `children` draw around the radar's centre. */
  radius?: number;
  /** Stand around the circle. */
  texts: readonly string[];
  values?: readonly string[];
  start?: number;
  children: ReactNode;
}

/** A circle as large as its place allows, with texts around it. */
export function RoundDrawing({ label, radius = RADAR_RADIUS, children, ...around }: RoundDrawingProps) {
  return (
    <Drawing
      label={label}
      draw={(place) => {
        // A place of 400 gives a radius of 104; from about 885 on, the cap of 230 holds.
        const shown = Math.min(place * 0.26, MOST_RADIUS);
        const labels = layOutAround(around, shown + LABEL_DISTANCE, place);
        // Label tops are negative above the centre. The radius is the least extent, so the circle
        // still fits when there are no labels or they all stand beside it.
        const above = Math.max(shown, ...labels.map(({ top }) => -top));
        const below = Math.max(shown, ...labels.map(({ bottom }) => bottom));
        const content = (
          <g transform={`translate(${place / 2} ${above})`}>
            <g transform={`scale(${shown / radius}) translate(${-RADAR_CENTER} ${-RADAR_CENTER})`}>{children}</g>
            {labels.map(({ x, top, lines, textAnchor }) => (
              <TextLines key={`${x} ${top}`} lines={lines} x={x} y={top + TEXT_SIZE * 0.9} textAnchor={textAnchor} />
            ))}
          </g>
        );
        return { height: above + below, content };
      }}
    />
  );
}

/**
 * Radii 28, 56, 84, 112 and 140: the last equals `RADAR_RADIUS`, which leaves the outermost ring
 * undashed.
 */
const RINGS = [1, 2, 3, 4, 5].map((ring) => (ring * RADAR_RADIUS) / 5);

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
