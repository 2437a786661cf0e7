/*
 * Draws a stopwatch for cycles made of steps: a setup panel with GO, then a tap surface with its
 * buttons, then a summary. The run itself lives in useRecorder; the panels here follow from the
 * state and progress it returns, and the buttons send it actions, with the moment of the event
 * where time matters. Step and cycle counts are the host's where it controls them and local state
 * otherwise. Recorded cycles go on to the results table and to the save offer, which sorts them
 * into laps per step and sends a hard reset once they are stored.
 */
import { type MouseEvent, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { readsLikeFive } from '../i18n/countedSteps';
import { formatSeconds, formatStopwatch } from '../i18n/format';
import { clampNumber } from '../lib/format';
import { useKeptPage } from '../ui/keptPage';
import { NumberField } from '../ui/NumberField';
import { onFirstTap } from '../ui/onFirstTap';
import { Spoken } from '../ui/Spoken';
import { bestTotal } from './bestTotal';
import { FoldingSection } from './FoldingSection';
import { DONE_LOOK } from './gradients';
import { keepInSight } from './inSight';
import { LiveReadout } from './LiveReadout';
import { momentOf } from './momentOf';
import { ResultsTable } from './ResultsTable';
import { SaveLapsForm } from './SaveLapsForm';
import { lapsPerStep } from './saveLaps';
import { ProgressBar, TapSurface } from './TapSurface';
import type { CycleRecorderProps, RecordedCycle } from './types';
import { useRecorder } from './useRecorder';
import './recorder.css';

/**
 * The lower bound for the cycles field alone. A missing value counts as 0 and comes out as 3, and
 * 60 comes out as maxCycles, 50 by default.
 */
const MIN_CYCLES = 3;

/** The stopwatch that goes on to the next step at every tap. It keeps its cycles in memory and tells its host all of them. */
export function CycleRecorder(props: CycleRecorderProps) {
  const { controlledSteps, controlledCycles, maxSteps = 20, maxCycles = 50, compact = false } = props;
  const { t } = useTranslation('recording');
  // The initial counts are read at the first render only. A host that wants to change them later
  // has to use the controlled props.
  const [ownSteps, setOwnSteps] = useState(props.initialSteps ?? 5);
  const [ownCycles, setOwnCycles] = useState(props.initialCycles ?? 5);
  // A controlled count wins for as long as it is given. The local one stays underneath and counts
  // again when the prop becomes undefined.
  const steps = controlledSteps ?? ownSteps;
  const cycles = controlledCycles ?? ownCycles;
  // The recorder may change the plan through onPlanCycles. That sets the local count, so it shows
  // nowhere while controlledCycles is given.
  const { state, progress, send, go, tap } = useRecorder({
    props,
    stepCount: steps,
    cycles,
    maxCycles,
    onPlanCycles: setOwnCycles,
  });
  const { running } = progress;
  // With its last timed step a finished run is gone, too.
  const done = state.phase === 'done' && progress.cycles.length > 0;
  // A finished run asks for the page to be kept only where it can still be saved from here.
  useKeptPage(done && !props.hideSaveAsSession, 'stopped');
  // Both indices count from 0: stepIndex 0 with cycleIndex 2 is spoken as step 1, cycle 3.
  const timed = running
    ? `${t('times.stepDefault', { nr: progress.stepIndex + 1 })}, ${t('stopwatch.cycle', { nr: progress.cycleIndex + 1 })}`
    : '';
  const panel = compact ? 'recorder-compact' : '';
  // A compact panel scrolls no further than it must to be seen; the full one is aligned with the
  // top.
  const recorder = useInSight(running, compact ? 'nearest' : 'start');

  // The host gets both counts at every change, the untouched one as it stands.
  const setUp = (nextSteps: number, nextCycles: number) => {
    setOwnSteps(nextSteps);
    setOwnCycles(nextCycles);
    props.onSetupChange?.(nextSteps, nextCycles);
  };

  // This "again" button takes the primary look only where no save button stands above it.
  const again = (
    <div className="grid grid-cols-2 gap-2">
      <button
        type="button"
        className={`btn min-h-12 ${props.hideSaveAsSession ? 'btn-primary' : 'btn-outline bg-card'}`}
        onClick={onFirstTap(() => send({ type: 'again' }))}
      >
        {t('recorder.again')}
      </button>
      <button type="button" className="btn btn-outline min-h-12 bg-card" onClick={onFirstTap(() => send({ type: 'softReset' }))}>
        {t('recorder.reset')}
      </button>
    </div>
  );

  return (
    <>
      <div
        ref={recorder}
        className={`flex flex-col gap-3 ${running ? 'recorder-running' : ''} ${running && !compact ? 'recorder-held' : ''}`}
      >
        <Spoken text={timed} />
        {running && (
          <TapSurface
            progress={progress}
            paused={state.phase === 'paused'}
            steps={steps}
            cycles={cycles}
            className={panel}
            onTap={tap}
          >
            <LiveReadout
              startedAt={state.startedAt}
              lapStartedAt={state.lapStartedAt}
              stoppedAt={state.phase === 'paused' ? state.stoppedAt : undefined}
            />
          </TapSurface>
        )}
        {done && (
          <DonePanel cycles={progress.cycles} totalMs={state.stoppedAt - state.startedAt} planned={cycles} className={panel} />
        )}
        {!running && !done && (
          <div className={`card recorder-surface ${panel}`}>
            <IdlePanel {...props} steps={steps} cycles={cycles} onGo={(event) => go(momentOf(event))} />
          </div>
        )}

        {!running && progress.cycles.length === 0 && controlledSteps === undefined && controlledCycles === undefined && (
          <div className="grid grid-cols-2 gap-3">
            <NumberField
              label={t('recorder.stepsPerCycle')}
              value={steps}
              onChange={(value) => setUp(clampNumber(Math.round(value ?? 0), 1, maxSteps), cycles)}
            />
            <NumberField
              label={t('recorder.numCycles')}
              value={cycles}
              onChange={(value) => setUp(steps, clampNumber(Math.round(value ?? 0), MIN_CYCLES, maxCycles))}
            />
          </div>
        )}

        {running && (
          <div className="recorder-buttons fit-columns gap-2">
            <button
              type="button"
              className="btn btn-outline min-h-12 bg-card px-1"
              // A double tap would set the clock going again at once.
              onClick={onFirstTap((event) => send({ type: state.phase === 'paused' ? 'resume' : 'pause', now: momentOf(event) }))}
            >
              {t(state.phase === 'paused' ? 'recorder.resumeBtn' : 'recorder.pauseBtn')}
            </button>
            <button
              type="button"
              className="btn min-h-12 border-bad bg-card px-1 text-bad hover:bg-raised"
              onClick={(event) => send({ type: 'stop', now: momentOf(event) })}
            >
              {t('recorder.stopBtn')}
            </button>
            <button type="button" className="btn btn-outline min-h-12 bg-card px-1" onClick={() => send({ type: 'softReset' })}>
              {t('recorder.resetBtn')}
            </button>
          </div>
        )}
        {!props.hideSaveAsSession && (
          <SaveOffer
            key={props.hardResetKey}
            isOffered={done}
            cycles={progress.cycles}
            steps={steps}
            stepIds={props.stepIds}
            stepNames={props.stepNames}
            onSaved={() => {
              // The save form calls this within flushSync, so the state after the reset is already
              // rendered when it navigates. The host hears of it after the reset has been sent.
              send({ type: 'hardReset' });
              props.onSaved?.();
            }}
          />
        )}
        {done && again}
      </div>
      {!props.hideResults && (
        <FoldingSection title={t('times.cycleResults')}>
          <ResultsTable
            {...progress}
            stepNames={Array.from({ length: steps }, (_, step) => props.stepNames?.[step] ?? '')}
            rowCount={cycles}
          />
        </FoldingSection>
      )}
    </>
  );
}

/**
 * Brings the panel and its buttons into sight when a run begins or ends, and while it runs after a turn of the phone. One that
 * is held at the top starts and ends there: browsers scroll while one panel gives way to the next, and GO would come to lie
 * under the finger that has just pressed Stop.
 */
function useInSight(running: boolean, block: ScrollLogicalPosition) {
  const recorder = useRef<HTMLDivElement>(null);
  // Stays true once a run has begun. Without it the page would scroll to the recorder as soon as
  // that is mounted.
  const hasRun = useRef(false);
  useLayoutEffect(() => {
    hasRun.current ||= running;
    if (!hasRun.current) return;
    // The panel is looked up at each call, because idle, running and done panels are different
    // elements and a stored one would be stale.
    const show = () => recorder.current?.querySelector('.recorder-surface')?.scrollIntoView({ block });
    // What keepInSight returns becomes the effect's cleanup, so the watching ends when the run
    // does. The effect then runs again with running false and shows the next panel once.
    if (running) return keepInSight(show);
    show();
  }, [running, block]);
  return recorder;
}

interface IdlePanelProps extends CycleRecorderProps {
  steps: number;
  cycles: number;
  onGo: (event: MouseEvent) => void;
}

function IdlePanel({ headerLeft, headerRight, compact, disabled, steps, cycles, onGo }: IdlePanelProps) {
  const { t } = useTranslation('recording');
  const hasHeader = headerLeft !== undefined || headerRight !== undefined;
  // The line below GO reads as a sentence only without a header and when both counts pass
  // readsLikeFive. Otherwise it is bare figures, such as 5 × 10 for five steps and ten cycles.
  const start = (
    <div className="flex flex-col items-center gap-3">
      <button
        type="button"
        className={`btn btn-go recorder-go ${compact ? 'recorder-go-compact' : ''}`}
        disabled={disabled}
        onClick={onGo}
      >
        GO
      </button>
      <span className="text-sm text-soft tabular-nums">
        {hasHeader || !readsLikeFive(steps) || !readsLikeFive(cycles)
          ? `${steps} × ${cycles}`
          : t('recorder.stepsTimesCycles', { steps, cycles })}
      </span>
    </div>
  );
  // With a header on just one side the other cell is still drawn, empty, so that GO remains the
  // middle one of three.
  if (!hasHeader) return <div className="m-auto">{start}</div>;
  return (
    <div className="recorder-setup">
      <div>{headerLeft}</div>
      {start}
      <div>{headerRight}</div>
    </div>
  );
}

interface DonePanelProps {
  cycles: readonly RecordedCycle[];
  /**
   * Taken from two clock readings, the start and the stop of the run, not added up from the
   * cycles.
   */
  totalMs: number;
  planned: number;
  className: string;
}

/**
 * Mounted only when at least one cycle is recorded, so bestTotal has one to choose from.
 */
function DonePanel({ cycles, totalMs, planned, className }: DonePanelProps) {
  const { t } = useTranslation('recording');
  return (
    <div className={`recorder-surface ${className}`} style={DONE_LOOK} role="status">
      <ProgressBar done={cycles.length} planned={planned} />
      <div className="m-auto flex flex-col items-center gap-3 text-center tabular-nums">
        <p className="text-4xl font-bold">{t('recorder.done')}</p>
        <p className="text-xl">{t('recorder.totalTime', { time: formatStopwatch(totalMs) })}</p>
        <p className="text-xl font-bold">{t('recorder.bestCycleTime', { time: formatSeconds(bestTotal(cycles)) })}</p>
      </div>
    </div>
  );
}

interface SaveOfferProps {
  isOffered: boolean;
  cycles: readonly RecordedCycle[];
  steps: number;
  stepIds: readonly number[] | undefined;
  stepNames: readonly string[] | undefined;
  onSaved: () => void;
}

/** What was typed there waits for the next run where one is timed before this one is saved. */
function SaveOffer({ isOffered, cycles, steps, stepIds, stepNames, onSaved }: SaveOfferProps) {
  const { t } = useTranslation('recording');
  // Outlives the finished run: while this is true the form stays mounted and is merely marked
  // hidden when there is nothing to offer. Cancel, a save or a new hardResetKey drops it together
  // with the typed names.
  const [open, setOpen] = useState(false);
  if (open)
    return (
      <div hidden={!isOffered} className="contents">
        <SaveLapsForm
          laps={lapsPerStep(cycles, steps)}
          stepIds={stepIds}
          stepNames={stepNames}
          namesLabel={t('recorder.stepNames')}
          onCancel={() => setOpen(false)}
          onSaved={() => {
            // Closed before the host is told, so that the next finished run begins with the button
            // again and not with an open form.
            setOpen(false);
            onSaved();
          }}
        />
      </div>
    );
  if (!isOffered) return null;
  return (
    <button type="button" className="btn btn-primary min-h-12 w-full" onClick={onFirstTap(() => setOpen(true))}>
      {t('times.saveAsSession')}
    </button>
  );
}
