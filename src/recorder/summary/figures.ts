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
  sumStepAveragesExpected,
  sumStepMinimums,
  sumStepMinimumsAll,
} from '../../figures/steps';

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
  const perYear = (ms: number, cycleMs: number) => {
    const cycles = cyclesPerDay ?? cyclesInWorkingDay(cycleMs, weeklyHours);
    return annualCostOfCycle(ms, annualSalary, cycles, multiplier, weeklyHours);
  };
  return {
    fastestMs: sumStepMinimums(steps),
    costPerCycle: costOfDuration(averageMs, annualSalary, weeklyHours),
    annualCost: perYear(averageMs, averageMs),
    fastestMsAll: sumStepMinimumsAll(steps),
    savingsMs,
    savingsPct: savingsPotentialPctAll(steps),
    savingsPerCycle: costOfCycle(savingsMs, annualSalary, weeklyHours),
    annualSavings: perYear(savingsMs, sumStepAveragesExpected(steps)),
  };
}

/** Not cut to whole cycles: the last one of a day goes on the next day, and one may take several days. */
function cyclesInWorkingDay(averageCycleMs: number, weeklyHours: number): number {
  return averageCycleMs > 0 ? (workingSecondsPerDay(weeklyHours) * 1000) / averageCycleMs : 0;
}
