import type { HapticKind } from '../ui/haptics';
import { NOT_TIMED, type RecordedCycle, type RecordedLap } from './types';

/** A tap sooner after the start of a lap is a bounce of the finger. */
export const LAP_DEBOUNCE_MS = 200;

/** The recorder between two events. Times are readings of the monotonic clock. */
export interface RecorderState {
  phase: 'idle' | 'running' | 'paused' | 'done';
  /** The cycle and the step that the next tap closes. */
  cycleIndex: number;
  stepIndex: number;
  cycles: RecordedCycle[];
  /** The laps of the cycle in progress. */
  laps: RecordedLap[];
  /** Both move forward by every pause. */
  startedAt: number;
  lapStartedAt: number;
  /** Where the clock stands while it doesn't run. */
  stoppedAt: number;
}

export const IDLE_STATE: RecorderState = {
  phase: 'idle',
  cycleIndex: 0,
  stepIndex: 0,
  cycles: [],
  laps: [],
  startedAt: 0,
  lapStartedAt: 0,
  stoppedAt: 0,
};

export interface RecorderCounts {
  steps: number;
  cycles: number;
  maxCycles: number;
}

export type RecorderEvent =
  | { type: 'startFailed' | 'softReset' | 'hardReset' | 'again' }
  | { type: 'go' | 'pause' | 'resume' | 'stop'; now: number }
  | { type: 'tap'; now: number; counts: RecorderCounts }
  | { type: 'steps'; before: readonly number[]; after: readonly number[]; counts: RecorderCounts };

export type RecorderEffect =
  | { type: 'haptic'; kind: HapticKind }
  | { type: 'lap'; cycleIndex: number; stepIndex: number; deltaMs: number }
  | { type: 'planCycles'; cycles: number }
  | { type: 'complete'; cycles: RecordedCycle[] };

/** The state after an event and what has to happen outside, in this order. An event that doesn't apply changes nothing. */
export type Transition = [state: RecorderState, effects: RecorderEffect[]];

const haptic = (kind: HapticKind): RecorderEffect => ({ type: 'haptic', kind });

export function isClockRunning({ phase }: RecorderState): boolean {
  return phase === 'running' || phase === 'paused';
}

export function transition(state: RecorderState, event: RecorderEvent): Transition {
  const { phase } = state;
  switch (event.type) {
    case 'go':
      if (phase !== 'idle') return [state, []];
      return [{ ...IDLE_STATE, phase: 'running', startedAt: event.now, lapStartedAt: event.now }, [haptic('heavy')]];
    case 'startFailed':
      return [IDLE_STATE, []];
    case 'tap':
      return phase === 'running' ? tap(state, event.now, event.counts) : [state, []];
    case 'steps':
      return followSteps(state, event.before, event.after, event.counts);
    case 'pause':
      return phase === 'running' ? [{ ...state, phase: 'paused', stoppedAt: event.now }, [haptic('selection')]] : [state, []];
    case 'resume':
      return phase === 'paused' ? resume(state, event.now) : [state, []];
    case 'stop':
      return isClockRunning(state) ? stop(state, event.now) : [state, []];
    case 'softReset':
      return [{ ...IDLE_STATE, cycles: state.cycles, cycleIndex: state.cycles.length }, [haptic('warning')]];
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

function stop(state: RecorderState, now: number): Transition {
  const stoppedAt = state.phase === 'paused' ? state.stoppedAt : now;
  if (state.cycles.length === 0) return [{ ...state, phase: 'idle', stoppedAt }, [haptic('warning')]];
  return [{ ...state, phase: 'done', stoppedAt }, [haptic('warning'), { type: 'complete', cycles: state.cycles }]];
}

function tap(state: RecorderState, now: number, counts: RecorderCounts): Transition {
  const { cycleIndex, stepIndex } = state;
  const deltaMs = now - state.lapStartedAt;
  if (deltaMs < LAP_DEBOUNCE_MS) return [state, []];

  const laps = [...state.laps, { deltaMs }];
  const [next, effects] = closeCycle({ ...state, laps, lapStartedAt: now }, counts);
  return [next, [haptic('medium'), { type: 'lap', cycleIndex, stepIndex, deltaMs }, ...effects]];
}

/** Goes on to the next step, or to the next cycle where every step has its lap. */
function closeCycle(state: RecorderState, counts: RecorderCounts): Transition {
  const { cycleIndex, laps, lapStartedAt } = state;
  if (laps.length < counts.steps) return [{ ...state, stepIndex: laps.length }, []];

  const cycles = [...state.cycles, cycleOf(laps)];
  if (cycleIndex + 1 >= counts.cycles && counts.cycles >= counts.maxCycles)
    return [
      { ...state, phase: 'done', cycles, laps: [], stoppedAt: lapStartedAt },
      [haptic('success'), { type: 'complete', cycles }],
    ];
  const next = { ...state, cycles, laps: [], cycleIndex: cycleIndex + 1, stepIndex: 0 };
  // Behind the last planned cycle one more is planned, so that nobody is interrupted at work.
  return [next, [cycleIndex + 1 < counts.cycles ? haptic('success') : { type: 'planCycles', cycles: counts.cycles + 1 }]];
}

function cycleOf(laps: RecordedLap[]): RecordedCycle {
  return { steps: laps, totalMs: laps.reduce((sum, lap) => sum + lap.deltaMs, 0) };
}

/**
 * The list of steps has changed: every lap stays with its step, and those of deleted ones go. The next lap is that of the
 * step behind the last one timed; the clock runs on.
 */
function followSteps(
  state: RecorderState,
  before: readonly number[],
  after: readonly number[],
  counts: RecorderCounts,
): Transition {
  const places = after.map((step) => before.indexOf(step));
  const follow = (laps: readonly RecordedLap[]) => {
    const moved = places.map((place) => laps[place] ?? NOT_TIMED);
    return moved.slice(0, moved.findLastIndex((lap) => lap !== NOT_TIMED) + 1);
  };
  const cycles = state.cycles.map(({ steps }) => cycleOf(follow(steps))).filter(({ steps }) => steps.length > 0);
  const next = { ...state, cycles, laps: follow(state.laps) };
  if (isClockRunning(state)) return closeCycle(next, counts);
  // With its last timed step a finished run is gone, too.
  return [cycles.length > 0 ? next : { ...next, phase: 'idle' }, []];
}
