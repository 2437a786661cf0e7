import { PLOT } from './plot';
import type { ChartSeries } from './series';

/** One rectangle of a bar chart, from one value to another. */
export interface Bar {
  key: string;
  x: number;
  width: number;
  from: number;
  to: number;
  color: string;
}

const GAP = 2;
const LEAST_WIDTH = 4;

/** The room each of the x positions has. */
export function slotWidth(positions: number): number {
  return PLOT.width / Math.max(positions, 1);
}

export function slotCenter(position: number, positions: number): number {
  return PLOT.left + (position + 0.5) * slotWidth(positions);
}

/** The series that have a point at each position, in series order. */
function byPosition(series: readonly ChartSeries[]): Map<number, { value: number; color: string }[]> {
  const positions = new Map<number, { value: number; color: string }[]>();
  for (const { color, points } of series) {
    for (const { index, value } of points) positions.set(index, [...(positions.get(index) ?? []), { value, color }]);
  }
  return positions;
}

/** Bars side by side: those that share a position divide its room and stand centred over its label. */
export function groupedBars(series: readonly ChartSeries[], positions: number): Bar[] {
  return [...byPosition(series)].flatMap(([position, group]) => {
    const width = Math.max((slotWidth(positions) - GAP * (group.length + 1)) / group.length, LEAST_WIDTH);
    const groupWidth = group.length * (width + GAP) - GAP;
    const left = slotCenter(position, positions) - groupWidth / 2;
    return group.map(({ value, color }, i) => ({
      key: `${position}-${i}`,
      x: left + i * (width + GAP),
      width,
      from: 0,
      to: value,
      color,
    }));
  });
}

/** Bars on top of each other. A value that is not above 0 has no height to add. */
export function stackedBars(series: readonly ChartSeries[], positions: number): Bar[] {
  const width = Math.max(slotWidth(positions) * 0.6, 8);
  return [...byPosition(series)].flatMap(([position, stack]) => {
    let top = 0;
    return stack
      .filter(({ value }) => value > 0)
      .map(({ value, color }, i) => {
        const from = top;
        top += value;
        return { key: `${position}-${i}`, x: slotCenter(position, positions) - width / 2, width, from, to: top, color };
      });
  });
}

/** The ends of a waterfall's bars: each step from the sum before it to the sum after it, then the total from 0. */
export function waterfallEnds(values: readonly number[]): { from: number; to: number }[] {
  let total = 0;
  const steps = values.map((value) => {
    const from = total;
    total += value;
    return { from, to: total };
  });
  return [...steps, { from: 0, to: total }];
}
