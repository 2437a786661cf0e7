import type { TFunction } from 'i18next';
import type { Session, Step } from '../db/types';
import { withItem } from '../lib/list';

export const RECORDING_VIEW_MAX_STEPS = 150;
export const MIN_SHOWN_CYCLES = 5;

/** The largest number of timed cycles that any step holds in its current recording. */
export function measuredCycleCount(steps: readonly Step[]): number {
  return Math.max(0, ...steps.map((step) => step.measurements.filter((slot) => slot != null).length));
}

/**
 * The steps as if this archived recording were the current one. The current one takes its place in the archive, so
 * that figures over all recordings stay the same.
 */
export function withRecordingShown(steps: readonly Step[], recording: number): Step[] {
  return steps.map((step) => {
    const archived = step.previousRecordings ?? [];
    return {
      ...step,
      measurements: archived[recording] ?? step.measurements.map(() => null),
      previousRecordings: withItem(archived, recording, step.measurements, []),
    };
  });
}

/** The stored name of an archived recording, or its number. */
export function recordingName(session: Session | undefined, recording: number, t: TFunction): string {
  return session?.recordingNames?.[recording] || t('view.recordingName', { nr: recording + 1 });
}

/** The names with one of them changed; those before it that have none are ''. */
export function withRecordingName(names: readonly string[] = [], recording: number, name: string): string[] {
  return withItem(names, recording, name, '');
}
