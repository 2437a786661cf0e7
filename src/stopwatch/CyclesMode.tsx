import { startTransition, useCallback, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { changedFields } from '../lib/records';
import { CountStepper } from '../recorder/CountStepper';
import { CycleRecorder } from '../recorder/CycleRecorder';
import { FoldingSection } from '../recorder/FoldingSection';
import type { TakeTypedStep } from '../recorder/NewStepField';
import { ResultsTable } from '../recorder/ResultsTable';
import { displayStepName, goneStepsText } from '../recorder/stepNames';
import type { CostInputs } from '../recorder/summary/figures';
import { SummaryTable } from '../recorder/summary/SummaryTable';
import { NO_PROGRESS } from '../recorder/types';
import { useSingleTiming } from '../recorder/useSingleTiming';
import { useKeptPage } from '../ui/keptPage';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import {
  initialPlan,
  MAX_CYCLES,
  MAX_STEPS,
  MIN_CYCLES,
  readyToRecord,
  type StepPlan,
  stepsMissing,
  withAddedStep,
  withCounts,
  withLap,
  withoutTimes,
  withStepsBack,
  withWholeCycles,
} from './localSteps';
import { StepsWidget } from './StepsWidget';
import { TimesWidgets } from './TimesWidget';

/** Times steps over cycles, on a list of steps that lives as long as the page. */
export function CyclesMode({ ordering }: { ordering: boolean }) {
  const { t } = useTranslation('recording');
  const [untouched] = useState(initialPlan);
  const [plan, setPlan] = useState(untouched);
  const [progress, setProgress] = useState(NO_PROGRESS);
  const wasRunning = useRef(false);
  const [resets, setResets] = useState({ soft: 0, hard: 0 });
  const [costs, setCosts] = useState<CostInputs>({});
  const changed = useMemo(() => changedFields<StepPlan & CostInputs>(untouched, { ...plan, ...costs }), [untouched, plan, costs]);
  useKeptPage(Object.keys(changed).length > 0);
  const { steps, stepCount, cycleCount } = plan;
  const [timing, setTiming] = useSingleTiming(steps);
  const locked = progress.running;

  const nameStep = useCallback((nr: number) => t('times.stepDefault', { nr }), [t]);
  const setCounts = (nextSteps: number, nextCycles: number) =>
    setPlan((current) => withCounts(current, nextSteps, nextCycles, nameStep));
  const shownNames = useMemo(() => steps.map(({ name }) => displayStepName(name, t)), [steps, t]);
  const columnNames = useMemo(
    () => Array.from({ length: stepCount }, (_, position) => shownNames[position] ?? ''),
    [shownNames, stepCount],
  );
  const takeTypedStep = useRef<TakeTypedStep>(null);
  const { offer, offers, withdraw } = useRestoreOffers();
  const latestPlan = useRef(plan);
  latestPlan.current = plan;
  const take = useCallback(
    (change: (plan: StepPlan) => StepPlan) => {
      const before = latestPlan.current;
      const after = change(before);
      setPlan(after);
      const text = goneStepsText(stepsMissing(after, before), before.steps, t);
      offer(text, () => setPlan((current) => withStepsBack(current, before, after)));
    },
    [offer, t],
  );

  const widgets = {
    steps: (
      <section className="card" aria-label={t('times.widgetSteps')}>
        <StepsWidget
          plan={plan}
          onPlan={setPlan}
          onTake={take}
          takeTyped={takeTypedStep}
          nameStep={nameStep}
          locked={locked}
          runningStep={progress.running ? progress.stepIndex : undefined}
          timing={timing}
          onTiming={setTiming}
          onResetClock={() => setResets({ ...resets, soft: resets.soft + 1 })}
          onResetAll={() => {
            setResets({ ...resets, hard: resets.hard + 1 });
            setPlan(withoutTimes);
          }}
        />
      </section>
    ),
    results: (
      <FoldingSection title={t('times.cycleResults')}>
        <ResultsTable {...progress} stepNames={columnNames} rowCount={cycleCount} />
      </FoldingSection>
    ),
    analyse: (
      <FoldingSection title={t('times.analyse')}>
        <div className="px-4 pb-4">
          <SummaryTable
            steps={steps}
            totalCycles={cycleCount}
            {...costs}
            onSalaryChange={(annualSalary) => setCosts({ ...costs, annualSalary })}
            onMultiplierChange={(multiplier) => setCosts({ ...costs, multiplier })}
            onWeeklyHoursChange={(weeklyHours) => setCosts({ ...costs, weeklyHours })}
            onCyclesPerDayChange={(value) => setCosts({ ...costs, cyclesPerDay: value === 0 ? undefined : value })}
          />
        </div>
      </FoldingSection>
    ),
  };

  return (
    <>
      <CycleRecorder
        controlledSteps={stepCount}
        controlledCycles={cycleCount}
        stepNames={shownNames}
        hideResults
        stepIds={steps.map(({ id }) => id)}
        resetKey={resets.soft}
        hardResetKey={resets.hard}
        headerLeft={
          <CountStepper
            label={t('times.stepsLabel')}
            value={stepCount}
            onLess={() => setCounts(stepCount - 1, cycleCount)}
            onMore={() => setCounts(stepCount + 1, cycleCount)}
            lessDisabled={locked || stepCount <= 1}
            moreDisabled={locked || stepCount >= MAX_STEPS}
          />
        }
        headerRight={
          <CountStepper
            label={t('times.cyclesLabel')}
            value={cycleCount}
            onLess={() => setCounts(stepCount, cycleCount - 1)}
            onMore={() => setCounts(stepCount, cycleCount + 1)}
            lessDisabled={locked || cycleCount <= MIN_CYCLES}
            moreDisabled={locked || cycleCount >= MAX_CYCLES}
          />
        }
        onSetupChange={setCounts}
        onRecordingStart={(count) => {
          // It takes the times of all steps anyway.
          withdraw();
          setTiming(undefined);
          takeTypedStep.current?.((name) => setPlan((current) => withAddedStep(current, name, nameStep)));
          setPlan((current) => readyToRecord(current, count, nameStep));
        }}
        onStepDone={(cycle, position, deltaMs) => setPlan((current) => withLap(current, cycle, position, deltaMs))}
        onSaved={() => {
          setPlan(untouched);
          setCosts({});
        }}
        onCyclesChange={(cycles, running, cycleIndex, stepIndex, currentLaps) => {
          if (wasRunning.current && !running) setPlan((current) => withWholeCycles(current, cycles.length));
          wasRunning.current = running;
          // The recorder shows the next step first, the lists around it follow.
          startTransition(() => setProgress({ cycles, running, cycleIndex, stepIndex, currentLaps }));
        }}
      />
      {offers}
      <TimesWidgets widgets={widgets} ordering={ordering} />
    </>
  );
}
