import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { triggerHaptic } from '../ui/haptics';
import {
  IDLE_STATE,
  isClockRunning,
  type RecorderCounts,
  type RecorderEffect,
  type RecorderEvent,
  type RecorderState,
  transition,
} from './machine';
import type { CycleRecorderProps } from './types';

interface Host extends RecorderCounts {
  props: CycleRecorderProps;
  onPlanCycles: (cycles: number) => void;
}

/**
 * Runs the recorder's machine: reads the clock, tells the host and the device what happened. The state lives in a
 * reference, so that a tap counts on what the tap before it left, drawn or not.
 */
export function useRecorder(host: Host) {
  const latest = useRef(host);
  // Not while drawing: a tap may come before a new list of steps is drawn to its end, and counts for the one on the screen.
  useLayoutEffect(() => {
    latest.current = host;
  });
  const current = useRef(IDLE_STATE);
  const [state, draw] = useState(IDLE_STATE);
  /** What was recorded of earlier lists of steps since the last press: one that comes back brings its laps back, too. */
  const ofEarlierLists = useRef(new Map<string, RecorderState>());
  /** Tells a start that fails late from the run that came after it. */
  const latestStart = useRef(0);

  const send = useCallback((event: RecorderEvent): boolean => {
    if (event.type !== 'steps') ofEarlierLists.current.clear();
    const [next, effects] = transition(current.current, event);
    const changed = next !== current.current;
    current.current = next;
    // A lap is on its way to the store before the screen is drawn.
    for (const effect of effects) perform(effect, latest.current);
    draw(next);
    return changed;
  }, []);

  /** The clock runs from the moment of the tap; what the host has to prepare follows. */
  const go = useCallback(
    async (now: number) => {
      if (!send({ type: 'go', now })) return;
      const start = ++latestStart.current;
      const { props, steps, cycles } = latest.current;
      try {
        await props.onRecordingStart?.(steps, cycles);
      } catch {
        if (start === latestStart.current) send({ type: 'startFailed' });
      }
    },
    [send],
  );

  const tap = useCallback((now: number) => send({ type: 'tap', now, counts: latest.current }), [send]);

  useNewSteps(host.props.stepIds, (before, after) => {
    const known = ofEarlierLists.current.get(after.join());
    ofEarlierLists.current.set(before.join(), current.current);
    if (!known || isClockRunning(known)) return send({ type: 'steps', before, after, counts: latest.current });
    current.current = known;
    draw(known);
  });
  useNewKey(host.props.resetKey, () => send({ type: 'softReset' }));
  useNewKey(host.props.hardResetKey, () => send({ type: 'hardReset' }));

  const { cycles, cycleIndex, stepIndex, laps } = state;
  const running = isClockRunning(state);
  useEffect(() => {
    latest.current.props.onCyclesChange?.(cycles, running, cycleIndex, stepIndex, laps);
  }, [cycles, running, cycleIndex, stepIndex, laps]);

  return { state, send, go, tap };
}

function perform(effect: RecorderEffect, { props, steps, onPlanCycles }: Host) {
  switch (effect.type) {
    case 'haptic':
      return triggerHaptic(effect.kind);
    case 'lap':
      return props.onStepDone?.(effect.cycleIndex, effect.stepIndex, effect.deltaMs);
    case 'planCycles':
      return props.controlledCycles === undefined ? onPlanCycles(effect.cycles) : props.onSetupChange?.(steps, effect.cycles);
    case 'complete':
      return props.onComplete?.(effect.cycles);
  }
}

/** Calls back when a list of steps has become another one, before that is drawn. */
function useNewSteps(ids: readonly number[] = [], onNewSteps: (before: readonly number[], after: readonly number[]) => unknown) {
  const seen = useRef(ids);
  useLayoutEffect(() => {
    const before = seen.current;
    seen.current = ids;
    // A run may begin before the first steps are there: its laps are theirs.
    if (before.length > 0 && before.join() !== ids.join()) onNewSteps(before, ids);
  });
}

/** Calls back whenever the key gets a new value, not for the value it begins with. */
function useNewKey(key: string | number | undefined, onNewKey: () => void) {
  const seen = useRef(key);
  useEffect(() => {
    if (key !== undefined && key !== seen.current) onNewKey();
    seen.current = key;
  });
}
