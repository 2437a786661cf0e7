import { startTransition, useEffect, useState } from 'react';
import { followSteps } from '../db/followSteps';
import type { Step } from '../db/types';

interface Answer {
  sessionId: number;
  steps?: Step[];
  failure?: unknown;
}

/** The live steps of a session; undefined until they have been read. A failure to read them fails the screen. */
export function useStoredSteps(sessionId: number): Step[] | undefined {
  const [answer, setAnswer] = useState<Answer>();
  useEffect(() => {
    let isFirst = true;
    return followSteps(
      sessionId,
      (steps) => {
        // The first ones are waited for. What changes later must not hold a tap up, however many steps it redraws.
        if (isFirst) setAnswer({ sessionId, steps });
        else startTransition(() => setAnswer({ sessionId, steps }));
        isFirst = false;
      },
      (failure) => setAnswer({ sessionId, failure }),
    );
  }, [sessionId]);
  if (answer?.sessionId !== sessionId) return undefined;
  if ('failure' in answer) throw answer.failure;
  return answer.steps;
}
