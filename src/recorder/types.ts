import type { ReactNode } from 'react';
import type { Step } from '../db/types';
import type { DragHandlers, HandleProps } from '../ui/useReorder';

/** One step of one cycle; paused time is no part of it. */
export interface RecordedLap {
  deltaMs: number;
}

/** Stands for the lap of a step that came into the list behind a later one's lap. */
export const NOT_TIMED: RecordedLap = { deltaMs: 0 };

/** One completed cycle: one lap per step, in step order. */
export interface RecordedCycle {
  steps: RecordedLap[];
  totalMs: number;
}

export interface CycleRecorderProps {
  /** The step count where the host owns it. */
  controlledSteps?: number;
  /** The cycle count where the host owns it. */
  controlledCycles?: number;
  initialSteps?: number;
  initialCycles?: number;
  maxSteps?: number;
  /** A run plans one more cycle whenever it completes the last one, up to this many. */
  maxCycles?: number;
  /** The clock runs already. Where this fails, the run ends, and nothing remains of it. */
  onRecordingStart?: (steps: number, cycles: number) => void | Promise<void>;
  onSetupChange?: (steps: number, cycles: number) => void;
  /** One accepted lap; both indexes count from 0. */
  onStepDone?: (cycleIndex: number, stepIndex: number, deltaMs: number) => void;
  /** The run ended with at least one completed cycle. */
  onComplete?: (cycles: readonly RecordedCycle[]) => void;
  /** The run has become a session, and the recorder is as before it. */
  onSaved?: () => void;
  /** The recorder's progress, once when it appears and after every change. `running` stays true while it is paused. */
  onCyclesChange?: (
    cycles: readonly RecordedCycle[],
    running: boolean,
    cycleIndex: number,
    stepIndex: number,
    currentLaps: readonly RecordedLap[],
  ) => void;
  stepNames?: readonly string[];
  /** What tells the steps apart, where they may be deleted or moved while the recorder holds their laps: those stay with them. */
  stepIds?: readonly number[];
  compact?: boolean;
  hideSaveAsSession?: boolean;
  hideResults?: boolean;
  headerLeft?: ReactNode;
  headerRight?: ReactNode;
  /** Each new value drops the unfinished cycle. */
  resetKey?: string | number;
  /** Each new value drops all cycles. */
  hardResetKey?: string | number;
  disabled?: boolean;
}

export interface CycleSelectorProps {
  currentCycle: number;
  totalCycles: number;
  onSelect: (index: number) => void;
  /** Without it there is no button that adds a cycle. */
  onAddCycle?: () => void;
  /** Makes the add button inert; the tabs stay usable. */
  disabled?: boolean;
}

export interface StepRowProps extends DragHandlers {
  step: Step;
  currentCycle: number;
  /** The step's place in the list, from 1. */
  position: number;
  canReorder?: boolean;
  /** The recorder is timing this step. */
  isCurrent?: boolean;
  /** The recorder runs: the step can't be deleted, and its name needs the room. */
  locked?: boolean;
  isDragOver?: boolean;
  isMeasuring?: boolean;
  measureElapsedMs?: number;
  /** Further controls, between the name and the time. */
  children?: ReactNode;
  /** An answer of false keeps the text in its field. */
  onNameChange: (text: string) => unknown;
  onDelete: () => void;
  /** For the handle of a step that can be moved: for keys, gloves and screens that don't drag. */
  handle?: HandleProps;
}

/** How far a recorder is, as it tells its host through `onCyclesChange`. */
export interface RecorderProgress {
  cycles: readonly RecordedCycle[];
  running: boolean;
  cycleIndex: number;
  stepIndex: number;
  /** The laps of the cycle in progress. */
  currentLaps: readonly RecordedLap[];
}

export const NO_PROGRESS: RecorderProgress = { cycles: [], running: false, cycleIndex: 0, stepIndex: 0, currentLaps: [] };

export interface ResultsTableProps extends RecorderProgress {
  /** One column per step; an empty name is headed by "S" and its position. */
  stepNames: readonly string[];
  /** One row per planned cycle. */
  rowCount: number;
}
