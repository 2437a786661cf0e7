import type { CalcState, Recorded } from '../db/types';
import { holdsDemo, isEntered } from '../figures/calcState';
import { type CycleTotal, currentCycleTotals } from '../figures/cycles';
import { computeKpis } from '../figures/kpis';
import { type StepStats, statsOf } from '../figures/steps';

interface RecordedCycle extends CycleTotal {
  nr: number;
}

/** The cycles of the current recording in which something was timed, each under the number that it had. */
export function recordedCycles(steps: readonly Recorded[]): RecordedCycle[] {
  return currentCycleTotals(steps).flatMap((cycle, i) => (cycle.totalMs > 0 ? [{ ...cycle, nr: i + 1 }] : []));
}

/** Over the complete cycles, or over what was recorded while there is none. */
export function cycleStats(cycles: readonly CycleTotal[]): StepStats {
  return statsOf(cycles.flatMap(({ totalMs, comparable }) => (comparable ? [totalMs] : [])));
}

interface CycleFigures {
  cycleCount: number;
  /** Totals of the complete cycles, in their order. */
  completeCycleTotals: number[];
  /** The mean over the complete cycles, or over what was recorded while there is none. */
  avgMs: number;
  /** 0 without a complete cycle. */
  bestMs: number;
  processStabilityPct: number;
}

export function cycleFigures(steps: readonly Recorded[]): CycleFigures {
  const cycles = recordedCycles(steps);
  const completeCycleTotals = cycles.flatMap(({ totalMs, complete }) => (complete ? [totalMs] : []));
  const { avgMs, minMs } = cycleStats(cycles);
  const bestMs = completeCycleTotals.length > 0 ? minMs : 0;
  return {
    cycleCount: cycles.length,
    completeCycleTotals,
    avgMs,
    bestMs,
    processStabilityPct: bestMs > 0 ? (bestMs / avgMs) * 100 : 0,
  };
}

export type DisruptionSource = 'measured' | 'demo' | 'calculator' | 'none';

/** The share of the time above the best cycle; without one, what the newest scenario says, or nothing. */
export function disruption(
  { bestMs, avgMs }: CycleFigures,
  state: CalcState | undefined,
): { pct: number; source: DisruptionSource } {
  if (bestMs > 0) return { pct: Math.min(100, Math.max(0, ((avgMs - bestMs) / avgMs) * 100)), source: 'measured' };
  if (!state || !isEntered(state.ist, 'stoerungsanteilPct')) return { pct: 0, source: 'none' };
  return { pct: computeKpis(state.ist).stoerungsanteilPct, source: holdsDemo(state) ? 'demo' : 'calculator' };
}
