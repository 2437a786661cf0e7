/*
 * Draws the step list of the stopwatch page with the controls that edit it, and keeps no step data
 * itself. An edit goes up as a function from the current plan to the next one: through onPlan as a
 * rule, through onTake where steps disappear. The timing of one step alone lives with the parent
 * too. A row reports its start through onTiming, gets it back as timedSince, and at the stop first
 * writes the difference into the plan and then clears the timing. While locked is set, the
 * controls that add, delete, replace or time steps are not rendered, but names can still be
 * edited.
 */
import { IconChevronDown, IconX } from '@tabler/icons-react';
import { type Dispatch, memo, type Ref, type SetStateAction, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { hasMeasurement } from '../db/slots';
import { CycleSelector } from '../recorder/CycleSelector';
import { useRowBeneathRecorder } from '../recorder/inSight';
import { NewStepField, type TakeTypedStep } from '../recorder/NewStepField';
import { StepNameField } from '../recorder/StepNameField';
import { RunningStepTime, StepTime } from '../recorder/StepTime';
import { forStep } from '../recorder/stepNames';
import { TimingButtons } from '../recorder/TimingButtons';
import { TemplatePicker } from '../recorder/templates/TemplatePicker';
import type { SingleTiming } from '../recorder/useSingleTiming';
import { IconButton } from '../ui/IconButton';
import { onFirstTap } from '../ui/onFirstTap';
import {
  type LocalStep,
  MAX_CYCLES,
  MAX_STEPS,
  type NameStep,
  type StepPlan,
  withAddedStep,
  withCounts,
  withName,
  withoutStep,
  withSingleTime,
  withTemplate,
} from './localSteps';

interface StepsWidgetProps {
  plan: StepPlan;
  onPlan: Dispatch<SetStateAction<StepPlan>>;
  /** For a change that takes steps away: they are offered back. */
  onTake: (change: (plan: StepPlan) => StepPlan) => void;
  nameStep: NameStep;
  /**
   * Passed on to NewStepField, which is not rendered while the list is locked or holds MAX_STEPS
   * steps.
   */
  takeTyped: Ref<TakeTypedStep>;
  /** The recorder runs: the list must keep its steps. */
  locked: boolean;
  /** The position that the recorder is timing; undefined while it doesn't run. */
  runningStep: number | undefined;
  /**
   * The one step being timed alone, by id, and when that began; undefined while there is none.
   * Calling onTiming without an argument brings it back to undefined.
   */
  timing: SingleTiming | undefined;
  onTiming: (timing?: SingleTiming) => void;
  onResetClock: () => void;
  onResetAll: () => void;
}

/**
 * The recorder's step is found by its position, but the step timed alone by its id. Positions are
 * renumbered when a step is deleted, so with an id the timing stays on its own row even if a step
 * above it goes.
 */
export function StepsWidget(props: StepsWidgetProps) {
  const { plan, onPlan, onTake, nameStep, locked, timing, onTiming } = props;
  const { t } = useTranslation('recording');
  const [templatesOpen, setTemplatesOpen] = useState(false);
  // A run hides the picker without resetting templatesOpen, so a picker left open shows again once
  // the lock is lifted.
  const showTemplates = templatesOpen && !locked;

  // The limit is checked inside the updater, against the plan as it is then, so quick taps can't
  // pass MAX_CYCLES. Going from 5 to 6 cycles, withCounts also gives a sixth slot to the steps
  // that have only five. At the limit the same object is returned and nothing changes.
  const addCycle = () =>
    onPlan((current) =>
      current.cycleCount < MAX_CYCLES ? withCounts(current, current.stepCount, current.cycleCount + 1, nameStep) : current,
    );

  return (
    <div className="flex flex-col gap-2 p-4">
      <div className="flex flex-wrap items-start justify-between gap-2">
        <CycleSelector
          currentCycle={plan.selectedCycle}
          totalCycles={plan.cycleCount}
          onSelect={(selectedCycle) => onPlan((current) => ({ ...current, selectedCycle }))}
          onAddCycle={locked ? undefined : addCycle}
        />
        {!locked && (
          <button
            type="button"
            aria-expanded={showTemplates}
            onClick={() => setTemplatesOpen(!templatesOpen)}
            className="btn btn-outline"
          >
            {t('templatePicker.templates')}
            <IconChevronDown size={18} aria-hidden className={`transition-transform ${showTemplates ? 'rotate-180' : ''}`} />
          </button>
        )}
      </div>
      {showTemplates && (
        <TemplatePicker
          onSelect={(names) => {
            // A template replaces the whole list, times included, so it goes through onTake for
            // the old steps to be offered back.
            onTake((current) => withTemplate(current, names));
            setTemplatesOpen(false);
          }}
        />
      )}

      <ul>
        {plan.steps.map((step) => (
          <LocalStepRow
            key={step.id}
            step={step}
            cycle={plan.selectedCycle}
            locked={locked}
            isCurrent={step.nr === props.runningStep}
            timedSince={timing?.stepId === step.id ? timing.startedAt : undefined}
            canTime={timing === undefined}
            onPlan={onPlan}
            onTake={onTake}
            onTiming={onTiming}
            nameStep={nameStep}
          />
        ))}
      </ul>
      {!locked && plan.steps.length < MAX_STEPS && (
        <NewStepField
          label={t('times.addStepPlaceholder')}
          buttonLabel={t('times.addStepAria')}
          onAdd={(name) => onPlan((current) => withAddedStep(current, name, nameStep))}
          takeTyped={props.takeTyped}
        />
      )}
      {!locked && plan.steps.some(({ measurements }) => hasMeasurement(measurements)) && (
        <div className="flex flex-wrap gap-2">
          <button type="button" className="btn btn-plain" onClick={props.onResetClock}>
            {t('times.resetClock')}
          </button>
          <button type="button" className="btn btn-remove font-medium" onClick={props.onResetAll}>
            {t('times.resetAll')}
          </button>
        </div>
      )}
    </div>
  );
}

interface LocalStepRowProps extends Pick<StepsWidgetProps, 'onPlan' | 'onTake' | 'onTiming' | 'nameStep' | 'locked'> {
  step: LocalStep;
  cycle: number;
  isCurrent: boolean;
  /**
   * When the timing of this very step began; undefined in the other rows. It also decides between
   * the running time and the stored lap.
   */
  timedSince: number | undefined;
  /** No step is being timed alone. */
  canTime: boolean;
}

/**
 * The changes to one step in localSteps leave the other step objects as they are. With memo,
 * typing a name therefore redraws just the row concerned, as long as the parent hands down the
 * same callbacks each time.
 */
const LocalStepRow = memo(function LocalStepRow(props: LocalStepRowProps) {
  const { step, cycle, locked, isCurrent, timedSince, canTime, onPlan, onTake, onTiming, nameStep } = props;
  const { t } = useTranslation('recording');
  const row = useRef<HTMLLIElement>(null);
  useRowBeneathRecorder(row, isCurrent);
  // An empty slot gives null. After withWholeCycles has cut the slots, a step may have fewer of
  // them than there are cycles to select, and this is then undefined. Both count as no time.
  const lap = step.measurements[cycle];
  const look = isCurrent ? 'bg-raised font-bold' : '';
  return (
    <li
      ref={row}
      aria-current={isCurrent && 'step'}
      className={`flex items-center gap-2 border-b border-line py-1 last:border-0 ${timedSince === undefined ? look : 'bg-bad/10'}`}
    >
      <StepNameField
        name={step.name}
        position={step.nr + 1}
        placeholder={t('times.stepPlaceholder', { nr: step.nr + 1 })}
        onChange={(text) => onPlan((plan) => withName(plan, step.id, text))}
      />
      {timedSince !== undefined && <RunningStepTime since={timedSince} />}
      {timedSince === undefined && (lap || !locked) && <StepTime lap={lap} />}
      {!locked && (
        <IconButton
          icon={IconX}
          className={`btn-remove ${timedSince === undefined ? '' : 'max-sm:hidden'}`}
          label={forStep(t('times.deleteStepAria', { nr: step.nr + 1 }), step.name)}
          // A double tap would also delete the step that moves up.
          onClick={onFirstTap(() => onTake((plan) => withoutStep(plan, step.id, nameStep)))}
        />
      )}
      {!locked && (
        // A phone that is turned upright keeps the way to stop the clock.
        <div className={`justify-end gap-1 sm:flex sm:w-36 ${timedSince === undefined ? 'hidden' : 'flex'}`}>
          <TimingButtons
            running={timedSince !== undefined}
            start={{
              className: 'btn btn-outline w-full',
              'aria-label': forStep(t('view.measureAria', { nr: step.nr + 1 }), step.name),
              children: t('times.measure'),
              disabled: !canTime,
            }}
            stop={{ className: 'btn btn-danger flex-1', children: 'Stop' }}
            cancelLabel={t('view.cancelMeasureAria')}
            onStart={(startedAt) => onTiming({ stepId: step.id, startedAt })}
            onStop={(at) => {
              // Started at 2000 and stopped at 5500, the step gets 3500 ms. The fallback to at
              // would make it 0 if there were no start. The time lands in the cycle selected at
              // the stop, even if another one was shown at the start.
              onPlan((plan) => withSingleTime(plan, step.id, at - (timedSince ?? at)));
              // Frees the measure buttons of the other rows, which are disabled as long as a
              // timing is set.
              onTiming();
            }}
            onCancel={() => onTiming()}
          />
        </div>
      )}
    </li>
  );
});
