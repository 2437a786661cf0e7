import { useMemo, useState } from 'react';
import { useDbQuery, useReflections, useSteps } from '../db/live';
import { db } from '../db/schema';
import { EMPTY_CALC_STATE, mergeCalcState } from '../figures/calcState';
import { computeMeasuredKpis } from '../figures/cycles';
import { hasCurrentRecording } from '../figures/recordings';
import { localDateKey } from '../lib/dates';
import { cycleFigures, disruption, summarizeSteps } from './sessionFigures';

/** Everything the dashboard shows, following every write. */
export function useDashboardData() {
  const [today] = useState(() => localDateKey());
  const session = useDbQuery(() => db.sessions.orderBy('createdAt').last(), []);
  const steps = useSteps(session?.id);
  const sessionCount = useDbQuery(() => db.sessions.count(), [], 0);
  const reflections = useReflections();
  const calcState = useDbQuery(readLatestCalcState);

  const figures = useMemo(() => {
    const summary = summarizeSteps(steps);
    const cycles = cycleFigures(summary);
    return {
      summary,
      cycles,
      measuredKpis: steps.length > 0 ? computeMeasuredKpis(steps) : null,
      hasCurrentData: hasCurrentRecording(steps),
      disruption: disruption(cycles, calcState),
    };
  }, [steps, calcState]);

  // Newest first, so the one with the lowest id of that day stands last.
  const todaysReflection = reflections.findLast(({ date }) => date === today);
  return { session, steps, sessionCount, reflections, todaysReflection, calcState, ...figures };
}

async function readLatestCalcState() {
  const scenario = await db.calcSnapshots.orderBy('createdAt').last();
  return scenario && mergeCalcState(scenario.state, EMPTY_CALC_STATE);
}

export type DashboardData = ReturnType<typeof useDashboardData>;
