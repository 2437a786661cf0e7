import { keysOf, recordOf } from '../lib/records';
import { sanitizeText } from '../lib/text';
import { upgradedRecord } from './olderRecords';
import {
  type AuditEntry,
  type CalcSnapshot,
  CHART_LAYOUT_MODES,
  CHART_TYPES,
  CHART_X_AXES,
  CHART_Y_METRICS,
  type ChartConfig,
  COACHING_KPI_KEYS,
  type Feedback,
  FLOW_BLOCK_TYPES,
  type FlowBlock,
  type FlowEdge,
  type Measurability,
  MUDA_TYPES,
  type MudaTag,
  REFLECTION_FIELDS,
  type Reflection,
  SESSION_FIELDS,
  type Session,
  type SessionNote,
  type Step,
  type StepTemplate,
  VALUE_CATEGORIES,
  type Workflow,
} from './types';

interface BackupRecords {
  sessions: Session;
  steps: Step;
  calcSnapshots: CalcSnapshot;
  auditLog: AuditEntry;
  stepTemplates: StepTemplate;
  mudaTags: MudaTag;
  reflections: Reflection;
  feedback: Feedback;
  sessionNotes: SessionNote;
  chartConfigs: ChartConfig;
  workflows: Workflow;
  flowBlocks: FlowBlock;
  flowEdges: FlowEdge;
}
export type BackupTable = keyof BackupRecords;

type Fields = Record<string, unknown>;
/** Gives what stands for a value: itself when it is sound, undefined to leave the field out. */
type Rule = (value: unknown, record?: Fields) => unknown;
type Shape = Record<string, Rule>;
/** A rule for each field, so that none is stored unchecked. */
type ShapeOf<R> = Record<keyof R, Rule>;

export function isRecord(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The latest time that a date can hold; no figure comes near it. */
const MAX_NUMBER = 8.64e15;
/** The longest field takes 2,000 characters. */
const MAX_TEXT = 20_000;
/**
 * Screens take 150 steps and 100 cycles of one session. Of what came from elsewhere a page can show about as much as this;
 * the rest stays stored.
 */
export const MAX_SHOWN_STEPS = 1000;
export const MAX_SHOWN_CYCLES = 1000;

const isText = (value: unknown): value is string => typeof value === 'string';
export const isNumber = (value: unknown): value is number => typeof value === 'number' && Math.abs(value) <= MAX_NUMBER;

const optionalText: Rule = (value) => (isText(value) ? value.slice(0, MAX_TEXT) : undefined);
const text: Rule = (value) => (isText(value) ? value.slice(0, MAX_TEXT) : '');
const optionalNumber: Rule = (value) => (isNumber(value) ? value : undefined);
const number: Rule = (value) => (isNumber(value) ? value : 0);
/** No record has the id 0. The database refuses to look for anything but numbers and texts. */
const reference = number;
const optionalReference = optionalNumber;

function oneOf(known: readonly unknown[], otherwise?: unknown): Rule {
  return (value) => (known.includes(value) ? value : otherwise);
}

/** Entries that the rule leaves out are dropped. */
function list(rule: (entry: unknown) => unknown): Rule {
  const isDamaged = (entry: unknown) => entry === undefined || rule(entry) !== entry;
  return (value) => {
    if (!Array.isArray(value)) return [];
    return value.findIndex(isDamaged) < 0 ? value : Array.from(value, rule).filter((entry) => entry !== undefined);
  };
}

function nested(shape: Shape): Rule {
  return (value) => (isRecord(value) ? withShape(value, shape) : undefined);
}

/** Where the field is absent its readers know better what stands for it. */
function ifPresent(rule: Rule): Rule {
  return (value) => (value === undefined ? undefined : rule(value));
}

/** The very same record when nothing is wrong with it. */
function withShape(record: Fields, shape: Shape): Fields {
  let sound = record;
  for (const field in shape) {
    const value = shape[field]?.(record[field], record);
    if (value === record[field]) continue;
    if (sound === record) sound = { ...record };
    if (value === undefined) delete sound[field];
    else sound[field] = value;
  }
  return sound;
}

function shapeOf<F extends string>(fields: readonly F[], rule: Rule): Record<F, Rule> {
  return recordOf(fields, () => rule);
}

const stamps = { createdAt: number, updatedAt: number };

const times = { startMs: number, endMs: number };
/** A slot that holds no duration is empty. */
const slot: Rule = (value) => (isRecord(value) && isNumber(value.deltaMs) && value.deltaMs >= 0 ? withShape(value, times) : null);
const slots = list(slot);

/** The calculator makes a state whole when it reads one; here only its links have to be sound. */
const calcState = nested({
  linkedSessionId: optionalReference,
  ist: ifPresent(nested({ montageSchritteStepIds: ifPresent(list((id) => (isNumber(id) ? id : null))) })),
  zielKennzahlen: ifPresent(list(nested({ linkedSessionId: optionalReference }))),
});

const measurability: ShapeOf<Measurability> = { isNumerical: text, dataSource: text, frequency: text, valueType: text };

const isBlockType = (value: unknown) => (FLOW_BLOCK_TYPES as readonly unknown[]).includes(value);
const isWasteType = (value: unknown) => (MUDA_TYPES as readonly unknown[]).includes(value);

/** A reference to a record that doesn't exist is a case that every reader knows. */
const SHAPES: { [T in BackupTable]: ShapeOf<Omit<BackupRecords[T], 'id'>> } = {
  sessions: {
    ...shapeOf(keysOf(SESSION_FIELDS), text),
    ...stamps,
    ...shapeOf(['targetTaktTimeSec', 'annualSalary', 'cyclesPerDay', 'multiplier', 'weeklyHours'], optionalNumber),
    recordingNames: ifPresent(list(text)),
  },
  steps: {
    sessionId: reference,
    nr: number,
    name: text,
    measurements: slots,
    previousRecordings: ifPresent(list(slots)),
    valueCategory: oneOf(VALUE_CATEGORIES),
  },
  calcSnapshots: { name: text, state: (value) => calcState(value) ?? {}, ...stamps },
  auditLog: {
    entityType: text,
    entityId: reference,
    action: text,
    before: (value) => (isRecord(value) ? value : null),
    after: (value) => (isRecord(value) ? value : null),
    timestamp: number,
  },
  stepTemplates: { name: text, steps: list(text), createdAt: number },
  mudaTags: { sessionId: reference, stepId: reference, type: text, note: text },
  reflections: {
    date: text,
    sessionId: optionalReference,
    ...shapeOf(REFLECTION_FIELDS, text),
    measurability: nested(measurability),
    kpis: nested(shapeOf(COACHING_KPI_KEYS, optionalNumber)),
    customKpis: ifPresent(list(nested({ name: text, value: number, unit: text }))),
    ...stamps,
  },
  feedback: { rating: number, createdAt: number },
  sessionNotes: { sessionId: reference, page: text, coachingCard: optionalNumber, text, createdAt: number },
  chartConfigs: {
    name: text,
    chartType: oneOf(CHART_TYPES, 'bar'),
    xAxis: oneOf(CHART_X_AXES, 'stepNr'),
    yAxis: oneOf(CHART_Y_METRICS, 'avgSec'),
    layoutMode: oneOf(CHART_LAYOUT_MODES, 'overlay'),
    sessionId: reference,
    recordings: (value) => (Array.isArray(value) ? list(optionalNumber)(value) : 'all'),
    sortOrder: number,
    ...stamps,
  },
  workflows: { name: text, description: text, parentWorkflowId: optionalReference, ...stamps },
  flowBlocks: {
    workflowId: reference,
    type: oneOf(FLOW_BLOCK_TYPES, 'custom'),
    customTypeName: (value, block) => optionalText(value || isBlockType(block?.type) ? value : block?.type),
    name: text,
    notes: text,
    ...shapeOf(
      [
        'posX',
        'posY',
        'cycleTimeSec',
        'changeoverTimeSec',
        'availabilityPct',
        'batchSize',
        'operators',
        'estimatedTimeSec',
        'costEur',
      ],
      optionalNumber,
    ),
    linkedSessionId: optionalReference,
    mudaTypes: list(oneOf(MUDA_TYPES)),
    childWorkflowId: optionalReference,
    sortOrder: number,
    ...stamps,
  },
  flowEdges: {
    workflowId: reference,
    sourceBlockId: reference,
    targetBlockId: reference,
    createdAt: number,
    label: optionalText,
  },
};

/** The tables that a backup holds, in its order; the folders of the autosave belong to the device. */
export const BACKUP_TABLES = keysOf(SHAPES);

/**
 * A stored record, made safe for every screen: missing and mistyped fields get their default, fields unknown here stay.
 * A sound record is given back itself.
 */
export function soundRecord<R>(table: BackupTable, record: R): R {
  return isRecord(record) ? (withShape(record, SHAPES[table]) as R) : record;
}

const name: Rule = (value) => (isText(value) ? sanitizeText(value, 100) : '');
const INCOMING: Partial<Record<BackupTable, Shape>> = {
  sessions: shapeOf(keysOf(SESSION_FIELDS), name),
  steps: { name },
};

/** Without this field a record of the table shows nothing and is dropped. */
const INDISPENSABLE: Partial<Record<BackupTable, (record: Fields) => boolean>> = {
  calcSnapshots: ({ state }) => isRecord(state),
  mudaTags: ({ type }) => isWasteType(type),
};

/**
 * The records of one table as a file holds them, in the shape in which they are stored. Entries that are no records or
 * would show nothing are dropped, and what tells no time of creation is as new as its import.
 */
export function incomingRecords<T extends BackupTable>(table: T, entries: unknown): BackupRecords[T][] {
  if (!Array.isArray(entries)) return [];
  const shape: Shape = { ...SHAPES[table], ...INCOMING[table] };
  if (shape.createdAt) shape.createdAt = (value) => (isNumber(value) ? value : Date.now());
  return entries
    .filter(isRecord)
    .filter(INDISPENSABLE[table] ?? (() => true))
    .map((entry) => withShape(upgradedRecord(table, entry), shape)) as unknown as BackupRecords[T][];
}
