import { readReflections, readSessions, readSteps } from '../db/live';
import { db } from '../db/schema';
import { EMPTY_CALC_STATE, mergeCalcState } from '../figures/calcState';
import { computeMeasuredKpis } from '../figures/cycles';
import { hasCurrentRecording } from '../figures/recordings';
import { cycleFigures, disruption, summarizeSteps } from './sessionFigures';

/** All records that the dashboard and the list below it show, read together so that they are drawn together. */
export function readHomeRecords() {
  return db.transaction('r', [db.sessions, db.steps, db.reflections, db.calcSnapshots], async () => {
    const [sessions, reflections, scenario] = await Promise.all([
      readSessions(),
      readReflections(),
      db.calcSnapshots.orderBy('createdAt').last(),
    ]);
    const newest = sessions[0];
    return {
      sessions,
      steps: newest ? await readSteps(newest.id) : [],
      reflections,
      calcState: scenario && mergeCalcState(scenario.state, EMPTY_CALC_STATE),
    };
  });
}

export type HomeRecords = Awaited<ReturnType<typeof readHomeRecords>>;

/** Everything the dashboard shows. */
export function dashboardData({ sessions, steps, reflections, calcState }: HomeRecords, today: string) {
  const summary = summarizeSteps(steps);
  const cycles = cycleFigures(summary);
  return {
    session: sessions[0],
    sessionCount: sessions.length,
    steps,
    reflections,
    // Newest first, so the one with the lowest id of that day stands last.
    todaysReflection: reflections.findLast(({ date }) => date === today),
    calcState,
    summary,
    cycles,
    measuredKpis: steps.length > 0 ? computeMeasuredKpis(steps) : null,
    hasCurrentData: hasCurrentRecording(steps),
    disruption: disruption(cycles, calcState),
  };
}

export type DashboardData = ReturnType<typeof dashboardData>;
