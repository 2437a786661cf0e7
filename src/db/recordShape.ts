import type { Table } from 'dexie';
import { sanitizeText } from '../lib/text';
import type { QuorvantaDb } from './schema';
import {
  CHART_LAYOUT_MODES,
  CHART_TYPES,
  CHART_X_AXES,
  CHART_Y_METRICS,
  COACHING_KPI_KEYS,
  FLOW_BLOCK_TYPES,
  MUDA_TYPES,
  REFLECTION_FIELDS,
  VALUE_CATEGORIES,
} from './types';

/** The tables that a backup holds, in its order; the folders of the autosave belong to the device. */
export const BACKUP_TABLES = [
  'sessions',
  'steps',
  'calcSnapshots',
  'auditLog',
  'stepTemplates',
  'mudaTags',
  'reflections',
  'feedback',
  'sessionNotes',
  'chartConfigs',
  'workflows',
  'flowBlocks',
  'flowEdges',
] as const;
export type BackupTable = (typeof BACKUP_TABLES)[number];
export type RecordOf<T extends BackupTable> = QuorvantaDb[T] extends Table<infer R, number, infer _> ? R : never;

/** Gives what is stored for a value that came from outside: itself when it is sound; undefined leaves the field out. */
type Rule = (value: unknown) => unknown;
type Shape = Record<string, Rule>;
type Fields = Record<string, unknown>;

export function isRecord(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

const isText = (value: unknown) => typeof value === 'string';
const isNumber = (value: unknown) => Number.isFinite(value);

const text: Rule = (value) => (isText(value) ? value : '');
const name: Rule = (value) => (typeof value === 'string' ? sanitizeText(value, 100) : '');
const number: Rule = (value) => (isNumber(value) ? value : 0);
const time: Rule = (value) => (isNumber(value) ? value : Date.now());
const optionalText: Rule = (value) => (isText(value) ? value : undefined);
const optionalNumber: Rule = (value) => (isNumber(value) ? value : undefined);

function oneOf(known: readonly unknown[], otherwise?: unknown): Rule {
  return (value) => (known.includes(value) ? value : otherwise);
}

/** Entries that the rule leaves out are dropped. */
function list(rule: Rule): Rule {
  return (value) => (Array.isArray(value) ? value.map(rule).filter((entry) => entry !== undefined) : []);
}

function record(shape: Shape): Rule {
  return (value) => (isRecord(value) ? repairFields(value, shape) : undefined);
}

/** Where the field is absent its readers know better what stands for it. */
function ifPresent(rule: Rule): Rule {
  return (value) => (value === undefined ? undefined : rule(value));
}

function repairFields(fields: Fields, shape: Shape): Fields {
  const repaired = { ...fields };
  for (const [field, rule] of Object.entries(shape)) {
    const value = rule(fields[field]);
    if (value === undefined) delete repaired[field];
    else repaired[field] = value;
  }
  return repaired;
}

function shapeOf(fields: readonly string[], rule: Rule): Shape {
  return Object.fromEntries(fields.map((field) => [field, rule]));
}

const stamps = { createdAt: time, updatedAt: time };

/** A slot that holds no duration is empty. */
const slot: Rule = (value) =>
  isRecord(value) && isNumber(value.deltaMs) ? repairFields(value, { startMs: number, endMs: number }) : null;
const slots = list(slot);

/** The calculator makes a state whole when it reads one; here only its links have to be sound. */
const calcState = record({
  linkedSessionId: optionalNumber,
  zielKennzahlen: ifPresent(list(record({ linkedSessionId: optionalNumber }))),
});

/**
 * References to other records stay as they are: one that matches nothing is a case every reader knows. Only links that
 * are looked up in the database have to be numbers, since it refuses to look for anything else.
 */
const SHAPES: Record<BackupTable, Shape> = {
  sessions: {
    prozess: name,
    mitarbeiter: name,
    coach: name,
    aufnahmedatum: text,
    ...stamps,
    ...shapeOf(['targetTaktTimeSec', 'annualSalary', 'cyclesPerDay', 'multiplier', 'weeklyHours'], optionalNumber),
    recordingNames: ifPresent(list(text)),
  },
  steps: {
    nr: number,
    name,
    measurements: slots,
    previousRecordings: ifPresent(list(slots)),
    valueCategory: oneOf(VALUE_CATEGORIES),
  },
  calcSnapshots: { name: text, state: calcState, ...stamps },
  auditLog: {},
  stepTemplates: { name: text, steps: list(text), createdAt: time },
  mudaTags: { type: oneOf(MUDA_TYPES), note: text },
  reflections: {
    date: text,
    ...shapeOf(REFLECTION_FIELDS, text),
    measurability: record(shapeOf(['isNumerical', 'dataSource', 'frequency', 'valueType'], text)),
    kpis: record(shapeOf(COACHING_KPI_KEYS, optionalNumber)),
    customKpis: ifPresent(list(record({ name: text, value: number, unit: text }))),
    ...stamps,
  },
  feedback: {},
  sessionNotes: { page: text, coachingCard: optionalNumber, text, createdAt: time },
  chartConfigs: {
    name: text,
    chartType: oneOf(CHART_TYPES, 'bar'),
    xAxis: oneOf(CHART_X_AXES, 'stepNr'),
    yAxis: oneOf(CHART_Y_METRICS, 'avgSec'),
    layoutMode: oneOf(CHART_LAYOUT_MODES, 'overlay'),
    recordings: (value) => (Array.isArray(value) ? value.filter(isNumber) : 'all'),
    sortOrder: number,
    ...stamps,
  },
  workflows: { name: text, description: text, ...stamps },
  flowBlocks: {
    workflowId: number,
    type: oneOf(FLOW_BLOCK_TYPES, 'process'),
    customTypeName: optionalText,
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
        'linkedSessionId',
      ],
      optionalNumber,
    ),
    mudaTypes: list(oneOf(MUDA_TYPES)),
    sortOrder: number,
    ...stamps,
  },
  flowEdges: { createdAt: time, label: optionalText },
};

/** Without this field a record of the table shows nothing and is dropped. */
const INDISPENSABLE: Partial<Record<BackupTable, string>> = { calcSnapshots: 'state', mudaTags: 'type' };

/**
 * The records of one table as a file holds them, made safe for every screen: entries that are no records are dropped,
 * missing and mistyped fields get their default. Sound records and fields unknown here come out as they went in.
 */
export function repairRecords<T extends BackupTable>(table: T, entries: unknown): RecordOf<T>[] {
  if (!Array.isArray(entries)) return [];
  const needed = INDISPENSABLE[table];
  return entries
    .filter(isRecord)
    .map((entry) => repairFields(entry, SHAPES[table]))
    .filter((entry) => !needed || entry[needed] !== undefined) as unknown as RecordOf<T>[];
}
