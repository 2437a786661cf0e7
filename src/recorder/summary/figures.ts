import type { Recorded } from '../../db/types';
import {
  annualCostOfCycle,
  costOfCycle,
  costOfDuration,
  DEFAULT_ANNUAL_SALARY,
  DEFAULT_WEEKLY_HOURS,
  workingSecondsPerDay,
} from '../../figures/cost';
import {
  savingsPotentialMsAll,
  savingsPotentialPctAll,
  sumStepAverages,
  sumStepMinimums,
  sumStepMinimumsAll,
} from '../../figures/steps';
import { roundTo } from '../../lib/format';

export const DEFAULT_MULTIPLIER = 1;

export interface CostInputs {
  annualSalary?: number;
  /** People or machines on the process. */
  multiplier?: number;
  weeklyHours?: number;
  /** Absent: as many as fit into a working day. */
  cyclesPerDay?: number;
}

export interface SummaryFigures {
  /** Over the current recording. */
  fastestMs: number;
  costPerCycle: number;
  annualCost: number;
  /** Over all recordings. */
  fastestMsAll: number;
  savingsMs: number;
  savingsPct: number;
  savingsPerCycle: number;
  annualSavings: number;
}

export function summaryFigures(
  steps: readonly Recorded[],
  {
    annualSalary = DEFAULT_ANNUAL_SALARY,
    multiplier = DEFAULT_MULTIPLIER,
    weeklyHours = DEFAULT_WEEKLY_HOURS,
    cyclesPerDay,
  }: CostInputs,
): SummaryFigures {
  const averageMs = sumStepAverages(steps);
  const savingsMs = savingsPotentialMsAll(steps);
  const cycles = cyclesPerDay ?? cyclesInWorkingDay(averageMs, weeklyHours);
  return {
    fastestMs: sumStepMinimums(steps),
    costPerCycle: costOfDuration(averageMs, annualSalary, weeklyHours),
    // A day filled with cycles costs the whole salary, also where the last cycle doesn't fit in.
    annualCost:
      cyclesPerDay === undefined
        ? annualSalary * multiplier
        : annualCostOfCycle(averageMs, annualSalary, cyclesPerDay, multiplier, weeklyHours),
    fastestMsAll: sumStepMinimumsAll(steps),
    savingsMs,
    savingsPct: savingsPotentialPctAll(steps),
    savingsPerCycle: costOfCycle(savingsMs, annualSalary, weeklyHours),
    annualSavings: annualCostOfCycle(savingsMs, annualSalary, cycles, multiplier, weeklyHours),
  };
}

export function cyclesInWorkingDay(averageCycleMs: number, weeklyHours: number): number {
  if (averageCycleMs <= 0) return 0;
  // A trace that the arithmetic leaves must not cost a day filled to the second its last cycle.
  return Math.floor(roundTo((workingSecondsPerDay(weeklyHours) * 1000) / averageCycleMs, 6));
}
