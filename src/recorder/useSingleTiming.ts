import { useState } from 'react';

/** A step that is timed alone, and the reading of the clock at which that began. */
export interface SingleTiming {
  stepId: number;
  startedAt: number;
}

/** Which of these steps is timed alone. One that was deleted is no longer timed, and must not keep the others from it. */
export function useSingleTiming(steps: readonly { id: number }[]) {
  const [begun, setTiming] = useState<SingleTiming>();
  const timing = steps.some(({ id }) => id === begun?.stepId) ? begun : undefined;
  return [timing, setTiming] as const;
}
