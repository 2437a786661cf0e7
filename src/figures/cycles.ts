import { archivedCount } from '../db/slots';
import type { CalcInputs, MeasurementSlots, Recorded } from '../db/types';
import { roundTo } from '../lib/format';
import { deltaOf, deltasOf, recordingSlots } from './recordings';
import { currentDeltas, statsOf, stepStats, sum, sumStepAverages } from './steps';

/** The key figures measured in the current recording; a figure that needs a complete cycle is absent without one. */
export interface MeasuredKpis {
  stepCount: number;
  cycleCount: number;
  avgStepTime: number;
  totalAssemblyTime: number;
  avgCycleTime?: number;
  minCycleTime?: number;
  maxCycleTime?: number;
  /** The fastest complete cycle of any recording. */
  nwzz?: number;
}

export interface CycleTotal {
  totalMs: number;
  /** Every step took part. */
  complete: boolean;
  /**
   * Best, mean and trend may be taken from it: from the complete cycles, and from all of them only while none is complete.
   * One that was broken off would otherwise be the best, and pull the mean down.
   */
  comparable: boolean;
}

/** What the steps took together in each cycle, from the durations of each step; null where it wasn't timed. */
function cycleTotals(steps: readonly (readonly (number | null)[])[]): CycleTotal[] {
  const cycleCount = steps.reduce((most, { length }) => Math.max(most, length), 0);
  const totals = Array.from({ length: cycleCount }, (_, cycle) => {
    const totalMs = sum(steps.map((durations) => durations[cycle] ?? 0));
    return { totalMs, complete: totalMs > 0 && steps.every((durations) => durations[cycle] != null) };
  });
  const anyComplete = totals.some(({ complete }) => complete);
  return totals.map((total) => ({ ...total, comparable: anyComplete ? total.complete : total.totalMs > 0 }));
}

/** The same of the current recording, cycle by cycle. */
export function currentCycleTotals(steps: readonly Recorded[]): CycleTotal[] {
  return cycleTotals(recordingSlots(steps, archivedCount(steps)).map((slots) => slots.map(deltaOf)));
}

/**
 * The totals of the complete cycles. Only as many cycles are looked at as the fullest step holds durations, so that a cycle
 * behind a gap does not count.
 */
function completeCycleTotals(recording: readonly MeasurementSlots[]): number[] {
  const cycles = recording.reduce((most, slots) => Math.max(most, deltasOf(slots).length), 0);
  const totals = cycleTotals(recording.map((slots) => slots.slice(0, cycles).map(deltaOf)));
  return totals.flatMap(({ totalMs, complete }) => (complete ? [totalMs] : []));
}

/** The totals of all complete cycles in milliseconds: the current recording's, then the archived ones', oldest first. */
export function collectCycleTotals(steps: readonly Recorded[]): number[] {
  const archived = archivedCount(steps);
  const recordings = [archived, ...Array.from({ length: archived }, (_, index) => index)];
  return recordings.flatMap((index) => completeCycleTotals(recordingSlots(steps, index, archived)));
}

/** Null where nothing was measured. Seconds, rounded for display. */
export function computeMeasuredKpis(steps: readonly Recorded[]): MeasuredKpis | null {
  const durations = steps.flatMap(currentDeltas);
  if (durations.length === 0) return null;
  const cycles = statsOf(completeCycleTotals(recordingSlots(steps, archivedCount(steps))));
  const everyCycle = statsOf(collectCycleTotals(steps));
  return {
    stepCount: steps.length,
    cycleCount: cycles.count,
    avgStepTime: roundTo(statsOf(durations).avgMs / 1000, 2),
    totalAssemblyTime: toTenths(sumStepAverages(steps)),
    ...(cycles.count > 0 && {
      avgCycleTime: toTenths(cycles.avgMs),
      minCycleTime: toTenths(cycles.minMs),
      maxCycleTime: toTenths(cycles.maxMs),
    }),
    ...(everyCycle.count > 0 && { nwzz: toTenths(everyCycle.minMs) }),
  };
}

function toTenths(ms: number): number {
  return roundTo(ms / 1000, 1);
}

/**
 * What a recorded session says about the calculator's actual state, or null without steps. The spread of the cycles
 * above the best one is taken as the share of disruptions.
 */
export function deriveCalcInputs(
  steps: readonly Recorded[],
): Pick<CalcInputs, 'montageSchritte' | 'nwzzSec' | 'stoerungsanteilPct'> | null {
  if (steps.length === 0) return null;
  const { avgMs, minMs } = statsOf(collectCycleTotals(steps));
  return {
    montageSchritte: steps.map((step) => roundTo(stepStats(step).avgMs / 1000, 0)),
    nwzzSec: roundTo(minMs / 1000, 0),
    stoerungsanteilPct: avgMs > 0 ? roundTo(Math.max(0, ((avgMs - minMs) / avgMs) * 100), 1) : 0,
  };
}
