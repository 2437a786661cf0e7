/*
 * Checks the recorder's state machine without a clock or a page: every event brings its own time,
 * so all durations follow from the numbers in the tests. play feeds events through transition,
 * each with the state the one before it left, and gathers the effects. progressOf then reads the
 * last state with the last step list. Step ids matter as much as times here, since laps are kept
 * by id and a changed list alters the progress without any event.
 */
import { expect, test } from 'vitest';
import {
  IDLE_STATE,
  progressOf,
  type RecorderCounts,
  type RecorderEffect,
  type RecorderEvent,
  type RecorderState,
  transition,
} from './machine';

/**
 * Far from both limits, so a test that is about planning or the end of a run sets its own cycles.
 */
const counts: RecorderCounts = { steps: [1, 2], cycles: 5, maxCycles: 50 };

/**
 * Runs events one after the other; gives the last state, how far it is, and what had to happen outside, haptics apart. Between
 * two events the counts may change.
 */
function play(events: (RecorderEvent | Partial<RecorderCounts>)[], from: RecorderState = IDLE_STATE) {
  let state = from;
  let now = counts;
  const effects: RecorderEffect[] = [];
  for (const event of events) {
    // An entry without a type is merged into the counts and never reaches transition, so the state
    // stays the same object.
    if (!('type' in event)) {
      now = { ...now, ...event };
      continue;
    }
    const [next, caused] = transition(state, event, now);
    state = next;
    // Without haptics, at(-1) finds the effect that matters.
    effects.push(...caused.filter((effect) => effect.type !== 'haptic'));
  }
  return { state, effects, progress: progressOf(state, now.steps) };
}

/**
 * The clock starts at 1000, so a first tap at 1300 closes a lap of 300 ms.
 */
const start: RecorderEvent[] = [{ type: 'go', now: 1000 }];
const tap = (now: number): RecorderEvent => ({ type: 'tap', now });
const laps = (effects: RecorderEffect[]) =>
  effects.flatMap((effect) => (effect.type === 'lap' ? [[effect.cycleIndex, effect.stepIndex, effect.deltaMs]] : []));

test('taps close one lap after the other, and a cycle with its last step', () => {
  const { progress, effects } = play([...start, tap(1300), tap(1550), tap(1950)]);
  expect(laps(effects)).toEqual([
    [0, 0, 300],
    [0, 1, 250],
    [1, 0, 400],
  ]);
  expect(progress).toEqual({
    cycleIndex: 1,
    stepIndex: 1,
    cycles: [{ steps: [{ deltaMs: 300 }, { deltaMs: 250 }], totalMs: 550 }],
    currentLaps: [{ deltaMs: 400 }],
  });
});

// The last column is the number of laps accepted. In the last row the pause from 1190 to 9000
// moves the lap's start by 7810 to 8810: the tap at 9005 measures 195 ms and is dropped, the one
// at 9010 measures 200 and counts.
test.each([
  ['199 ms after the start', [tap(1199)], 0],
  ['150 ms after a lap', [tap(1300), tap(1450)], 1],
  ['200 ms after a lap', [tap(1300), tap(1500)], 2],
  ['while the clock stands', [{ type: 'pause', now: 1100 } as const, tap(5000)], 0],
  [
    'soon after a pause, with 200 ms of running time',
    [{ type: 'pause', now: 1190 } as const, { type: 'resume', now: 9000 } as const, tap(9005), tap(9010)],
    1,
  ],
])('a tap %s', (_, events, accepted) => {
  expect(laps(play([...start, ...events]).effects)).toHaveLength(accepted);
});

test('a pause is no part of the lap or of the total', () => {
  // Resuming moves both starts from 1000 to 11000. The stop comes during a second pause, so the
  // clock keeps that pause's 11400 and the total is 400.
  const { state, effects } = play([
    ...start,
    { type: 'pause', now: 1100 },
    { type: 'resume', now: 11100 },
    tap(11300),
    { type: 'pause', now: 11400 },
    { type: 'stop', now: 20000 },
  ]);
  expect(laps(effects)).toEqual([[0, 0, 300]]);
  expect(state.stoppedAt - state.startedAt).toBe(400);
});

test('behind the last planned cycle one more is planned, up to the limit', () => {
  const twoCycles = [1300, 1600].map(tap);
  expect(play([{ cycles: 1 }, ...start, ...twoCycles]).effects.at(-1)).toEqual({ type: 'planCycles', cycles: 2 });

  const full = { cycles: 2, maxCycles: 2 };
  // The tap at 2200 ends the second of two cycles and the run; the one at 2500 meets the phase
  // 'done' and changes nothing.
  const { state, progress, effects } = play([full, ...start, ...[1300, 1600, 1900, 2200, 2500].map(tap)]);
  expect(state.phase).toBe('done');
  expect(progress).toMatchObject({ currentLaps: [], cycles: [{ totalMs: 600 }, { totalMs: 600 }] });
  expect(effects.filter((effect) => effect.type === 'complete')).toHaveLength(1);
  expect(laps(effects)).toHaveLength(4);
});

test('a step added during a cycle belongs to it, one added behind its last lap to the next', () => {
  const more = { steps: [1, 2, 3] };
  // Step 3 arrives while step 2 is still to come, so the tap at 1600 finds it behind step 2 and
  // leaves the cycle open.
  const { progress } = play([...start, tap(1300), more, tap(1600), tap(1900)]);
  expect(progress.cycles[0]?.steps).toHaveLength(3);
  expect(play([...start, tap(1300), tap(1600), more]).progress).toMatchObject({ cycleIndex: 1, stepIndex: 0 });
});

// Columns: the steps before and after the change, the laps left in the open cycle, and the index
// of the next step. Steps 1 and 2 are timed first, or 1 and 3 in the last row, where the new step
// 2 gets a lap of 0.
test.each([
  ['an earlier step is deleted', [1, 2, 3], [2, 3], [250], 1],
  ['the step being timed is deleted', [1, 2, 3], [1, 2], [], 0],
  ['the only timed one is deleted', [1, 2, 3], [3], [], 0],
  ['the steps ahead change places', [1, 2, 3, 4], [1, 2, 4, 3], [300, 250], 2],
  ['one comes before a timed one', [1, 3, 4], [1, 2, 3, 4], [300, 0, 250], 3],
])('each lap stays with its step, and the clock with the step behind, when %s', (_, before, after, inProgress, next) => {
  const { state, progress } = play([{ steps: before }, ...start, tap(1300), tap(1550), { steps: after }]);
  expect(progress.currentLaps.map(({ deltaMs }) => deltaMs)).toEqual(inProgress);
  expect([progress.stepIndex, state.phase, state.lapStartedAt]).toEqual([next, 'running', 1550]);
});

test('deleting the last step that lacks its lap completes the cycle; it comes back with its earlier laps', () => {
  // The first cycle takes 300, 300 and 400 ms, the second 500 and 500 with step 3 still to come.
  // Without step 3 the totals are 600 and 1000.
  const run = [{ steps: [1, 2, 3] }, ...start, ...[1300, 1600, 2000, 2500, 3000].map(tap)];
  const { state, progress } = play([...run, { steps: [1, 2] }]);
  expect(progress).toMatchObject({ cycleIndex: 2, stepIndex: 0, currentLaps: [] });
  expect(progress.cycles.map(({ totalMs }) => totalMs)).toEqual([600, 1000]);
  expect(progressOf(state, [1, 2, 3])).toMatchObject({ cycleIndex: 1, stepIndex: 2, cycles: [{ totalMs: 1000 }] });
});

test('a stop reports complete cycles only, and nothing when there is none', () => {
  const stop: RecorderEvent = { type: 'stop', now: 3000 };
  expect(play([...start, tap(1300), stop])).toMatchObject({ state: { phase: 'idle' }, effects: [{ type: 'lap' }] });

  // The tap at 1900 opens a second cycle, which the report leaves out.
  const { state, effects, progress } = play([...start, tap(1300), tap(1600), tap(1900), stop, { type: 'again' }]);
  expect(effects.at(-1)).toEqual({ type: 'complete', cycles: progress.cycles });
  expect(state.phase).toBe('idle');
  expect(progress.cycles).toMatchObject([{ totalMs: 600 }]);
});

test('resetting the clock keeps the complete cycles until the next start, resetting everything does not', () => {
  const run = play([...start, tap(1300), tap(1600), tap(1900)]).state;
  // Drops the open cycle's lap of 300 ms and keeps the finished cycle before it.
  const soft = play([{ type: 'softReset' }], run);
  expect(soft.state.phase).toBe('idle');
  expect(soft.progress).toMatchObject({ cycleIndex: 1, stepIndex: 0, currentLaps: [], cycles: [{ totalMs: 600 }] });
  expect(play([{ type: 'go', now: 9000 }], soft.state).progress.cycles).toEqual([]);
  expect(play([{ type: 'hardReset' }], run).state).toEqual(IDLE_STATE);
});

test('nothing remains of a run whose start failed, however far it is', () => {
  expect(play([...start, tap(1300), tap(1600), tap(1900), { type: 'startFailed' }]).state).toEqual(IDLE_STATE);
});
