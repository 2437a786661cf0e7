/** The records of the local database, and the enumerations stored in them. */
import type { StorageKey } from '../lib/storage';

export const MUDA_TYPES = ['transport', 'inventory', 'motion', 'waiting', 'overproduction', 'overprocessing', 'defects'] as const;
export type MudaType = (typeof MUDA_TYPES)[number];

export const VALUE_CATEGORIES = ['value', 'necessary', 'waste'] as const;
export type ValueCategory = (typeof VALUE_CATEGORIES)[number];

export const FLOW_BLOCK_TYPES = [
  'process',
  'assembly',
  'storage',
  'transport',
  'idleTime',
  'inspection',
  'setup',
  'custom',
] as const;
export type FlowBlockType = (typeof FLOW_BLOCK_TYPES)[number];

export const CHART_TYPES = [
  'line',
  'bar',
  'stacked-bar',
  'donut',
  'radar',
  'polar-area',
  'waterfall',
  'gauge',
  'heatmap',
] as const;
export type ChartType = (typeof CHART_TYPES)[number];

/** What the form of a session asks for, and how long it may be. `aufnahmedatum` is a calendar day, YYYY-MM-DD. */
export const SESSION_FIELDS = { prozess: 100, aufnahmedatum: 10, mitarbeiter: 100, coach: 100 } as const;
export type SessionFields = Record<keyof typeof SESSION_FIELDS, string>;

/** What the costs and the takt of a session are reckoned with. */
export interface SessionFigures {
  targetTaktTimeSec?: number;
  annualSalary?: number;
  /** Absent: determined automatically. */
  cyclesPerDay?: number;
  multiplier?: number;
  weeklyHours?: number;
}

export interface Session extends SessionFields, SessionFigures {
  id: number;
  createdAt: number;
  updatedAt: number;
  /** Name of the archived recording with the same index; '' means none of its own. */
  recordingNames?: string[];
}

/** One timed step in one cycle. Statistics read `deltaMs` alone. */
export interface Measurement {
  startMs: number;
  endMs: number;
  deltaMs: number;
}

/** One slot per cycle of one recording; null while the cycle is not timed. */
export type MeasurementSlots = (Measurement | null)[];

export interface Step {
  id: number;
  sessionId: number;
  /** Order key: steps stand in ascending `nr`, equal ones in ascending `id`. */
  nr: number;
  name: string;
  measurements: MeasurementSlots;
  /** Archived recordings, oldest first. */
  previousRecordings?: MeasurementSlots[];
  valueCategory?: ValueCategory;
}

/** What a step holds of its recordings. */
export type Recorded = Pick<Step, 'measurements' | 'previousRecordings'>;

/** The latest run of a session, as far as it is stored. It belongs to the device: files don't carry it. */
export interface Run {
  sessionId: number;
  /** Tells it from the session's other runs, in whichever window. Emptying a session or giving it other steps changes it, too. */
  key: string;
  /** That of the last lap; absent while nothing has been timed under this key. */
  cycle?: number;
  /** The steps that were still to come in it. Absent once the run is over. */
  toCome?: readonly number[];
}

/** A half-written coaching, as its page left it. It belongs to the device: files don't carry it. */
export interface CoachingDraft {
  id: string;
  /** 0 where the coaching belongs to no session. */
  sessionId: number;
  keptAt: number;
  /** Only the coaching page knows its form. */
  entry: unknown;
}

/** One lap of a run. */
export interface Lap {
  sessionId: number;
  /** The key of its run. */
  run: string;
  stepId: number;
  cycle: number;
  deltaMs: number;
  /** The steps that are still to come in this cycle. Earlier versions didn't note them. */
  toCome?: readonly number[];
  /** It was taken while its run was still on its way into the database. */
  isEarly?: boolean;
  /** It was taken of a step alone, in no run: `run` says when, and `cycle` where it goes if the step has no empty slot. */
  isAlone?: boolean;
}

/** What is noted until it is stored: a lap, or a step that was just added. */
export type Noted = Lap | Step;

export interface MudaTag {
  id: number;
  sessionId: number;
  stepId: number;
  type: MudaType;
  note: string;
}

export const REFLECTION_FIELDS = ['targetState', 'currentState', 'obstacles', 'nextExperiment', 'learnings'] as const;
export type CoachingQuestionKey = (typeof REFLECTION_FIELDS)[number];

/** An unanswered item is the empty text. */
export interface Measurability {
  isNumerical: 'yes' | 'partial' | 'no' | '';
  dataSource: 'measured' | 'system' | 'observed' | 'estimated' | '';
  frequency: 'daily' | 'weekly' | 'monthly' | 'rarely' | '';
  valueType: 'process' | 'result' | 'both' | '';
}

export const COACHING_KPI_KEYS = [
  'zykluszeitSec',
  'kundentaktSec',
  'durchlaufzeitMin',
  'oee',
  'produktivitaet',
  'ausschussquotePct',
] as const;
export type CoachingKpiKey = (typeof COACHING_KPI_KEYS)[number];
export type ReflectionKpis = Partial<Record<CoachingKpiKey, number>>;

export interface CustomKpiValue {
  name: string;
  value: number;
  unit: string;
}

export interface Reflection extends Record<CoachingQuestionKey, string> {
  id: number;
  /** Local calendar day of the first saving, YYYY-MM-DD. */
  date: string;
  sessionId?: number;
  measurability?: Measurability;
  kpis?: ReflectionKpis;
  customKpis?: CustomKpiValue[];
  createdAt: number;
  updatedAt: number;
}

export const STEP_TIME_UNITS = ['sec', 'min', 'h', 'd'] as const;
export type StepTimeUnit = (typeof STEP_TIME_UNITS)[number];

/** Where nothing was entered yet, a 0 fills the place of a figure. */
export interface EnteredFigures {
  /** The figures that were entered as 0. */
  enteredZeros?: string[];
}

/** One side of the state calculator. The order of the fields is that of the stored text. */
export interface CalcInputs extends EnteredFigures {
  mitarbeiterProSchicht: number;
  schichtenProTag: number;
  arbeitstageProJahr: number;
  bedarfProTag: number;
  bruttoArbeitszeitMin: number;
  pausenMin: number;
  stoerungsanteilPct: number;
  ruestanteilPct: number;
  ausschussquotePct: number;
  /** Seconds, one entry per step. */
  montageSchritte: number[];
  nwzzSec: number;
  montageSchritteUnits?: StepTimeUnit[];
  /** The linked recording's step behind each one, null behind one that was added; absent where nobody knows. */
  montageSchritteStepIds?: (number | null)[];
}

export interface Investment {
  name: string;
  betrag: number;
}

export type KpiKey =
  | 'nwzz'
  | 'avgCycleTime'
  | 'minCycleTime'
  | 'maxCycleTime'
  | 'totalAssemblyTime'
  | 'avgStepTime'
  | 'cycleCount'
  | 'stepCount'
  | 'kundentaktSec'
  | 'montageZeitGesamtSec'
  | 'montageZeitProStueckSec'
  | 'produktivitaet'
  | 'swip'
  | 'kapazitaetAuslastungPct'
  | 'durchlaufzeitMin'
  | 'nettoArbeitszeitMin'
  | 'mitarbeiterProTag'
  | 'ruestzeitMin'
  | 'stoerzeitMin'
  | 'geplZykluszeitSec'
  | 'oee';

export interface TargetKpiRow {
  key: KpiKey;
  value: number;
  locked: boolean;
  linkedSessionId?: number;
}

export interface CalcState extends EnteredFigures {
  ist: CalcInputs;
  ziel: CalcInputs;
  /** YYYY-MM-DD or empty. */
  zielDatum: string;
  zielBeschreibung: string;
  zielKennzahlen: TargetKpiRow[];
  personalkostenProJahr: number;
  urlaubstageProJahr: number;
  krankenstandPct: number;
  weitereEinsparungenProJahr: number;
  erwarteteAmortisationMonate: number;
  investments: Investment[];
  linkedSessionId?: number;
}

export interface CalcSnapshot {
  id: number;
  name: string;
  state: CalcState;
  createdAt: number;
  updatedAt: number;
}

export interface StepTemplate {
  id: number;
  name: string;
  steps: string[];
  createdAt: number;
}

export interface SessionNote {
  id: number;
  sessionId: number;
  /** Label of the page as it read when the note was taken. */
  page: string;
  coachingCard?: number;
  text: string;
  createdAt: number;
}

export const CHART_X_AXES = ['stepNr', 'stepName', 'recordingIndex', 'cycleIndex', 'timeSec', 'timeMin', 'pieces'] as const;
export type ChartXAxis = (typeof CHART_X_AXES)[number];

export const CHART_Y_METRICS = [
  'avgSec',
  'minSec',
  'maxSec',
  'spreadSec',
  'taktDeltaSec',
  'avgMin',
  'count',
  'mudaCount',
  'totalCycleTimeSec',
  'savingsPct',
  'kundentaktSec',
  'durchlaufzeitMin',
  'ruestzeitMin',
  'stoerzeitMin',
  'produktivitaet',
  'bedarfProTag',
  'einsparungEuro',
  'investitionEuro',
  'oeePct',
  'kapazitaetPct',
  'ausschussPct',
] as const;
export type ChartYMetric = (typeof CHART_Y_METRICS)[number];

export const CHART_LAYOUT_MODES = ['overlay', 'side-by-side', 'stacked'] as const;
export type ChartLayoutMode = (typeof CHART_LAYOUT_MODES)[number];

export interface ChartConfig {
  id: number;
  name: string;
  chartType: ChartType;
  xAxis: ChartXAxis;
  yAxis: ChartYMetric;
  layoutMode: ChartLayoutMode;
  /** 0: belongs to no session. */
  sessionId: number;
  recordings: 'all' | number[];
  sortOrder: number;
  createdAt: number;
  updatedAt: number;
}

export interface Workflow {
  id: number;
  name: string;
  description: string;
  parentWorkflowId?: number;
  createdAt: number;
  updatedAt: number;
}

export interface FlowBlock {
  id: number;
  workflowId: number;
  type: FlowBlockType;
  customTypeName?: string;
  name: string;
  notes: string;
  /** Centre of the block as a fraction of the canvas. */
  posX?: number;
  posY?: number;
  cycleTimeSec?: number;
  changeoverTimeSec?: number;
  availabilityPct?: number;
  batchSize?: number;
  operators?: number;
  estimatedTimeSec?: number;
  costEur?: number;
  linkedSessionId?: number;
  mudaTypes: MudaType[];
  childWorkflowId?: number;
  sortOrder: number;
  createdAt: number;
  updatedAt: number;
}

export interface FlowEdge {
  id: number;
  workflowId: number;
  sourceBlockId: number;
  targetBlockId: number;
  createdAt: number;
  label?: string;
}

export interface AutosaveHandle {
  sessionId: number;
  handle: FileSystemDirectoryHandle;
}

/** When a session came out of a file. One that was made here has none. */
export interface SessionArrival {
  sessionId: number;
  arrivedAt: number;
}

/** What the key-value store held at one moment: its texts, null where there was none. */
export type StorageCopy = Partial<Record<StorageKey, string | null>>;

export type AuditEntityType =
  'session' | 'step' | 'reflection' | 'template' | 'mudaTag' | 'snapshot' | 'workflow' | 'flowBlock' | 'chartConfig';
export type AuditAction = 'create' | 'update' | 'delete';

export interface AuditEntry {
  id: number;
  entityType: AuditEntityType;
  /** 0 for operations on the whole data. */
  entityId: number;
  action: AuditAction;
  before: object | null;
  after: object | null;
  timestamp: number;
}

export interface Feedback {
  id: number;
  rating: number;
  createdAt: number;
}
