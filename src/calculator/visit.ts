import { hasMeasurement } from '../db/slots';
import type { CalcInputs, CalcState, Step } from '../db/types';
import { isDemoCalcState, withoutDemo, withoutTargetSteps } from '../figures/calcState';
import { roundTo } from '../lib/format';
import { bestTotal } from '../recorder/bestTotal';
import { NO_PROGRESS, type RecorderProgress } from '../recorder/types';
import { type AssemblyLaps, hasLaps, meanSeconds, NO_LAPS, withCycles, withLap, withoutStep } from './assembly/laps';
import { type CalcEdit, putBackMontage, type RecordingFigures, recordingFigures, setField, setMontage } from './edits';

/** What the calculator knows of the linked recording. */
export interface KnownRecording {
  sessionId: number;
  /** What it said when the state last took it over. Absent while that is still to be done, after linking it. */
  figures?: RecordingFigures;
}

/** Everything that the calculator works on while it is open. */
export interface Visit {
  state: CalcState;
  /** Absent where the state came as a whole: it has figures of its own beside its link. */
  recording?: KnownRecording;
  laps: AssemblyLaps;
  progress: RecorderProgress;
  /** Counts how often the steps were replaced: what was measured before belongs to others. */
  revision: number;
}

export type VisitEvent =
  /** Entered here, or changed by a button. */
  | { type: 'typed'; edit: CalcEdit }
  | { type: 'lap'; step: number; cycle: number; deltaMs: number }
  | { type: 'laps'; change: (laps: AssemblyLaps) => AssemblyLaps }
  | { type: 'progress'; progress: RecorderProgress }
  /** A scenario, the demo or what was there before takes the place of everything. */
  | { type: 'replaced'; edit: CalcEdit; laps?: AssemblyLaps }
  /** The steps of the linked recording, as they are stored now. */
  | { type: 'recorded'; steps: readonly Step[] }
  /** Another window stored what was entered there. */
  | { type: 'elsewhere'; state: CalcState; recording?: KnownRecording };

/** What the calculator works on after something happened; the same visit where that changes nothing. */
export function nextVisit(visit: Visit, event: VisitEvent): Visit {
  switch (event.type) {
    case 'typed':
      return withEntry(visit, event.edit);
    case 'lap': {
      const laps = withLap(visit.laps, event.step, event.cycle, event.deltaMs);
      return withEntry({ ...visit, laps }, setMontage(event.step, meanSeconds(laps[event.step]?.slots ?? [])));
    }
    case 'laps':
      return { ...visit, laps: event.change(visit.laps) };
    case 'progress': {
      const { progress } = event;
      const next = { ...visit, progress };
      if (!visit.progress.running) return next;
      return withFastestCycle(progress.running ? next : withWholeCycles(next));
    }
    case 'replaced':
      return { ...startedOver({ ...visit, state: event.edit(visit.state), recording: undefined }), laps: event.laps ?? NO_LAPS };
    case 'recorded':
      return withRecording(visit, event.steps);
    case 'elsewhere':
      return withOtherWindow(visit, event);
  }
}

/** A recording that ended in the middle of a cycle, by whichever button, has timed the ones before it. */
function withWholeCycles(visit: Visit): Visit {
  const { cycles } = visit.progress;
  if (cycles.length === 0) return visit;
  const laps = withCycles(visit.laps, cycles.length);
  const timed = laps.flatMap(({ slots }, step) => (hasMeasurement(slots) ? [setMontage(step, meanSeconds(slots))] : []));
  return timed.reduce(withEntry, { ...visit, laps });
}

/** The fastest whole cycle so far replaces the NWZZ, as the means so far replace the times of the steps. */
function withFastestCycle(visit: Visit): Visit {
  const { cycles } = visit.progress;
  if (cycles.length === 0) return visit;
  // Like the time of a step, one that rounds to nothing leaves its field open.
  return withEntry(visit, setField('ist', 'nwzzSec', roundTo(bestTotal(cycles) / 1000, 0) || undefined));
}

function startedOver(visit: Visit): Visit {
  return { ...visit, laps: NO_LAPS, progress: NO_PROGRESS, revision: visit.revision + 1 };
}

/** Whether a recording runs or waits to be saved. */
function isRecorded({ progress }: Visit): boolean {
  return progress.running || progress.cycles.length > 0;
}

/** Whether this window holds measurements that stand nowhere else. */
function holdsLaps(visit: Visit): boolean {
  return isRecorded(visit) || hasLaps(visit.laps);
}

function withEntry(visit: Visit, edit: CalcEdit): Visit {
  const before = visit.state;
  const edited = edit(withStepIds(before, visit.recording?.figures));
  // The demo ends with the first change, and what it holds unseen with it.
  const state = isDemoCalcState(before) && !isDemoCalcState(edited) ? withoutTargetSteps(edited) : edited;
  if (state.linkedSessionId === before.linkedSessionId) return { ...visit, state };
  return { ...visit, state, recording: state.linkedSessionId ? { sessionId: state.linkedSessionId } : undefined };
}

/** Before the steps of a state change that came as a whole, each one still stands in the place of the recorded one. */
function withStepIds(state: CalcState, figures: RecordingFigures | undefined): CalcState {
  const { montageSchritte, montageSchritteStepIds } = state.ist;
  if (montageSchritteStepIds || figures?.montageSchritte.length !== montageSchritte.length) return state;
  return { ...state, ist: { ...state.ist, montageSchritteStepIds: figures.montageSchritteStepIds } };
}

/**
 * The linked recording's figures replace those of the actual state once it is linked, and again when they have changed
 * since. Then they wait for laps that are held here.
 */
function withRecording(visit: Visit, steps: readonly Step[]): Visit {
  const { state } = visit;
  const sessionId = state.linkedSessionId;
  const figures = steps[0]?.sessionId === sessionId ? recordingFigures(steps) : undefined;
  if (!sessionId || !figures || visit.progress.running) return visit;

  const recording = { sessionId, figures };
  const known = visit.recording;
  if (known?.sessionId !== sessionId) return { ...visit, recording };
  const next = { ...visit, recording, state: { ...state, ist: withMeasured(state.ist, figures) } };
  if (!known.figures) return startedOver(next);
  return JSON.stringify(known.figures) === JSON.stringify(figures) || holdsLaps(visit) ? visit : next;
}

/** A step that nobody timed keeps the time that was entered for it. */
function withMeasured(inputs: CalcInputs, figures: RecordingFigures): CalcInputs {
  const { montageSchritte, montageSchritteStepIds = [] } = inputs;
  const entered = figures.montageSchritteStepIds.map((id) => montageSchritte[montageSchritteStepIds.indexOf(id)] ?? 0);
  return { ...inputs, ...figures, montageSchritte: figures.montageSchritte.map((time, step) => time || (entered[step] ?? 0)) };
}

/**
 * What another window entered holds here too. Only a recording that runs or is not saved yet keeps the steps that it
 * began with; laps taken one by one follow their steps or end with them.
 */
function withOtherWindow(visit: Visit, { state, recording }: Pick<Visit, 'state' | 'recording'>): Visit {
  // A recording just linked there is taken over there.
  const next = { ...visit, state, recording: recording?.figures && recording };
  const own = visit.state.ist.montageSchritte;
  const theirs = state.ist.montageSchritte;
  const changed = own.findIndex((time, step) => time !== theirs[step]);
  const isRelinked = state.linkedSessionId !== visit.state.linkedSessionId;
  if (!isRelinked && (theirs.length === own.length || changed < 0)) return next;
  if (isRecorded(visit)) return { ...next, state: putBackMontage(visit.state)(withoutDemo(state)) };
  const isRemoval = theirs.length === own.length - 1 && own.slice(changed + 1).every((time, i) => time === theirs[changed + i]);
  return { ...next, laps: isRemoval && !isRelinked ? withoutStep(visit.laps, changed) : NO_LAPS };
}
