/*
 * Lists a session's steps and turns what is done in a row into writes to the database or calls to
 * the owner. The steps come from outside, so a new name, place or time shows once the owner passes
 * a new list. The owner also holds which step is timed alone: a row reports its start through
 * onTiming, and stopping or cancelling clears it. One set of actions serves every row through a
 * reference, which lets unchanged rows skip drawing. While the recorder runs, reordering and
 * single timing are shut off.
 */
import { memo, type Ref, type RefObject, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { hasMeasurement } from '../db/slots';
import { sanitizeStepName } from '../db/steps';
import type { Step } from '../db/types';
import { labelled } from '../i18n/format';
import { NewStepField, type TakeTypedStep } from '../recorder/NewStepField';
import { StepRow } from '../recorder/StepRow';
import { displayStepName, forStep, shownSteps } from '../recorder/stepNames';
import { TimingButtons } from '../recorder/TimingButtons';
import { useElapsed } from '../recorder/useElapsed';
import type { SingleTiming } from '../recorder/useSingleTiming';
import { Spoken } from '../ui/Spoken';
import { useFailureToast } from '../ui/useFailureToast';
import { type DragHandlers, type HandleProps, useReorder } from '../ui/useReorder';
import { RECORDING_VIEW_MAX_STEPS } from './derive';
import { dropStep, nudgeStep, renameStep } from './stepOperations';
import { recordTime } from './writer';

const DRAG_SCROLL_EDGE_PX = 80;
const DRAG_SCROLL_STEP_PX = 10;

interface StepListProps {
  sessionId: number;
  steps: readonly Step[];
  /**
   * The cycle under which a time taken of a single step is stored.
   */
  currentCycle: number;
  /** The step that the recorder is timing; undefined while it doesn't run. */
  runningStep: number | undefined;
  /** Whether single steps can be timed. */
  canMeasure: boolean;
  /**
   * The step that is timed alone and when that began; undefined while none is.
   */
  timing: SingleTiming | undefined;
  /**
   * Called with a timing to start one, and without an argument to clear it.
   */
  onTiming: (timing?: SingleTiming) => void;
  /** An answer of false keeps the name in its field. */
  onAdd: (name: string) => unknown;
  onRemove: (step: Step) => void;
  takeTyped: Ref<TakeTypedStep>;
}

/** The steps of a session, to be named, ordered, deleted, timed one by one and added to. */
export const StepList = memo(function StepList(props: StepListProps) {
  const { sessionId, steps, currentCycle, runningStep, canMeasure, timing, onTiming, onAdd, onRemove, takeTyped } = props;
  const { t } = useTranslation('recording');
  const reportFailure = useFailureToast();
  // Compared with undefined because the first step has index 0, which a plain truth test would
  // take for a recorder at rest.
  const running = runningStep !== undefined;
  const [newPlace, setNewPlace] = useState('');
  // Announces where a moved step has ended up: number 3 in a list of five is read as its name with
  // 3 / 5. It looks in the list that the move resolves to, as the steps passed in may still have
  // the old order. Where the move gives no list, nothing is said; where it fails, a toast reports
  // it.
  const tellPlace = (id: number, moved: Promise<Step[] | undefined>) =>
    moved.then((list = []) => {
      const step = shownSteps(list, t).find((step) => step.id === id);
      if (step) setNewPlace(labelled(step.name, `${step.nr} / ${list.length}`));
    }, reportFailure);
  // Dropping names the step that was aimed at, nudging a direction; both end in the same
  // announcement.
  const { taken, under, dragging, handle } = useReorder<number>(
    (id, target) => tellPlace(id, dropStep(sessionId, id, target)),
    (id, direction) => tellPlace(id, nudgeStep(sessionId, id, direction)),
  );
  useDragScroll(taken !== undefined);

  // Clears the timing before the write, so the other rows are free at once and don't wait for the
  // disk. If storing fails, a toast says so, and the clock isn't brought back.
  const saveTiming = async (step: Step, deltaMs: number) => {
    onTiming();
    if (!(await recordTime({ sessionId, stepId: step.id, cycle: currentCycle, deltaMs }))) reportFailure();
  };
  const actions: StepActions = {
    rename: async (step, name) => {
      const stored = await renameStep(step.id, name);
      if (!stored) reportFailure();
      // The row gets the cleaned name, as it will be displayed, and not what was typed. A false
      // passes through unchanged.
      return stored && displayStepName(sanitizeStepName(name), t);
    },
    remove: onRemove,
    measure: (step, startedAt) => onTiming({ stepId: step.id, startedAt }),
    saveTiming,
    cancelTiming: () => onTiming(),
  };
  const latest = useRef(actions);
  // Renewed at each drawing. A row that was skipped still reaches the newest functions this way,
  // and so stores its time under the current cycle and not the one it was last drawn with.
  latest.current = actions;

  return (
    <section className="card p-1.5">
      <ol>
        {steps.map((step, index) => (
          <StepLine
            key={step.id}
            step={step}
            position={index + 1}
            currentCycle={currentCycle}
            isCurrent={index === runningStep}
            canReorder={!running && !hasMeasurement(step.measurements)}
            isDragOver={step.id === under}
            isTaken={step.id === taken}
            locked={running}
            canMeasure={canMeasure && !running}
            timedSince={timing?.stepId === step.id ? timing.startedAt : undefined}
            otherIsTimed={timing !== undefined && timing.stepId !== step.id}
            actions={latest}
            dragging={dragging}
            handle={handle}
          />
        ))}
      </ol>
      <Spoken text={newPlace} />
      {steps.length < RECORDING_VIEW_MAX_STEPS && (
        <NewStepField
          label={t('times.addStepPlaceholder')}
          buttonLabel={t('view.addStepAria')}
          className={`p-1.5 ${steps.length > 0 ? 'mt-1 border-t border-line pt-2' : ''}`}
          onAdd={onAdd}
          takeTyped={takeTyped}
        />
      )}
    </section>
  );
});

/**
 * What a row can ask of the list. The same set serves all rows, so the step is passed along where
 * it matters.
 */
interface StepActions {
  /** Resolves to the name as the list will show it, or to false where it was not stored. */
  rename: (step: Step, name: string) => Promise<string | false>;
  remove: (step: Step) => void;
  /** Takes the clock's reading at the press. */
  measure: (step: Step, startedAt: number) => void;
  /**
   * Takes a length, not a reading of the clock: started at 1000 and stopped at 3500 gives 2500.
   * Should the start be missing, the row passes 0.
   */
  saveTiming: (step: Step, deltaMs: number) => void;
  cancelTiming: () => void;
}

interface StepLineProps {
  step: Step;
  position: number;
  currentCycle: number;
  /**
   * A flag for each row in place of the running index: when the recorder moves on, it changes for
   * the old and the new row, and the others compare as equal.
   */
  isCurrent: boolean;
  canReorder: boolean;
  isDragOver: boolean;
  isTaken: boolean;
  locked: boolean;
  canMeasure: boolean;
  /**
   * When this row's own timing began; undefined in every other row.
   */
  timedSince: number | undefined;
  otherIsTimed: boolean;
  /** In a reference, so that a lap redraws only the rows that it changes. */
  actions: RefObject<StepActions>;
  dragging: (id: number) => DragHandlers;
  handle: (id: number, isTaken: boolean) => HandleProps;
}

/**
 * Takes out the props that need handling here; whatever is left in row goes on to StepRow as it
 * is.
 */
const StepLine = memo(function StepLine(props: StepLineProps) {
  const { step, actions, dragging, handle, isDragOver, isTaken, canMeasure, timedSince, otherIsTimed, ...row } = props;
  const { t } = useTranslation('recording');
  // Hooks can't be called on a condition, so rows that aren't timed call this too, with undefined.
  const elapsed = useElapsed(timedSince);
  return (
    <li
      aria-current={row.isCurrent && 'step'}
      className="reveal-host unseen-skipped border-line [contain-intrinsic-size:auto_3rem] not-first:border-t"
    >
      <StepRow
        {...row}
        step={step}
        isMeasuring={timedSince !== undefined}
        measureElapsedMs={elapsed}
        onNameChange={(name) => actions.current.rename(step, name)}
        onDelete={() => actions.current.remove(step)}
        {...dragging(step.id)}
        handle={handle(step.id, isTaken)}
        isDragOver={isDragOver || isTaken}
      >
        {canMeasure && (
          // A phone that is turned upright keeps the way to stop the clock.
          <span className={`flex-none gap-1 ${timedSince === undefined ? 'hidden sm:flex' : 'flex'}`}>
            <TimingButtons
              running={timedSince !== undefined}
              start={{
                className: 'btn btn-plain reveal',
                'aria-label': forStep(t('view.measureAria', { nr: row.position }), step.name),
                children: t('times.measure'),
                disabled: otherIsTimed,
              }}
              stop={{
                className: 'btn btn-danger',
                'aria-label': labelled(t('view.stop'), t('view.stopMeasureAria', { nr: row.position })),
                children: t('view.stop'),
              }}
              cancelLabel={t('view.cancelMeasureAria')}
              onStart={(at) => actions.current.measure(step, at)}
              onStop={(at) => actions.current.saveTiming(step, at - (timedSince ?? at))}
              onCancel={() => actions.current.cancelTiming()}
            />
          </span>
        )}
      </StepRow>
    </li>
  );
});

/** Scrolls the page while a step is dragged along the window's top or bottom edge. */
function useDragScroll(dragging: boolean) {
  useEffect(() => {
    // Without a drag nothing is listened to, so dragging something else over the page doesn't
    // scroll it.
    if (!dragging) return;
    const scroll = (event: globalThis.DragEvent) => {
      // The browser repeats the event while the pointer rests, so the page keeps moving at the
      // edge. In a window 800 px high, a pointer at 79 scrolls up by 10 and one at 721 down by 10;
      // from 80 to 720 nothing happens.
      if (event.clientY < DRAG_SCROLL_EDGE_PX) window.scrollBy(0, -DRAG_SCROLL_STEP_PX);
      else if (event.clientY > window.innerHeight - DRAG_SCROLL_EDGE_PX) window.scrollBy(0, DRAG_SCROLL_STEP_PX);
    };
    // Set on the document, where the event arrives from whichever element lies under the pointer.
    document.addEventListener('dragover', scroll);
    return () => document.removeEventListener('dragover', scroll);
  }, [dragging]);
}
