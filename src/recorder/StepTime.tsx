import type { MeasurementSlots } from '../db/types';
import { formatSeconds } from '../i18n/format';
import { useElapsed } from './useElapsed';

/** What a row of steps shows of a step's time: the running one, its lap, or that there is none. */
export function StepTime({ lap, elapsedMs }: { lap?: MeasurementSlots[number]; elapsedMs?: number }) {
  if (elapsedMs !== undefined) {
    return <span className="animate-pulse font-bold text-bad tabular-nums">{formatSeconds(elapsedMs)}</span>;
  }
  return (
    <span className={`tabular-nums ${lap ? 'font-bold text-good' : 'text-soft'}`}>{lap ? formatSeconds(lap.deltaMs) : '--'}</span>
  );
}

/** The time since a reading of the clock. It is drawn again in every frame, and the row around it isn't. */
export function RunningStepTime({ since }: { since: number }) {
  return <StepTime elapsedMs={useElapsed(since) ?? 0} />;
}
