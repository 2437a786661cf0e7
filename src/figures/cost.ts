const WORKING_DAYS_PER_YEAR = 220;
export const DEFAULT_WEEKLY_HOURS = 35;
/** EUR, the employer's costs included. */
export const DEFAULT_ANNUAL_SALARY = 65000;

/** A working day lasts a fifth of the working week. */
export function workingSecondsPerDay(weeklyHours = DEFAULT_WEEKLY_HOURS): number {
  return (weeklyHours / 5) * 3600;
}

function workingSecondsPerYear(weeklyHours = DEFAULT_WEEKLY_HOURS): number {
  return WORKING_DAYS_PER_YEAR * workingSecondsPerDay(weeklyHours);
}

export function costPerSecond(annualSalary: number, weeklyHours = DEFAULT_WEEKLY_HOURS): number {
  return annualSalary / workingSecondsPerYear(weeklyHours);
}

export function costOfDuration(ms: number, annualSalary: number, weeklyHours = DEFAULT_WEEKLY_HOURS): number {
  return (ms / 1000) * costPerSecond(annualSalary, weeklyHours);
}

/** What a time saved or spent in each cycle is worth per cycle. */
export const costOfCycle = costOfDuration;

/** The same over a working year; `multiplier` is the number of people or machines that run the process. */
export function annualCostOfCycle(
  ms: number,
  annualSalary: number,
  cyclesPerDay: number,
  multiplier: number,
  weeklyHours = DEFAULT_WEEKLY_HOURS,
): number {
  return costOfCycle(ms, annualSalary, weeklyHours) * cyclesPerDay * WORKING_DAYS_PER_YEAR * multiplier;
}
