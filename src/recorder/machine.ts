import type { HapticKind } from '../ui/haptics';
import { NOT_TIMED, type RecordedCycle, type RecordedLap, type RecorderProgress } from './types';

/** A tap sooner after the start of a lap is a bounce of the finger. */
export const LAP_DEBOUNCE_MS = 200;

/** What was timed of one cycle, by the ids of its steps. */
type LapsByStep = ReadonlyMap<number, RecordedLap>;

/** The recorder between two events. Times are readings of the monotonic clock. */
export interface RecorderState {
  phase: 'idle' | 'running' | 'paused' | 'done';
  /** Of every cycle, the last of which may still be in progress. */
  laps: readonly LapsByStep[];
  /** The steps behind the last one timed, as they were then. While one of them is there, its cycle goes on. */
  toCome: readonly number[];
  /** Both move forward by every pause. */
  startedAt: number;
  lapStartedAt: number;
  /** Where the clock stands while it doesn't run. */
  stoppedAt: number;
}

export const IDLE_STATE: RecorderState = {
  phase: 'idle',
  laps: [],
  toCome: [],
  startedAt: 0,
  lapStartedAt: 0,
  stoppedAt: 0,
};

export interface RecorderCounts {
  /** The ids of the steps to be timed, in their order. */
  steps: readonly number[];
  cycles: number;
  maxCycles: number;
}

export type RecorderEvent =
  | { type: 'startFailed' | 'softReset' | 'hardReset' | 'again' }
  | { type: 'go' | 'pause' | 'resume' | 'stop' | 'tap'; now: number };

export type RecorderEffect =
  | { type: 'haptic'; kind: HapticKind }
  | { type: 'lap'; cycleIndex: number; stepIndex: number; deltaMs: number }
  | { type: 'planCycles'; cycles: number }
  | { type: 'complete'; cycles: readonly RecordedCycle[] };

/** The state after an event and what has to happen outside, in this order. An event that doesn't apply changes nothing. */
type Transition = [state: RecorderState, effects: RecorderEffect[]];

const haptic = (kind: HapticKind): RecorderEffect => ({ type: 'haptic', kind });

export function isClockRunning({ phase }: Pick<RecorderState, 'phase'>): boolean {
  return phase === 'running' || phase === 'paused';
}

/** How far the recorder is with these steps: laps of others don't count, until their steps are there again. */
export function progressOf({ laps, toCome }: RecorderState, steps: readonly number[]): Omit<RecorderProgress, 'running'> {
  const all = laps.map((cycle) => cycleOf(cycle, steps));
  const inProgress = toCome.some((step) => steps.includes(step)) ? all.pop() : undefined;
  const currentLaps = inProgress?.steps ?? [];
  // The next lap is that of the step behind the last one timed.
  return {
    cycles: all.filter((cycle) => cycle.steps.length > 0),
    cycleIndex: all.length,
    stepIndex: currentLaps.length,
    currentLaps,
  };
}

/** The last answer for each cycle: whoever draws it sees that it is the same. */
const known = new WeakMap<LapsByStep, { steps: readonly number[]; cycle: RecordedCycle }>();

function cycleOf(laps: LapsByStep, steps: readonly number[]): RecordedCycle {
  const before = known.get(laps);
  if (before?.steps === steps) return before.cycle;
  const timed = steps.slice(0, steps.findLastIndex((step) => laps.has(step)) + 1).map((step) => laps.get(step) ?? NOT_TIMED);
  const cycle = { steps: timed, totalMs: timed.reduce((sum, lap) => sum + lap.deltaMs, 0) };
  known.set(laps, { steps, cycle });
  return cycle;
}

export function transition(state: RecorderState, event: RecorderEvent, counts: RecorderCounts): Transition {
  const { phase } = state;
  switch (event.type) {
    case 'go':
      if (isClockRunning(state)) return [state, []];
      return [{ ...IDLE_STATE, phase: 'running', startedAt: event.now, lapStartedAt: event.now }, [haptic('heavy')]];
    case 'startFailed':
      return [IDLE_STATE, []];
    case 'tap':
      return phase === 'running' ? tap(state, event.now, counts) : [state, []];
    case 'pause':
      return phase === 'running' ? [{ ...state, phase: 'paused', stoppedAt: event.now }, [haptic('selection')]] : [state, []];
    case 'resume':
      return phase === 'paused' ? resume(state, event.now) : [state, []];
    case 'stop':
      return isClockRunning(state) ? stop(state, event.now, counts) : [state, []];
    case 'softReset': {
      const laps = state.laps.slice(0, progressOf(state, counts.steps).cycleIndex);
      return [{ ...IDLE_STATE, laps }, [haptic('warning')]];
    }
    case 'hardReset':
      return [IDLE_STATE, [haptic('warning')]];
    case 'again':
      return phase === 'done' ? [{ ...state, phase: 'idle' }, []] : [state, []];
  }
}

function resume(state: RecorderState, now: number): Transition {
  const pausedMs = now - state.stoppedAt;
  const clock = { startedAt: state.startedAt + pausedMs, lapStartedAt: state.lapStartedAt + pausedMs };
  return [{ ...state, ...clock, phase: 'running' }, [haptic('selection')]];
}

function stop(state: RecorderState, now: number, counts: RecorderCounts): Transition {
  const stoppedAt = state.phase === 'paused' ? state.stoppedAt : now;
  const { cycles } = progressOf(state, counts.steps);
  if (cycles.length === 0) return [{ ...state, phase: 'idle', stoppedAt }, [haptic('warning')]];
  return [{ ...state, phase: 'done', stoppedAt }, [haptic('warning'), { type: 'complete', cycles }]];
}

/** Closes the lap of the current step, and the cycle where no step is behind it. */
function tap(state: RecorderState, now: number, { steps, cycles, maxCycles }: RecorderCounts): Transition {
  const { cycleIndex, stepIndex } = progressOf(state, steps);
  const step = steps[stepIndex];
  const deltaMs = now - state.lapStartedAt;
  if (deltaMs < LAP_DEBOUNCE_MS || step === undefined) return [state, []];

  const cycle = new Map(state.laps[cycleIndex]).set(step, { deltaMs });
  const next = {
    ...state,
    laps: [...state.laps.slice(0, cycleIndex), cycle],
    toCome: steps.slice(stepIndex + 1),
    lapStartedAt: now,
  };
  const effects: RecorderEffect[] = [haptic('medium'), { type: 'lap', cycleIndex, stepIndex, deltaMs }];
  if (next.toCome.length > 0) return [next, effects];
  if (cycleIndex + 1 < cycles) return [next, [...effects, haptic('success')]];
  // Behind the last planned cycle one more is planned, so that nobody is interrupted at work.
  if (cycles < maxCycles) return [next, [...effects, { type: 'planCycles', cycles: cycles + 1 }]];
  const complete: RecorderEffect = { type: 'complete', cycles: progressOf(next, steps).cycles };
  return [{ ...next, phase: 'done', stoppedAt: now }, [...effects, haptic('success'), complete]];
}
