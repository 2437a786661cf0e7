import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { triggerHaptic } from '../ui/haptics';
import { IDLE_STATE, isClockRunning, progressOf, type RecorderEffect, type RecorderEvent, transition } from './machine';
import type { CycleRecorderProps } from './types';

interface Host {
  props: CycleRecorderProps;
  stepCount: number;
  cycles: number;
  maxCycles: number;
  onPlanCycles: (cycles: number) => void;
}

/**
 * Runs the recorder's machine: reads the clock, tells the host and the device what happened. The state lives in a
 * reference, so that a tap counts on what the tap before it left, drawn or not.
 */
export function useRecorder(host: Host) {
  const { props, stepCount } = host;
  const steps = useSameList(props.stepIds?.slice(0, stepCount) ?? Array.from({ length: stepCount }, (_, place) => place));
  const latest = useRef({ ...host, steps });
  // Not while drawing: a tap may come before a new list of steps is drawn to its end, and counts for the one on the screen.
  useLayoutEffect(() => {
    latest.current = { ...host, steps };
  });
  const current = useRef(IDLE_STATE);
  const [state, draw] = useState(IDLE_STATE);
  /** Tells a start that fails late from the run that came after it. */
  const latestStart = useRef(0);

  const send = useCallback((event: RecorderEvent): boolean => {
    const [next, effects] = transition(current.current, event, latest.current);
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
      const { props, stepCount, cycles } = latest.current;
      try {
        await props.onRecordingStart?.(stepCount, cycles);
      } catch {
        if (start === latestStart.current) send({ type: 'startFailed' });
      }
    },
    [send],
  );

  const tap = useCallback((now: number) => send({ type: 'tap', now }), [send]);

  useNewKey(props.resetKey, () => send({ type: 'softReset' }));
  useNewKey(props.hardResetKey, () => send({ type: 'hardReset' }));

  const running = isClockRunning(state);
  const progress = useMemo(() => ({ ...progressOf(state, steps), running }), [state, steps, running]);
  // Before anybody can press a button: told after GO of the time before it, the host would take the run for stopped.
  useLayoutEffect(() => {
    const { cycles, cycleIndex, stepIndex, currentLaps } = progress;
    latest.current.props.onCyclesChange?.(cycles, progress.running, cycleIndex, stepIndex, currentLaps);
  }, [progress]);

  return { state, progress, send, go, tap };
}

function perform(effect: RecorderEffect, { props, stepCount, onPlanCycles }: Host) {
  switch (effect.type) {
    case 'haptic':
      return triggerHaptic(effect.kind);
    case 'lap':
      return props.onStepDone?.(effect.cycleIndex, effect.stepIndex, effect.deltaMs);
    case 'planCycles':
      return props.controlledCycles === undefined ? onPlanCycles(effect.cycles) : props.onSetupChange?.(stepCount, effect.cycles);
    case 'complete':
      return props.onComplete?.(effect.cycles);
  }
}

/** The very same list as long as it holds the same ids, so that nothing is drawn anew for it. */
function useSameList(ids: readonly number[]): readonly number[] {
  const key = JSON.stringify(ids);
  return useMemo(() => JSON.parse(key), [key]);
}

/** Calls back whenever the key gets a new value, not for the value it begins with. */
function useNewKey(key: string | number | undefined, onNewKey: () => void) {
  const seen = useRef(key);
  useEffect(() => {
    if (key !== undefined && key !== seen.current) onNewKey();
    seen.current = key;
  });
}
