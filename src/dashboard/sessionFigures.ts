import type { CalcState, Step } from '../db/types';
import { isDemoCalcState } from '../figures/calcState';
import { type CycleTotal, cycleTotals } from '../figures/cycles';
import { computeKpis } from '../figures/kpis';
import { deltasOf } from '../figures/recordings';
import { statsOf, sum } from '../figures/steps';

/** What the recorded steps of one session come to. */
export interface StepSummary {
  stepSummaries: StepDurations[];
  stepCount: number;
  /** The largest number of recorded values of any step. */
  cycleCount: number;
  totalMs: number;
  avgCycleMs: number;
}

export interface StepDurations {
  name: string;
  /** The recorded durations in the order of their cycles, without gaps. */
  measurements: number[];
  avgMs: number;
}

export function mean(values: readonly number[]): number {
  return statsOf(values).avgMs;
}

export function summarizeSteps(steps: readonly Step[]): StepSummary {
  const stepSummaries = steps.map(({ name, measurements }) => {
    const durations = deltasOf(measurements);
    return { name, measurements: durations, avgMs: mean(durations) };
  });
  const cycleCount = Math.max(0, ...stepSummaries.map(({ measurements }) => measurements.length));
  const totalMs = sum(stepSummaries.flatMap(({ measurements }) => measurements));
  return { stepSummaries, stepCount: steps.length, cycleCount, totalMs, avgCycleMs: cycleCount ? totalMs / cycleCount : 0 };
}

/** The k-th recorded values of all steps taken together, for each k. */
export function recordedCycles(steps: readonly StepDurations[]): CycleTotal[] {
  return cycleTotals(steps.map(({ measurements }) => measurements));
}

export interface CycleFigures {
  /** Totals of the complete cycles, in their order. */
  completeCycleTotals: number[];
  /** The mean over the complete cycles, or over what was recorded while there is none. */
  avgMs: number;
  /** 0 without a complete cycle. */
  bestMs: number;
  processStabilityPct: number;
}

export function cycleFigures(summary: StepSummary): CycleFigures {
  const totals = recordedCycles(summary.stepSummaries);
  const completeCycleTotals = totals.flatMap(({ totalMs, complete }) => (complete ? [totalMs] : []));
  const bestMs = completeCycleTotals.length > 0 ? Math.min(...completeCycleTotals) : 0;
  const avgMs = completeCycleTotals.length > 0 ? mean(completeCycleTotals) : summary.avgCycleMs;
  return { completeCycleTotals, avgMs, bestMs, processStabilityPct: bestMs > 0 ? Math.min(100, (bestMs / avgMs) * 100) : 0 };
}

export type DisruptionSource = 'measured' | 'demo' | 'calculator' | 'none';

/** The share of the time above the best cycle; without one, the share of the newest scenario. */
export function disruption(
  { bestMs, avgMs }: CycleFigures,
  state: CalcState | undefined,
): { pct: number; source: DisruptionSource } {
  if (bestMs > 0) return { pct: Math.min(100, Math.max(0, ((avgMs - bestMs) / avgMs) * 100)), source: 'measured' };
  const pct = state ? computeKpis(state.ist).stoerungsanteilPct : 0;
  if (!state || pct <= 0) return { pct: 0, source: 'none' };
  return { pct, source: isDemoCalcState(state) ? 'demo' : 'calculator' };
}
