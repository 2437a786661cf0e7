import { IconChevronDown, IconChevronRight, IconInfoCircle, IconX } from '@tabler/icons-react';
import { memo, useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { resetMeasurements } from '../db/runs';
import { updateSession } from '../db/sessions';
import { archivedCount, hasMeasurement } from '../db/slots';
import type { Session, Step } from '../db/types';
import { hasCurrentRecording } from '../figures/recordings';
import { drawn } from '../lib/drawn';
import { CountStepper } from '../recorder/CountStepper';
import { CycleRecorder } from '../recorder/CycleRecorder';
import { CycleSelector } from '../recorder/CycleSelector';
import { useGlobalStopwatch } from '../recorder/cycleState';
import { FoldingSection } from '../recorder/FoldingSection';
import type { TakeTypedStep } from '../recorder/NewStepField';
import { ResultsTable } from '../recorder/ResultsTable';
import { SummaryTable } from '../recorder/summary/SummaryTable';
import { saveStepTemplate } from '../recorder/templates/stored';
import { TemplatePicker } from '../recorder/templates/TemplatePicker';
import { NO_PROGRESS, type RecorderProgress } from '../recorder/types';
import { type SingleTiming, useSingleTiming } from '../recorder/useSingleTiming';
import { askConfirm, askText } from '../ui/ask';
import { IconButton } from '../ui/IconButton';
import { useBusyAction } from '../ui/useBusyAction';
import { useDrawnParts } from '../ui/useDrawnParts';
import { useFailureToast } from '../ui/useFailureToast';
import { MIN_SHOWN_CYCLES, measuredCycleCount, RECORDING_VIEW_MAX_STEPS, withRecordingShown } from './derive';
import { RecordingsMenu } from './RecordingsMenu';
import { StepList } from './StepList';
import { useEndNotice } from './useEndNotice';
import { useRun } from './useRun';
import { useStepList } from './useStepList';
import { inOrder } from './writer';

const MIN_CYCLES = 3;
const MAX_CYCLES = 50;
const STEPS_OF_EMPTY_SESSION = 5;

/** With the recorder above them they fill a window. */
const ROWS_IN_WINDOW = 20;

/** Prepares, times and reviews the recordings of a session. Every lap is stored the moment it is taken. */
export function RecordingView({ session, steps: stored }: { session: Session; steps: Step[] }) {
  const { t } = useTranslation(['recording', 'common']);
  const sessionId = session.id;
  const { currentCycle, setCurrentCycle, totalCycles, setTotalCycles } = useGlobalStopwatch();
  const [progress, setProgress] = useState(NO_PROGRESS);
  const [templatesOpen, setTemplatesOpen] = useState(true);
  const [hint, setHint] = useState<string>();
  const [selected, setSelected] = useState<number | null>(null);
  const [softResets, setSoftResets] = useState(0);
  const [hardResets, setHardResets] = useState(0);
  const closeTemplates = useCallback(() => setTemplatesOpen(false), []);
  const takeTypedStep = useRef<TakeTypedStep>(null);
  const list = useStepList(sessionId, stored);
  const { steps, addNamed } = list;
  /** As many as GO would time now. */
  const stepCount = steps.length || STEPS_OF_EMPTY_SESSION;
  const addUnnamed = (count: number) => addNamed(...Array(count).fill(''));
  const { listEnd, followList } = useListEnd(steps);
  const growList = useCallback(
    (name: string) => {
      closeTemplates();
      followList();
      return addNamed(name);
    },
    [closeTemplates, followList, addNamed],
  );
  const [timing, setTiming] = useSingleTiming(steps);
  const startTiming = useCallback(
    (next?: SingleTiming) => {
      if (next) closeTemplates();
      setTiming(next);
    },
    [closeTemplates, setTiming],
  );

  const tellEnd = useEndNotice();
  const endRecorder = () => {
    setSoftResets((count) => count + 1);
    tellEnd(session.prozess);
  };
  const run = useRun(sessionId, endRecorder, list.onLatestRun);
  /** What the steps hold when a run begins is being archived. */
  const measured = run.running ? 0 : measuredCycleCount(steps);
  const shownCycles = Math.max(measured, totalCycles, MIN_SHOWN_CYCLES);
  const archived = archivedCount(steps);
  const hasData = hasCurrentRecording(steps);
  const recording = selected !== null && selected < archived ? selected : null;
  const displayed = useMemo(() => (recording === null ? steps : withRecordingShown(steps, recording)), [steps, recording]);
  const tabCount = recording === null ? shownCycles : Math.max(1, measuredCycleCount(displayed));
  /** GO doesn't wait for the table of all recordings. */
  const summedCycles = useDeferredValue(tabCount);
  const stepNames = useMemo(() => steps.map((step) => step.name), [steps]);
  const stepIds = steps.map(({ id }) => id);
  // First the recorder with the steps in sight, then all steps, then what stands below.
  const drawnParts = useDrawnParts(3, 1);
  const isListWhole = drawnParts > 1;
  const listed = useMemo(() => (isListWhole ? steps : steps.slice(0, ROWS_IN_WINDOW)), [steps, isListWhole]);
  const loadTemplate = useBusyAction(async (names: string[], templateHint?: string) => {
    followList();
    await list.replaceAll(names);
    closeTemplates();
    setHint(templateHint);
  }, 'recording:templatePicker.loadTemplate');
  const saveAsTemplate = useBusyAction(async () => {
    const name = (await askText(t('view.templatePrompt')))?.trim();
    if (name) await saveStepTemplate(name, stepNames);
  }, 'recording:view.saveAsTemplate');
  const resetAll = useBusyAction(async () => {
    if (!askConfirm(t('times.confirmResetAll'))) return;
    setHardResets(hardResets + 1);
    setCurrentCycle(0);
    setTotalCycles(1);
    await inOrder(() => resetMeasurements(sessionId));
  }, 'recording:times.resetAll');
  const addCycle = useCallback(() => {
    const count = Math.max(measured, totalCycles) + 1;
    setTotalCycles(count);
    setCurrentCycle(count - 1);
  }, [measured, totalCycles, setTotalCycles, setCurrentCycle]);

  const TemplatesChevron = templatesOpen ? IconChevronDown : IconChevronRight;
  const lastStep = steps.at(-1);

  return (
    <div className={`flex flex-col gap-4 ${progress.running ? 'is-recording' : ''}`}>
      <CycleRecorder
        controlledSteps={stepCount}
        controlledCycles={shownCycles}
        maxSteps={RECORDING_VIEW_MAX_STEPS}
        maxCycles={MAX_CYCLES}
        stepNames={stepNames}
        stepIds={stepIds}
        hideSaveAsSession
        hideResults
        resetKey={softResets}
        hardResetKey={hardResets}
        disabled={recording !== null || timing !== undefined}
        headerLeft={
          <CountStepper
            label={t('times.stepsLabel')}
            value={stepCount}
            lessDisabled={stepCount <= 1 || hasMeasurement(lastStep?.measurements ?? [])}
            moreDisabled={steps.length >= RECORDING_VIEW_MAX_STEPS}
            onLess={() => (steps.length > 0 ? list.removeLast() : addUnnamed(stepCount - 1))}
            onMore={() => addUnnamed(stepCount + 1 - steps.length)}
          />
        }
        headerRight={
          <CountStepper
            label={t('times.cyclesLabel')}
            value={shownCycles}
            lessDisabled={totalCycles <= MIN_CYCLES}
            moreDisabled={totalCycles >= MAX_CYCLES}
            onLess={() => setTotalCycles(totalCycles - 1)}
            onMore={() => setTotalCycles(totalCycles + 1)}
          />
        }
        onRecordingStart={() => {
          closeTemplates();
          setCurrentCycle(0);
          setTotalCycles(1);
          let isEmpty = steps.length === 0;
          takeTypedStep.current?.((name) => {
            isEmpty = false;
            return addNamed(name);
          });
          return run.start(isEmpty ? list.add(Array(stepCount).fill('')) : undefined);
        }}
        onStepDone={(cycleIndex, stepIndex, deltaMs) => {
          const [stepId = 0, ...toCome] = stepIds.slice(stepIndex);
          run.lap({ stepId, cycle: cycleIndex, deltaMs, toCome });
          setCurrentCycle(cycleIndex);
          setTotalCycles(Math.max(totalCycles, cycleIndex + 1));
        }}
        onSetupChange={(_, cycles) => setTotalCycles(cycles)}
        onComplete={(cycles) => {
          run.finish();
          setTotalCycles(cycles.length);
          setCurrentCycle(0);
        }}
        onCyclesChange={(cycles, running, cycleIndex, stepIndex, currentLaps) => {
          if (!running) run.stopped();
          // The recorder shows the next step first, the lit row follows it by a frame. Every tap would begin a transition anew.
          void drawn().then(() => setProgress({ cycles, running, cycleIndex, stepIndex, currentLaps }));
        }}
      />

      <div className="flex flex-wrap items-start justify-between gap-3">
        <CycleSelector
          currentCycle={currentCycle}
          totalCycles={tabCount}
          onSelect={setCurrentCycle}
          onAddCycle={addCycle}
          disabled={recording !== null}
        />
        <div className="relative ml-auto flex min-h-11 flex-wrap empty:hidden items-center justify-end gap-x-3">
          {(hasData || archived > 0) && (
            <RecordingsMenu
              session={session}
              archived={archived}
              count={archived + (hasData ? 1 : 0)}
              selected={recording}
              onSelect={setSelected}
            />
          )}
          {steps.length > 0 && (
            <span className="text-sm text-soft tabular-nums">
              {t('view.stepsCount', { current: steps.length, max: RECORDING_VIEW_MAX_STEPS })}
            </span>
          )}
        </div>
      </div>

      <StepList
        sessionId={sessionId}
        steps={listed}
        currentCycle={currentCycle}
        runningStep={progress.running ? progress.stepIndex : undefined}
        canMeasure={recording === null}
        timing={timing}
        onTiming={startTiming}
        onRemove={list.remove}
        takeTyped={takeTypedStep}
        onAdd={growList}
      />
      <div ref={listEnd} className="-mt-4 scroll-mb-14" />
      {/* Not during a run: it would come among the steps that are being timed. */}
      {!progress.running && list.offers}

      {drawnParts > 2 && (
        <>
          {steps.length > 0 && (
            <div className="flex flex-wrap gap-2">
              <button type="button" className="btn btn-outline bg-card" onClick={() => saveAsTemplate.run()}>
                {t('view.saveAsTemplate')}
              </button>
              {hasData && (
                <>
                  <button
                    type="button"
                    className="btn btn-plain"
                    // An idle clock that has timed nothing would stand there as before.
                    disabled={!progress.running && progress.cycles.length === 0}
                    onClick={() => setSoftResets(softResets + 1)}
                  >
                    {t('times.resetClock')}
                  </button>
                  <button type="button" className="btn btn-remove font-medium" onClick={() => resetAll.run()}>
                    {t('times.resetAll')}
                  </button>
                </>
              )}
            </div>
          )}

          {progress.cycles.length > 0 && <CycleResults stepNames={stepNames} progress={progress} rowCount={shownCycles} />}
          {(hasData || archived > 0) && <Summary session={session} steps={displayed} totalCycles={summedCycles} />}

          <div className="flex flex-col gap-2">
            <button
              type="button"
              className="btn btn-plain self-start text-ink"
              aria-expanded={templatesOpen && !progress.running}
              disabled={progress.running}
              onClick={() => setTemplatesOpen(!templatesOpen)}
            >
              <TemplatesChevron size={18} aria-hidden />
              {t('templatePicker.templates')}
            </button>
            {templatesOpen && !progress.running && <TemplatePicker onSelect={loadTemplate.run} />}
            {hint && (
              <div className="card flex items-center gap-3 border-primary p-3 text-sm">
                <IconInfoCircle size={20} aria-hidden className="flex-none text-primary" />
                <p className="flex-1">{hint}</p>
                <IconButton icon={IconX} label={t('common:actions.close')} onClick={() => setHint(undefined)} />
              </div>
            )}
          </div>
        </>
      )}
    </div>
  );
}

/**
 * Brings the end of the step list into view once it holds what was just asked for. The buttons beside GO don't ask for
 * it: they would move away from under the finger.
 */
function useListEnd(steps: readonly Step[]) {
  const listEnd = useRef<HTMLDivElement>(null);
  const following = useRef(false);
  const followList = useCallback(() => {
    following.current = true;
  }, []);
  useEffect(() => {
    if (!following.current || steps.length === 0) return;
    following.current = false;
    const calm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    listEnd.current?.scrollIntoView({ block: 'nearest', behavior: calm ? 'auto' : 'smooth' });
  }, [steps]);
  return { listEnd, followList };
}

/** Drawn when there is time: the next tap doesn't wait for a large table. */
const CycleResults = memo(function CycleResults({
  stepNames,
  progress,
  rowCount,
}: {
  stepNames: readonly string[];
  progress: RecorderProgress;
  rowCount: number;
}) {
  const { t } = useTranslation('recording');
  const shown = useDeferredValue(progress);
  return (
    <FoldingSection title={t('times.cycleResults')}>
      <ResultsTable {...shown} stepNames={useDeferredValue(stepNames)} rowCount={rowCount} />
    </FoldingSection>
  );
});

const Summary = memo(function Summary({
  session,
  steps,
  totalCycles,
}: {
  session: Session;
  steps: readonly Step[];
  totalCycles: number;
}) {
  const { t } = useTranslation('recording');
  const report = useFailureToast();
  /** Each entry counts, also while the one before it is still being stored. */
  const store = (changes: Partial<Session>) =>
    updateSession(session.id, changes).catch(() => {
      report();
      return false;
    });
  return (
    <section className="card unseen-rests flex flex-col gap-3 p-4">
      <h2 className="text-xl font-bold">{t('view.table')}</h2>
      <SummaryTable
        steps={useDeferredValue(steps)}
        totalCycles={useDeferredValue(totalCycles)}
        annualSalary={session.annualSalary}
        multiplier={session.multiplier}
        weeklyHours={session.weeklyHours}
        cyclesPerDay={session.cyclesPerDay}
        onSalaryChange={(annualSalary) => store({ annualSalary })}
        onMultiplierChange={(multiplier) => store({ multiplier })}
        onWeeklyHoursChange={(weeklyHours) => store({ weeklyHours })}
        onCyclesPerDayChange={(value) => store({ cyclesPerDay: value || undefined })}
      />
    </section>
  );
});
