import { clampNumber } from '../lib/format';
import type { ChartSeries } from './series';

/** Angles are degrees, 0 pointing up and growing clockwise, unless a function says otherwise. */

export interface Point {
  x: number;
  y: number;
}

export function onCircle(center: Point, radius: number, degrees: number): Point {
  const radians = ((degrees - 90) * Math.PI) / 180;
  return { x: center.x + radius * Math.cos(radians), y: center.y + radius * Math.sin(radians) };
}

function path(...parts: (string | number | Point)[]): string {
  return parts.map((part) => (typeof part === 'object' ? `${part.x} ${part.y}` : part)).join(' ');
}

function arc(radius: number, span: number, sweep: 0 | 1, end: Point): string {
  return path('A', radius, radius, 0, span > 180 ? 1 : 0, sweep, end);
}

/** The paths of a line through the points, broken where a position is missing, unless they are joined. */
export function linePathSegments(
  { points, joined }: Pick<ChartSeries, 'points' | 'joined'>,
  x: (index: number) => number,
  y: (value: number) => number,
): string[] {
  const segments: string[][] = [];
  let previous = -2;
  for (const { index, value } of points) {
    if (segments.length === 0 || (index > previous + 1 && !joined)) segments.push([]);
    segments.at(-1)?.push(path({ x: x(index), y: y(value) }));
    previous = index;
  }
  return segments.map((corners) => `M ${corners.join(' L ')}`);
}

/** A slice of a ring. */
export function donutSlicePath(cx: number, cy: number, outer: number, inner: number, start: number, end: number): string {
  const center = { x: cx, y: cy };
  return path(
    'M',
    onCircle(center, outer, start),
    arc(outer, end - start, 1, onCircle(center, outer, end)),
    'L',
    onCircle(center, inner, end),
    arc(inner, end - start, 0, onCircle(center, inner, start)),
    'Z',
  );
}

/** A wedge from the centre, or the whole disc: an arc back to its own start would vanish. */
export function polarSectorPath(cx: number, cy: number, radius: number, start: number, end: number): string {
  const center = { x: cx, y: cy };
  if (end - start >= 360) {
    const top = onCircle(center, radius, 0);
    return path('M', top, arc(radius, 180, 1, onCircle(center, radius, 180)), arc(radius, 180, 1, top), 'Z');
  }
  return path('M', center, 'L', onCircle(center, radius, start), arc(radius, end - start, 1, onCircle(center, radius, end)), 'Z');
}

/** A point of the gauge's dial, where 180 is its left end, 270 its top and 360 its right end. */
export function gaugePoint(cx: number, cy: number, radius: number, degrees: number): Point {
  return onCircle({ x: cx, y: cy }, radius, degrees + 90);
}

export function gaugeArcPath(cx: number, cy: number, radius: number, start: number, end: number): string {
  return path('M', gaugePoint(cx, cy, radius, start), arc(radius, end - start, 1, gaugePoint(cx, cy, radius, end)));
}

export const RADAR_CENTER = 200;
export const RADAR_RADIUS = 140;

/** The point of spoke `i` of `n` at `pct` per cent of the radar's radius. */
export function radarPoint(i: number, n: number, pct: number): Point {
  return onCircle({ x: RADAR_CENTER, y: RADAR_CENTER }, (pct / 100) * RADAR_RADIUS, (i * 360) / n);
}

export interface IstZielMetric {
  label: string;
  ist: number;
  ziel: number;
  unit: string;
}

/** How far out a value stands on a spoke that is a fifth longer than the larger of the two sides, in per cent. */
export function istZielScale(value: number, ist: number, ziel: number, inverted = false): number {
  const full = Math.max(ist, ziel, 0.001) * 1.2;
  const pct = Math.min((value / full) * 100, 100);
  return inverted ? 100 - pct : pct;
}

/** No value stands nearer to the centre than this, so that a polygon never collapses. */
export const LEAST_PCT = 3;

export function istZielPoints(metrics: readonly IstZielMetric[], side: 'ist' | 'ziel', inverted = false): Point[] {
  return metrics.map(({ ist, ziel, [side]: value }, i) =>
    radarPoint(i, metrics.length, Math.max(istZielScale(value, ist, ziel, inverted), LEAST_PCT)),
  );
}

export function polygonText(points: readonly Point[]): string {
  return points.map(({ x, y }) => `${x},${y}`).join(' ');
}

export function istZielPolygon(metrics: readonly IstZielMetric[], side: 'ist' | 'ziel', inverted = false): string {
  return polygonText(istZielPoints(metrics, side, inverted));
}

const HEAT_RAMP = [
  [59, 130, 246],
  [245, 158, 11],
  [244, 63, 94],
] as const;

/** The colour at a position from 0 to 1 on the ramp from blue over amber to rose. */
export function heatmapColor(t: number, inverted = false): string {
  const within = clampNumber(t, 0, 1);
  const position = (inverted ? 1 - within : within) * 2;
  const [from, to] = position < 1 ? [HEAT_RAMP[0], HEAT_RAMP[1]] : [HEAT_RAMP[1], HEAT_RAMP[2]];
  const fraction = position < 1 ? position : position - 1;
  return `rgb(${from.map((start, i) => Math.round(start + ((to[i] ?? start) - start) * fraction)).join(',')})`;
}

/** Where a text beside a circle is held, by the cosine of its angle, so that it grows away from the circle. */
export function anchorBeside(cosine: number, middle: number): 'start' | 'middle' | 'end' {
  if (Math.abs(cosine) < middle) return 'middle';
  return cosine > 0 ? 'start' : 'end';
}
