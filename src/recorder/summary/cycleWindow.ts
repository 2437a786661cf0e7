import type { Step } from '../../db/types';

/** How many cycle columns the table shows at once. */
export const SUMMARY_WINDOW_CYCLES = 3;

/** The cycles in tables below each other, as paper shows them all. The last one has room for the columns behind them. */
export function cyclesByTable(count: number, columns: number, columnsBehind: number): number[][] {
  const tables = Array.from({ length: Math.ceil(count / columns) }, (_, table) =>
    Array.from({ length: Math.min(columns, count - table * columns) }, (_, i) => table * columns + i),
  );
  const isFull = (tables.at(-1)?.length ?? 0) + columnsBehind > columns;
  return isFull ? [...tables, []] : tables;
}

/** The highest cycle in which some step holds a time; -1 while there is none. */
export function lastMeasuredCycle(steps: readonly Pick<Step, 'measurements'>[], totalCycles: number): number {
  let cycle = totalCycles - 1;
  while (cycle >= 0 && steps.every((step) => step.measurements[cycle] == null)) cycle--;
  return cycle;
}

/** Puts the last measured cycle into the middle column, with room for the next one on its right. */
export function followingWindowStart(lastMeasured: number, totalCycles: number): number {
  const highestStart = Math.max(0, totalCycles - SUMMARY_WINDOW_CYCLES);
  return Math.min(Math.max(0, lastMeasured - 1), highestStart);
}
