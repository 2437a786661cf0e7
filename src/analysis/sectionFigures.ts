import { MUDA_TYPES, type MudaTag, type MudaType, type Step, VALUE_CATEGORIES, type ValueCategory } from '../db/types';
import { averageDeltaMs, stepStats, sum } from '../figures/steps';
import { roundTo } from '../lib/format';

export interface TimedStep {
  step: Step;
  avgMs: number;
  minMs: number;
  maxMs: number;
}

/** The steps that took time, in their order. */
export function timedSteps(steps: readonly Step[]): TimedStep[] {
  return steps.map((step) => ({ step, ...stepStats(step) })).filter(({ avgMs }) => avgMs > 0);
}

export interface TimeBar extends TimedStep {
  /** Positions on the track in percent. */
  avgPct: number;
  minPct: number;
  maxPct: number;
  /** The slowest time lies beyond the track. */
  overflows: boolean;
}

/** Every measured step against the longest mean. */
export function timeBars(steps: readonly Step[]): TimeBar[] {
  const measured = steps.map((step) => ({ step, ...stepStats(step) })).filter(({ count }) => count > 0);
  const scale = Math.max(0, ...measured.map(({ avgMs }) => avgMs));
  const position = (ms: number) => (scale > 0 ? Math.min(100, (ms / scale) * 100) : 0);
  return measured.map((bar) => ({
    ...bar,
    avgPct: position(bar.avgMs),
    minPct: position(bar.minMs),
    maxPct: position(bar.maxMs),
    overflows: bar.maxMs > scale,
  }));
}

/** The slowest of the timed steps; of equals the first. */
export function findBottleneck(timed: readonly TimedStep[]): TimedStep | undefined {
  return timed.reduce<TimedStep | undefined>(
    (slowest, step) => (slowest && slowest.avgMs >= step.avgMs ? slowest : step),
    undefined,
  );
}

interface ValueTally {
  groups: { category: ValueCategory | null; count: number; timeMs: number; sharePct: number }[];
  classifiedCount: number;
  totalMs: number;
  valueRatio: number;
}

/** How steps and their time divide among the classes, the unclassified ones last. */
export function tallyValue(steps: readonly Step[]): ValueTally {
  const timeOf = ({ measurements }: Step) => averageDeltaMs(measurements);
  const totalMs = sum(steps.map(timeOf));
  const groups = [...VALUE_CATEGORIES, null].map((category) => {
    const members = steps.filter((step) => (step.valueCategory ?? null) === category);
    const timeMs = sum(members.map(timeOf));
    return { category, count: members.length, timeMs, sharePct: totalMs > 0 ? (timeMs / totalMs) * 100 : 0 };
  });
  return {
    groups,
    classifiedCount: sum(groups.map(({ category, count }) => (category ? count : 0))),
    totalMs,
    valueRatio: (groups.find(({ category }) => category === 'value')?.sharePct ?? 0) / 100,
  };
}

export interface WasteSummary {
  /** Marked types, the most frequent first. */
  counts: { type: MudaType; count: number }[];
  affectedSteps: number;
  sharePct: number;
}

/** Sums up the tags of the given steps; tags of deleted steps no longer count. */
export function summarizeWaste(allTags: readonly MudaTag[], steps: readonly Step[]): WasteSummary {
  const ids = new Set(steps.map(({ id }) => id));
  const tags = allTags.filter(({ stepId }) => ids.has(stepId));
  const affectedSteps = new Set(tags.map(({ stepId }) => stepId)).size;
  return {
    counts: MUDA_TYPES.map((type) => ({ type, count: tags.filter((tag) => tag.type === type).length }))
      .filter(({ count }) => count > 0)
      .sort((a, b) => b.count - a.count),
    affectedSteps,
    sharePct: steps.length > 0 ? roundTo((affectedSteps / steps.length) * 100, 0) : 0,
  };
}
