import { useLayoutEffect, useState } from 'react';
import { useKeptPage } from '../ui/keptPage';
import { readClock } from './clock';

/** The time since a reading of the monotonic clock, drawn on every frame; undefined while there is no reading. */
export function useElapsed(startedAt: number | undefined): number | undefined {
  const [now, setNow] = useState(() => readClock());
  useKeptPage(startedAt !== undefined, 'running');
  // Read before the screen is drawn: the last reading may be as old as the pause before this start.
  useLayoutEffect(() => {
    if (startedAt === undefined) return;
    let frame = 0;
    const tick = () => {
      setNow(readClock());
      frame = requestAnimationFrame(tick);
    };
    tick();
    return () => cancelAnimationFrame(frame);
  }, [startedAt]);
  return startedAt === undefined ? undefined : Math.max(0, now - startedAt);
}
