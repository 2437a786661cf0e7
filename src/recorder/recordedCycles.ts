import { sum } from '../figures/steps';
import type { RecordedCycle } from './types';

/** The recorded cycles as they are without the lap of a removed step. */
export function cyclesWithoutStep(cycles: readonly RecordedCycle[], step: number): RecordedCycle[] {
  return cycles.map((cycle) => {
    const steps = cycle.steps.filter((_, index) => index !== step);
    return { steps, totalMs: sum(steps.map(({ deltaMs }) => deltaMs)) };
  });
}
