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
const LEAST_STACK_WIDTH = 8;

/** The bars of a chart, and the room that each x position has for its own. */
export interface BarLayout {
  bars: Bar[];
  slot: number;
}

/** The positions share the plot, which grows where they would have less room than their bars need. */
export function slotWidth(positions: number, needed: number): number {
  return Math.max(PLOT.width / Math.max(positions, 1), needed);
}

export function slotCenter(position: number, slot: number): number {
  return PLOT.left + (position + 0.5) * slot;
}

/** The series that have a point at each position, in series order. */
function byPosition(series: readonly ChartSeries[]): Map<number, { value: number; color: string }[]> {
  const positions = new Map<number, { value: number; color: string }[]>();
  for (const { color, points } of series) {
    for (const { index, value } of points) positions.set(index, [...(positions.get(index) ?? []), { value, color }]);
  }
  return positions;
}

/** Bars side by side, all of one width: as many as the fullest position has fill its room. They stand centred over its label. */
export function groupedBars(series: readonly ChartSeries[], positions: number): BarLayout {
  const groups = [...byPosition(series)];
  const largest = groups.reduce((most, [, group]) => Math.max(most, group.length), 0);
  const slot = slotWidth(positions, largest * (LEAST_WIDTH + GAP) + GAP);
  const width = (slot - GAP * (largest + 1)) / largest;
  const bars = groups.flatMap(([position, group]) => {
    const left = slotCenter(position, slot) - (group.length * (width + GAP) - GAP) / 2;
    return group.map(({ value, color }, i) => ({
      key: `${position}-${i}`,
      x: left + i * (width + GAP),
      width,
      from: 0,
      to: value,
      color,
    }));
  });
  return { bars, slot };
}

/** Bars on top of each other. A value that is not above 0 has no height to add. */
export function stackedBars(series: readonly ChartSeries[], positions: number): BarLayout {
  const slot = slotWidth(positions, LEAST_STACK_WIDTH);
  const width = Math.max(slot * 0.6, LEAST_STACK_WIDTH);
  const bars = [...byPosition(series)].flatMap(([position, stack]) => {
    let top = 0;
    return stack
      .filter(({ value }) => value > 0)
      .map(({ value, color }, i) => {
        const from = top;
        top += value;
        return { key: `${position}-${i}`, x: slotCenter(position, slot) - width / 2, width, from, to: top, color };
      });
  });
  return { bars, slot };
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
