/*
 * Holds the state of the assembly panel and turns its actions into changes of the calculator. Step
 * times live in the calculator's state, names and laps in a parallel list, so adding, removing or
 * loading steps has to change both in step. Laps arrive either from the recorder, which runs
 * through all steps, or from a single step timed alone, and both go through send. Removed or
 * replaced steps can be brought back through offers, which are withdrawn when a recording starts.
 */
import { useRef, useState } from 'react';
import { countedSteps } from '../../i18n/countedSteps';
import { useDomainTranslation } from '../../i18n/domain';
import { clampNumber } from '../../lib/format';
import { placeBack } from '../../lib/list';
import type { TakeTypedStep } from '../../recorder/NewStepField';
import type { CycleRecorderProps } from '../../recorder/types';
import { useKeptPage } from '../../ui/keptPage';
import {
  addMontageSchritt,
  MAX_STEPS,
  putBackMontage,
  putBackMontageSchritt,
  removeMontageSchritt,
  setMontageCount,
} from '../edits';
import type { Calculator } from '../useCalculator';
import { usePartOffers } from '../usePartOffers';
import { hasLaps, NO_LAPS, withName, withOtherSteps, withoutMeasurements, withoutStep, withStepBack } from './laps';

export const MIN_CYCLES = 3;
export const MAX_CYCLES = 50;

/** What the assembly panel does to its steps. While a recording runs, only its laps change them. */
export function useAssemblyPanel({ state, isDemo, change, laps, changeLaps, progress, send }: Calculator) {
  const [cycles, setCycles] = useState(5);
  const [cycle, selectCycle] = useState(0);
  /** The one step that is timed alone, since a reading of the monotonic clock. */
  const [measuring, setMeasuring] = useState<{ step: number; since: number } | null>(null);
  /** So many has each cycle of the recording, though another window may add more meanwhile. */
  const [recordedSteps, setRecordedSteps] = useState(0);
  // Only a change of these two counters matters: they go to the recorder as resetKey and
  // hardResetKey, so each reset has to produce a new value.
  const [clockResets, setClockResets] = useState(0);
  const [fullResets, setFullResets] = useState(0);
  // A name alone is enough here, even when nothing has been timed yet.
  useKeptPage(hasLaps(laps) || laps.some(({ name }) => name));
  const { t } = useDomainTranslation(['calculator', 'session']);
  const { offer, offers, withdraw } = usePartOffers(isDemo);
  const takeTypedStep = useRef<TakeTypedStep>(null);
  const stepCount = state.ist.montageSchritte.length;
  // laps has an entry for each place a step can take, so only the first stepCount entries are
  // steps that exist.
  const steps = laps.slice(0, stepCount);
  // Updated in each render, so that an offer accepted later sees the steps of that moment and not
  // those of the render in which it was made.
  const latestSteps = useRef(steps);
  latestSteps.current = steps;
  const recording = progress.running;

  const planCycles = (count: number) => {
    const planned = clampNumber(count, MIN_CYCLES, MAX_CYCLES);
    setCycles(planned);
    // Cycles count from 0, so the last one is planned - 1: going from 8 planned cycles to 7 moves
    // a selected 7 to 6.
    selectCycle((selected) => Math.min(selected, planned - 1));
  };

  // Names survive this, as only the slots are emptied. A single measurement under way is given up
  // too, or its stop would write a lap into the emptied list.
  const dropMeasurements = () => {
    setMeasuring(null);
    selectCycle(0);
    changeLaps(withoutMeasurements);
  };
  const resetAll = () => {
    setFullResets(fullResets + 1);
    dropMeasurements();
  };

  const addStep = (name: string) => {
    // stepCount is the first free place and becomes the index of the new step. A blank name is not
    // stored, so that step is called by its position.
    if (name.trim()) changeLaps((current) => withName(current, stepCount, name.trim()));
    change(addMontageSchritt);
  };

  const recorder: CycleRecorderProps = {
    controlledSteps: recording ? recordedSteps : stepCount,
    controlledCycles: cycles,
    maxSteps: MAX_STEPS,
    maxCycles: MAX_CYCLES,
    stepIds: steps.map(({ id }) => id),
    resetKey: clockResets,
    hardResetKey: fullResets,
    // Starts from the recorder's own count. A name still in the field for new steps becomes one
    // more step, so 4 steps turn into 5 before the first lap. Old measurements go last, and the
    // names stay.
    onRecordingStart: (count) => {
      // It takes the times of all steps anyway.
      withdraw();
      setRecordedSteps(count);
      takeTypedStep.current?.((name) => {
        addStep(name);
        setRecordedSteps(count + 1);
      });
      dropMeasurements();
    },
    // The selection follows the recording, so the panel shows the cycle in which the latest lap
    // fell.
    onStepDone: (inCycle, step, deltaMs) => {
      selectCycle(inCycle);
      send({ type: 'lap', step, cycle: inCycle, deltaMs });
    },
    onComplete: () => selectCycle(0),
    // Saving clears names as well as laps, unlike dropMeasurements.
    onSaved: () => changeLaps(() => NO_LAPS),
    // The step count is the calculator's own; a run only plans more cycles.
    onSetupChange: (_, planned) => planCycles(planned),
    onCyclesChange: (recorded, running, cycleIndex, stepIndex, currentLaps) =>
      send({ type: 'progress', progress: { cycles: recorded, running, cycleIndex, stepIndex, currentLaps } }),
  };

  return {
    recording,
    recorder,
    cycles,
    planCycles,
    cycle,
    selectCycle,
    canAdd: !recording && stepCount < MAX_STEPS,
    addStep,
    takeTypedStep,
    /** What was taken away may be brought back. */
    offers,
    canRemove: !recording && measuring === null && stepCount > 1,
    // Takes the step out of both lists, so that the later steps keep their own names and laps. A
    // step without name, slots and time leaves nothing to bring back, so no offer is made for it.
    removeStep: (step: number) => {
      changeLaps((current) => withoutStep(current, step));
      change(removeMontageSchritt(step));
      const removed = steps[step];
      const isEmpty = !removed?.name && !removed?.slots.length && !state.ist.montageSchritte[step];
      if (!removed || isEmpty) return;
      offer(removed.name || t('calc.stopwatch.stepName', { n: step + 1 }), () => {
        // Steps may have been added since the removal, so room is checked when the offer is
        // accepted and not when it is made.
        if (latestSteps.current.length >= MAX_STEPS) throw new Error('There is no room for the step');
        const place = placeBack(removed, steps, latestSteps.current);
        changeLaps((current) => withStepBack(current, place, removed));
        // This state is the one from before the removal and still holds the step's time at its old
        // index, step; place is where it goes now.
        change(putBackMontageSchritt(place, step, state));
      });
    },
    loadTemplate: (names: readonly string[]) => {
      setMeasuring(null);
      selectCycle(0);
      // The new steps get new ids, so laps of the old ones are not taken for theirs.
      changeLaps((current) => withOtherSteps(current, names));
      change(setMontageCount(names.length));
      offer(countedSteps(t, 'session:value.steps', { count: stepCount }), () => {
        // laps and state are those of the render in which the template was chosen, so names,
        // measurements and times come back together, and whatever was changed since is replaced.
        changeLaps(() => laps);
        change(putBackMontage(state));
      });
    },
    measuring,
    /** Both take the clock's reading at the press. */
    startMeasuring: (step: number, now: number) => setMeasuring({ step, since: now }),
    // The lap goes to the cycle selected at the stop, not at the start. Readings are in
    // milliseconds: from 12,000 to 15,500 makes a lap of 3,500. Without a running measurement
    // nothing happens.
    stopMeasuring: (now: number) => {
      if (!measuring) return;
      send({ type: 'lap', step: measuring.step, cycle, deltaMs: now - measuring.since });
      setMeasuring(null);
    },
    cancelMeasuring: () => setMeasuring(null),
    // Leaves this hook's own laps and names alone and only signals the recorder, whereas resetAll
    // also drops the measurements here.
    resetClock: () => setClockResets(clockResets + 1),
    resetAll,
  };
}

export type AssemblyPanel = ReturnType<typeof useAssemblyPanel>;
