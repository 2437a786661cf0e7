import { useState } from 'react';
import { clampNumber } from '../../lib/text';
import { cyclesWithoutStep } from '../../recorder/recordedCycles';
import type { CycleRecorderProps } from '../../recorder/types';
import { addMontageSchritt, MAX_STEPS, removeMontageSchritt, setMontage, setMontageCount } from '../edits';
import type { Calculator } from '../useCalculator';
import { cycleMeans, meanSeconds, withLap, withName, withoutMeasurements, withoutStep } from './laps';

export const MIN_CYCLES = 3;
export const MAX_CYCLES = 50;

/** What the assembly panel does to its steps. While a recording runs, only its laps change them. */
export function useAssemblyPanel({ state, change, laps, setLaps, progress, setProgress }: Calculator) {
  const [cycles, setCycles] = useState(5);
  const [cycle, selectCycle] = useState(0);
  /** The one step that is timed alone, since a reading of the monotonic clock. */
  const [measuring, setMeasuring] = useState<{ step: number; since: number } | null>(null);
  /** The steps removed since the last recording, in that order: the recorder still has their laps in its cycles. */
  const [removedSteps, setRemovedSteps] = useState<readonly number[]>([]);
  const [clockResets, setClockResets] = useState(0);
  const [fullResets, setFullResets] = useState(0);
  const stepCount = state.ist.montageSchritte.length;
  const recording = progress.running;

  const planCycles = (count: number) => {
    const planned = clampNumber(count, MIN_CYCLES, MAX_CYCLES);
    setCycles(planned);
    selectCycle((selected) => Math.min(selected, planned - 1));
  };

  const storeLap = (step: number, inCycle: number, deltaMs: number) => {
    const next = withLap(laps, step, inCycle, deltaMs);
    setLaps(next);
    change(setMontage(step, meanSeconds(next.slots[step] ?? [])));
  };

  const dropMeasurements = () => {
    setMeasuring(null);
    selectCycle(0);
    setLaps(withoutMeasurements);
    setRemovedSteps([]);
  };
  const resetAll = () => {
    setFullResets(fullResets + 1);
    dropMeasurements();
  };

  const recorder: CycleRecorderProps = {
    controlledSteps: stepCount,
    controlledCycles: cycles,
    maxSteps: MAX_STEPS,
    maxCycles: MAX_CYCLES,
    resetKey: clockResets,
    hardResetKey: fullResets,
    onRecordingStart: dropMeasurements,
    onStepDone: (inCycle, step, deltaMs) => {
      selectCycle(inCycle);
      storeLap(step, inCycle, deltaMs);
    },
    onComplete: (recorded) => {
      selectCycle(0);
      cycleMeans(recorded).forEach((seconds, step) => {
        change(setMontage(step, seconds));
      });
    },
    // The step count is the calculator's own; a run only plans more cycles.
    onSetupChange: (_, planned) => planCycles(planned),
    onCyclesChange: (recorded, running, cycleIndex, stepIndex, currentLaps) =>
      setProgress({ cycles: recorded, running, cycleIndex, stepIndex, currentLaps }),
  };

  return {
    recording,
    recorder,
    /** The recorder's progress with the laps of the present steps. */
    results: { ...progress, cycles: removedSteps.reduce(cyclesWithoutStep, progress.cycles) },
    cycles,
    planCycles,
    cycle,
    selectCycle,
    canAdd: !recording && stepCount < MAX_STEPS,
    addStep: (name = '') => {
      if (name.trim()) setLaps((current) => withName(current, stepCount, name.trim()));
      change(addMontageSchritt);
    },
    canRemove: !recording && measuring === null && stepCount > 1,
    removeStep: (step: number) => {
      setLaps((current) => withoutStep(current, step));
      setRemovedSteps([...removedSteps, step]);
      change(removeMontageSchritt(step));
    },
    loadTemplate: (names: readonly string[]) => {
      resetAll();
      setLaps({ names: names.slice(0, MAX_STEPS), slots: [] });
      change(setMontageCount(names.length));
    },
    measuring,
    /** Both take the clock's reading at the press. */
    startMeasuring: (step: number, now: number) => setMeasuring({ step, since: now }),
    stopMeasuring: (now: number) => {
      if (!measuring) return;
      storeLap(measuring.step, cycle, now - measuring.since);
      setMeasuring(null);
    },
    cancelMeasuring: () => setMeasuring(null),
    resetClock: () => setClockResets(clockResets + 1),
    resetAll,
  };
}

export type AssemblyPanel = ReturnType<typeof useAssemblyPanel>;
