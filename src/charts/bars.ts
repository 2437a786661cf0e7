import type { ChartSeries } from './series';

/** One rectangle of a bar chart, from one value to another. */
export interface Bar {
  key: string;
  /** From the left end of the plot. */
  x: number;
  width: number;
  from: number;
  to: number;
  color: string;
}

const GAP = 2;
const LEAST_WIDTH = 4;
export const LEAST_STACK_SLOT = 8;

/** The series that have a point at each position, in series order. */
function byPosition(series: readonly ChartSeries[]): Map<number, { value: number; color: string }[]> {
  const positions = new Map<number, { value: number; color: string }[]>();
  for (const { color, points } of series) {
    for (const { index, value } of points) positions.set(index, [...(positions.get(index) ?? []), { value, color }]);
  }
  return positions;
}

const largestGroup = (series: readonly ChartSeries[]) =>
  Math.max(1, ...[...byPosition(series).values()].map((group) => group.length));

/** The room that each position needs for its bars. */
export const leastGroupSlot = (series: readonly ChartSeries[]) => largestGroup(series) * (LEAST_WIDTH + GAP) + GAP;

/** Bars side by side, all of one width: as many as the fullest position has fill its slot. They stand centred over its label. */
export function groupedBars(series: readonly ChartSeries[], slot: number): Bar[] {
  const largest = largestGroup(series);
  const width = (slot - GAP * (largest + 1)) / largest;
  return [...byPosition(series)].flatMap(([position, group]) => {
    const left = (position + 0.5) * slot - (group.length * (width + GAP) - GAP) / 2;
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
export function stackedBars(series: readonly ChartSeries[], slot: number): Bar[] {
  const width = Math.max(slot * 0.6, LEAST_STACK_SLOT);
  return [...byPosition(series)].flatMap(([position, stack]) => {
    let top = 0;
    return stack
      .filter(({ value }) => value > 0)
      .map(({ value, color }, i) => {
        const from = top;
        top += value;
        return { key: `${position}-${i}`, x: (position + 0.5) * slot - width / 2, width, from, to: top, color };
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
