import { readReflections, readSessions, readSteps } from '../db/live';
import { db } from '../db/schema';
import type { CalcSnapshot } from '../db/types';
import { EMPTY_CALC_STATE, mergeCalcState } from '../figures/calcState';
import { computeMeasuredKpis } from '../figures/cycles';
import { hasCurrentRecording } from '../figures/recordings';
import { cycleFigures, disruption } from './sessionFigures';

/** All records that the dashboard and the list below it show, read together so that they are drawn together. */
export function readHomeRecords() {
  return db.transaction('r', [db.sessions, db.steps, db.reflections, db.calcSnapshots], async () => {
    const [sessions, reflections] = await Promise.all([readSessions(), readReflections()]);
    const newest = sessions[0];
    const [steps, scenarios] = await Promise.all([
      newest ? readSteps(newest.id) : [],
      db.calcSnapshots.orderBy('createdAt').toArray(),
    ]);
    const stateOf = (scenario?: CalcSnapshot) => scenario && mergeCalcState(scenario.state, EMPTY_CALC_STATE);
    const isAboutNewest = ({ state }: CalcSnapshot) => [newest?.id, 0, undefined].includes(state?.linkedSessionId);
    return {
      sessions,
      steps,
      reflections,
      calcState: stateOf(scenarios.at(-1)),
      /** For what is about the newest recording: a scenario linked to another one says nothing about it. */
      ownCalcState: stateOf(scenarios.findLast(isAboutNewest)),
    };
  });
}

export type HomeRecords = Awaited<ReturnType<typeof readHomeRecords>>;

/** Everything the dashboard shows. */
export function dashboardData({ sessions, steps, reflections, calcState, ownCalcState }: HomeRecords, today: string) {
  const cycles = cycleFigures(steps);
  return {
    session: sessions[0],
    sessionCount: sessions.length,
    steps,
    reflections,
    // Newest first, so the one with the lowest id of that day stands last.
    todaysReflection: reflections.findLast(({ date }) => date === today),
    calcState,
    ownCalcState,
    cycles,
    measuredKpis: steps.length > 0 ? computeMeasuredKpis(steps) : null,
    hasCurrentData: hasCurrentRecording(steps),
    disruption: disruption(cycles, ownCalcState),
  };
}

export type DashboardData = ReturnType<typeof dashboardData>;
