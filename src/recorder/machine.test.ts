import { expect, test } from 'vitest';
import {
  IDLE_STATE,
  type RecorderCounts,
  type RecorderEffect,
  type RecorderEvent,
  type RecorderState,
  transition,
} from './machine';

/** Runs events one after the other; gives the last state and what had to happen outside, haptics apart. */
function play(events: RecorderEvent[], from: RecorderState = IDLE_STATE) {
  let state = from;
  const effects: RecorderEffect[] = [];
  for (const event of events) {
    const [next, caused] = transition(state, event);
    state = next;
    effects.push(...caused.filter((effect) => effect.type !== 'haptic'));
  }
  return { state, effects };
}

const counts: RecorderCounts = { steps: 2, cycles: 5, maxCycles: 50 };
const start: RecorderEvent[] = [{ type: 'go', now: 1000 }];
const tap = (now: number, changed: Partial<RecorderCounts> = {}): RecorderEvent => ({
  type: 'tap',
  now,
  counts: { ...counts, ...changed },
});
const laps = (effects: RecorderEffect[]) =>
  effects.flatMap((effect) => (effect.type === 'lap' ? [[effect.cycleIndex, effect.stepIndex, effect.deltaMs]] : []));

test('taps close one lap after the other, and a cycle with its last step', () => {
  const { state, effects } = play([...start, tap(1300), tap(1550), tap(1950)]);
  expect(laps(effects)).toEqual([
    [0, 0, 300],
    [0, 1, 250],
    [1, 0, 400],
  ]);
  expect(state).toMatchObject({
    phase: 'running',
    cycleIndex: 1,
    stepIndex: 1,
    cycles: [{ steps: [{ deltaMs: 300 }, { deltaMs: 250 }], totalMs: 550 }],
    laps: [{ deltaMs: 400 }],
  });
});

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
  const twoCycles = [tap(1300, { cycles: 1 }), tap(1600, { cycles: 1 })];
  expect(play([...start, ...twoCycles]).effects.at(-1)).toEqual({ type: 'planCycles', cycles: 2 });

  const full = { cycles: 2, maxCycles: 2 };
  const { state, effects } = play([...start, ...[1300, 1600, 1900, 2200].map((now) => tap(now, full)), tap(2500, full)]);
  expect(state).toMatchObject({ phase: 'done', laps: [], cycles: [{ totalMs: 600 }, { totalMs: 600 }] });
  expect(effects.filter((effect) => effect.type === 'complete')).toHaveLength(1);
  expect(laps(effects)).toHaveLength(4);
});

test('a step added during a cycle belongs to it', () => {
  const { state } = play([...start, tap(1300), tap(1600, { steps: 3 }), tap(1900, { steps: 3 })]);
  expect(state.cycles[0]?.steps).toHaveLength(3);
});

const steps = (before: number[], after: number[]): RecorderEvent => ({
  type: 'steps',
  before,
  after,
  counts: { ...counts, steps: after.length },
});
const ofThree = { steps: 3 };

test.each([
  ['an earlier step is deleted', [1, 2, 3], [2, 3], [250], 1],
  ['the step being timed is deleted', [1, 2, 3], [1, 2], [], 0],
  ['the only timed one is deleted', [1, 2, 3], [3], [], 0],
  ['the steps ahead change places', [1, 2, 3, 4], [1, 2, 4, 3], [300, 250], 2],
  ['one comes back before a timed one', [1, 3, 4], [1, 2, 3, 4], [300, 0, 250], 3],
])('each lap stays with its step, and the clock with the step behind, when %s', (_, before, after, inProgress, next) => {
  const run = [...start, tap(1300, ofThree), tap(1550, ofThree), steps(before, after)];
  const { state } = play(run);
  expect(state.laps.map(({ deltaMs }) => deltaMs)).toEqual(inProgress);
  expect(state).toMatchObject({ phase: 'running', stepIndex: next, lapStartedAt: 1550 });
});

test('deleting the last step that lacks its lap completes the cycle, and takes its laps out of the earlier ones', () => {
  const firstCycle = [1300, 1600, 2000].map((now) => tap(now, ofThree));
  const { state } = play([...start, ...firstCycle, tap(2500, ofThree), tap(3000, ofThree), steps([1, 2, 3], [1, 2])]);
  expect(state).toMatchObject({ cycleIndex: 2, stepIndex: 0, laps: [], cycles: [{ totalMs: 600 }, { totalMs: 1000 }] });
});

test('a finished run is gone with its last timed step', () => {
  const run = [...start, tap(1300), tap(1600), { type: 'stop', now: 2000 } as const];
  expect(play([...run, steps([1, 2], [2])]).state).toMatchObject({ phase: 'done', cycles: [{ totalMs: 300 }] });
  expect(play([...run, steps([1, 2], [3])]).state).toMatchObject({ phase: 'idle', cycles: [] });
});

test('a stop reports complete cycles only, and nothing when there is none', () => {
  const stop: RecorderEvent = { type: 'stop', now: 3000 };
  expect(play([...start, tap(1300), stop])).toMatchObject({ state: { phase: 'idle' }, effects: [{ type: 'lap' }] });

  const { state, effects } = play([...start, tap(1300), tap(1600), tap(1900), stop, { type: 'again' }]);
  expect(effects.at(-1)).toEqual({ type: 'complete', cycles: state.cycles });
  expect(state).toMatchObject({ phase: 'idle', cycles: [{ totalMs: 600 }] });
});

test('resetting the clock keeps the complete cycles until the next start, resetting everything does not', () => {
  const run = play([...start, tap(1300), tap(1600), tap(1900)]).state;
  const soft = play([{ type: 'softReset' }], run).state;
  expect(soft).toMatchObject({ phase: 'idle', cycleIndex: 1, stepIndex: 0, laps: [] });
  expect(soft.cycles).toHaveLength(1);
  expect(play([{ type: 'go', now: 9000 }], soft).state.cycles).toEqual([]);
  expect(play([{ type: 'hardReset' }], run).state).toEqual(IDLE_STATE);
});

test('nothing remains of a run whose start failed, however far it is', () => {
  expect(play([...start, tap(1300), tap(1600), tap(1900), { type: 'startFailed' }]).state).toEqual(IDLE_STATE);
});
