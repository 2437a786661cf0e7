import type { CalcState } from '../../db/types';
import { DEFAULT_WEEKLY_HOURS } from '../../figures/cost';
import { roundTo } from '../../lib/format';
import { DEFAULT_MULTIPLIER } from '../../recorder/summary/figures';
import { type SummaryStep, SummaryTable } from '../../recorder/summary/SummaryTable';
import { netHoursPerDay } from '../money';
import { useFollowing } from './useFollowing';

interface AssemblyAnalysisProps {
  state: CalcState;
  steps: readonly SummaryStep[];
  totalCycles: number;
  onSalaryChange: (salary: number) => void;
}

/** The summary of the measured steps, at the cost that the calculator's inputs give until others are tried here. */
export function AssemblyAnalysis({ state, steps, totalCycles, onSalaryChange }: AssemblyAnalysisProps) {
  const { bedarfProTag, mitarbeiterProSchicht, schichtenProTag } = state.ist;
  const employees = mitarbeiterProSchicht * Math.max(1, schichtenProTag);
  const [cyclesPerDay, setCyclesPerDay] = useFollowing<number | undefined>(bedarfProTag > 0 ? bedarfProTag : undefined);
  // The demand counts the pieces of all employees already.
  const [multiplier, setMultiplier] = useFollowing((bedarfProTag === 0 && employees) || DEFAULT_MULTIPLIER);
  const [weeklyHours, setWeeklyHours] = useFollowing(roundTo(netHoursPerDay(state) * 5, 1) || DEFAULT_WEEKLY_HOURS);
  return (
    <SummaryTable
      steps={steps}
      totalCycles={totalCycles}
      annualSalary={state.personalkostenProJahr}
      onSalaryChange={onSalaryChange}
      cyclesPerDay={cyclesPerDay}
      onCyclesPerDayChange={(count) => setCyclesPerDay(count || undefined)}
      multiplier={multiplier}
      onMultiplierChange={setMultiplier}
      weeklyHours={weeklyHours}
      onWeeklyHoursChange={setWeeklyHours}
    />
  );
}
