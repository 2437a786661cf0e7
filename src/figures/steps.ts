import type { MeasurementSlots, Recorded } from '../db/types';
import { roundTo } from '../lib/format';
import { archivedOf, deltaOf, deltasOf } from './recordings';

/** Durations in milliseconds, unrounded; all four are 0 where nothing was measured. */
export interface StepStats {
  avgMs: number;
  minMs: number;
  maxMs: number;
  count: number;
}

/** All four figures in one pass: the recordings of one session may hold tens of thousands of durations. */
function tally<T>(items: readonly T[], durationOf: (item: T) => number | null): StepStats {
  let totalMs = 0;
  let minMs = Number.POSITIVE_INFINITY;
  let maxMs = Number.NEGATIVE_INFINITY;
  let count = 0;
  for (const item of items) {
    const ms = durationOf(item);
    if (ms === null) continue;
    totalMs += ms;
    if (ms < minMs) minMs = ms;
    if (ms > maxMs) maxMs = ms;
    count++;
  }
  return count > 0 ? { avgMs: totalMs / count, minMs, maxMs, count } : { avgMs: 0, minMs: 0, maxMs: 0, count };
}

export function statsOf(durations: readonly number[]): StepStats {
  return tally(durations, (ms) => ms);
}

/** The statistics of one recording of a step. */
export function slotStats(slots: MeasurementSlots | undefined): StepStats {
  return Array.isArray(slots) ? statsOfSlots(slots) : statsOf([]);
}

const statsOfSlots = oncePerRecord((slots: MeasurementSlots) => tally(slots, deltaOf));

export function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0);
}

export function currentDeltas(step: Recorded): number[] {
  return deltasOf(step.measurements);
}

export function stepStats(step: Recorded): StepStats {
  return slotStats(step.measurements);
}

export const stepStatsAll = oncePerRecord((step: Recorded) =>
  tally([...archivedOf(step), step.measurements ?? []].flat(), deltaOf),
);

/** Records and their parts are never changed in place: what was computed for one holds as long as it exists. */
function oncePerRecord<T extends object, R>(compute: (record: T) => R): (record: T) => R {
  const known = new WeakMap<T, R>();
  return (record) => {
    const stored = known.get(record);
    if (stored !== undefined) return stored;
    const result = compute(record);
    known.set(record, result);
    return result;
  };
}

export function averageDeltaMs(slots: MeasurementSlots): number {
  return slotStats(slots).avgMs;
}

export function minMaxDeltaMs(slots: MeasurementSlots): { min: number; max: number } {
  const { minMs, maxMs } = slotStats(slots);
  return { min: minMs, max: maxMs };
}

/** What the steps took in one cycle of the current recording; a partial sum while the cycle is incomplete. */
export function cycleTotalAt(steps: readonly Recorded[], cycle: number): number {
  return sum(steps.map((step) => deltaOf(step.measurements?.[cycle]) ?? 0));
}

/** How far a time lies above the takt; what the binary form of a decimal leaves is nothing: 64.6 s are not above 64.6 s. */
export function aboveTaktMs(ms: number, taktSec: number): number {
  return roundTo(ms - taktSec * 1000, 3);
}

/** The fastest possible cycle: every step at its best time. */
export function sumStepMinimums(steps: readonly Recorded[]): number {
  return sum(steps.map((step) => stepStats(step).minMs));
}

/** The mean process time of one cycle. */
export function sumStepAverages(steps: readonly Recorded[]): number {
  return sum(steps.map((step) => stepStats(step).avgMs));
}

/** The same where some steps are still to come in the current recording: they count as in the earlier ones. */
export function sumStepAveragesExpected(steps: readonly Recorded[]): number {
  return sum(steps.map((step) => stepStats(step).avgMs || stepStatsAll(step).avgMs));
}

export function sumStepMinimumsAll(steps: readonly Recorded[]): number {
  return sum(steps.map((step) => stepStatsAll(step).minMs));
}

export function sumStepAveragesAll(steps: readonly Recorded[]): number {
  return sum(steps.map((step) => stepStatsAll(step).avgMs));
}

/** What a cycle would save if every step ran at its best time. */
export function savingsPotentialMs(steps: readonly Recorded[]): number {
  return sumStepAverages(steps) - sumStepMinimums(steps);
}

export function savingsPotentialMsAll(steps: readonly Recorded[]): number {
  return sumStepAveragesAll(steps) - sumStepMinimumsAll(steps);
}

export function savingsPotentialPct(steps: readonly Recorded[]): number {
  return percentOf(savingsPotentialMs(steps), sumStepAverages(steps));
}

export function savingsPotentialPctAll(steps: readonly Recorded[]): number {
  return percentOf(savingsPotentialMsAll(steps), sumStepAveragesAll(steps));
}

function percentOf(part: number, whole: number): number {
  return whole > 0 ? (part / whole) * 100 : 0;
}
