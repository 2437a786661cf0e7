import type { RecordedCycle } from './types';

const countTimed = ({ steps }: RecordedCycle) => steps.filter(({ deltaMs }) => deltaMs > 0).length;

/**
 * The smallest total; every cycle that equals it is a best one. One from before a step was added has less in it than the
 * others, and can't be compared with them.
 */
export function bestTotal(cycles: readonly RecordedCycle[]): number {
  const mostTimed = Math.max(...cycles.map(countTimed));
  return Math.min(...cycles.filter((cycle) => countTimed(cycle) === mostTimed).map((cycle) => cycle.totalMs));
}
