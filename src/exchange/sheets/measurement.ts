import { emptyMeasurements } from '../../db/slots';
import { type Measurement, type Session, type Step, VALUE_CATEGORIES } from '../../db/types';
import { currentDeltas, cycleTotalAt, statsOf } from '../../figures/steps';
import { roundTo } from '../../lib/format';
import {
  type Cell,
  defined,
  IMPORT_MAX_NUMBER,
  importNumber,
  importText,
  numberIn,
  type Row,
  type Sheet,
  toCell,
  toSeconds,
} from '../cells';
import {
  cycleColumnLabel,
  defaultStepName,
  EXPORT_LABEL_DEFAULTS,
  exportLabel,
  type Translate,
  valueCategoryLabel,
} from '../labels';
import type { Meaning } from '../words';

/** The session's fields in row 2 and, with their largest values, in row 3: every third column a label, its value beside it. */
const TEXT_FIELDS = [
  ['recordingDate', 'aufnahmedatum'],
  ['employee', 'mitarbeiter'],
  ['coach', 'coach'],
  ['process', 'prozess'],
] as const;
const NUMBER_FIELDS = [
  ['targetTaktTime', 'targetTaktTimeSec', IMPORT_MAX_NUMBER],
  ['annualSalary', 'annualSalary', 1_000_000],
  ['cyclesPerDay', 'cyclesPerDay', 100_000],
  ['multiplier', 'multiplier', 1000],
] as const;

/** Places of the first cycle's three columns and of the first step's row, counted from 0. */
const FIRST_CYCLE_COLUMN = 2;
const HEADER_ROW = 3;
const FIRST_STEP_ROW = 4;

const IMPORT_MAX_STEP_ROWS = 150;
const MAX_CYCLES = 100;

/** The number of cycle groups: the longest recording among the steps, at least one. */
export function maxCycleCount(steps: readonly Pick<Step, 'measurements'>[]): number {
  return Math.max(1, ...steps.map(({ measurements }) => measurements.length));
}

export function withNames(steps: readonly Step[], translate?: Translate): Step[] {
  return steps.map((step, i) => (step.name.trim() ? step : { ...step, name: defaultStepName(translate, i + 1) }));
}

/** Title, session data, headers and one row per step: what the workbook and the comma-separated file share. */
export function measurementRows(session: Session, steps: readonly Step[], translate?: Translate): Cell[][] {
  const label = (key: keyof typeof EXPORT_LABEL_DEFAULTS) => exportLabel(translate, key, EXPORT_LABEL_DEFAULTS[key]);
  const cycles = Array.from({ length: maxCycleCount(steps) }, (_, cycle) => cycle);
  const headers = cycles.flatMap((cycle) =>
    (['Start', 'Ende', 'Delta'] as const).map((part) => cycleColumnLabel(translate, cycle + 1, part)),
  );
  const fieldCells = (fields: typeof TEXT_FIELDS | typeof NUMBER_FIELDS) =>
    fields.flatMap(([key, field], i) => [...(i > 0 ? [''] : []), label(key), toCell(session[field])]);
  return [
    [label('sheetTitle')],
    fieldCells(TEXT_FIELDS),
    fieldCells(NUMBER_FIELDS),
    [label('nr'), label('processStep'), ...headers, label('average'), label('valueCategory')],
    ...steps.map((step) => [
      step.nr,
      step.name,
      ...cycles.flatMap((cycle) => lapCells(step.measurements[cycle])),
      meanSeconds([step]),
      step.valueCategory ? valueCategoryLabel(translate, step.valueCategory) : '',
    ]),
  ];
}

export function buildMeasurementSheet(session: Session, steps: readonly Step[], translate?: Translate): Sheet {
  const [title = [], ...rows] = measurementRows(session, steps, translate);
  const cycles = maxCycleCount(steps);
  const totals = Array.from({ length: cycles }, (_, cycle) => {
    const ms = cycleTotalAt(steps, cycle);
    return ['', '', ms > 0 ? toSeconds(ms) : ''];
  });
  const total = exportLabel(translate, 'total', EXPORT_LABEL_DEFAULTS.total);
  return {
    name: String(title[0]),
    rows: [[...title, ...Array(12).fill('')], ...rows, [], ['', total, ...totals.flat(), meanSeconds(steps), '']],
    widths: [5, 30, ...Array(3 * cycles).fill(10), 12, 16],
  };
}

function lapCells(lap: Measurement | null | undefined): Cell[] {
  return lap ? [toSeconds(lap.startMs), toSeconds(lap.endMs), toSeconds(lap.deltaMs)] : ['', '', ''];
}

function meanSeconds(steps: readonly Step[]): Cell {
  const { avgMs, count } = statsOf(steps.flatMap(currentDeltas));
  return count > 0 ? toSeconds(avgMs) : '';
}

type ImportedSession = Omit<Session, 'id' | 'createdAt' | 'updatedAt'>;
export type ImportedStep = Omit<Step, 'id' | 'sessionId'>;

/** The session data of the sheet; day and process fall back to the given ones. */
export function readSession(rows: readonly Row[], day: string, process: string): ImportedSession {
  const [, texts = [], numbers = []] = rows;
  const { aufnahmedatum, prozess, ...people } = Object.fromEntries(
    TEXT_FIELDS.map(([, field], i) => [field, importText(texts[3 * i + 1])]),
  ) as Record<(typeof TEXT_FIELDS)[number][1], string>;
  return defined({
    ...people,
    prozess: prozess || importText(process),
    aufnahmedatum: aufnahmedatum || day,
    ...Object.fromEntries(NUMBER_FIELDS.map(([, field, max], i) => [field, importNumber(numbers[3 * i + 1], 0, max)])),
  });
}

export function readStepRows(rows: readonly Row[], meaning: Meaning): ImportedStep[] {
  const header = rows[HEADER_ROW] ?? [];
  const stepRows = rows
    .slice(FIRST_STEP_ROW, FIRST_STEP_ROW + IMPORT_MAX_STEP_ROWS)
    .filter(([nr, name]) => (numberIn(nr) ?? -1) >= 0 && importText(name) !== '');
  const cycles = countCycles(header, stepRows);
  const categoryColumn = columnOf(headedCycles(header, cycles) || cycles) + 1;
  return stepRows.map((row) =>
    defined({
      nr: numberIn(row[0]) ?? 0,
      name: importText(row[1]),
      measurements: emptyMeasurements(cycles).map((_, cycle) => readLap(row, cycle)),
      valueCategory: meaning(row[categoryColumn], 'category_', VALUE_CATEGORIES),
    }),
  );
}

function columnOf(cycle: number): number {
  return FIRST_CYCLE_COLUMN + 3 * cycle;
}

function durationIn(row: Row, cycle: number): number {
  return importNumber(row[columnOf(cycle) + 2]) ?? 0;
}

function readLap(row: Row, cycle: number): Measurement | null {
  const delta = durationIn(row, cycle);
  if (delta <= 0) return null;
  const timeIn = (column: number) => toMilliseconds(importNumber(row[column]) ?? 0);
  return { startMs: timeIn(columnOf(cycle)), endMs: timeIn(columnOf(cycle) + 1), deltaMs: toMilliseconds(delta) };
}

/** Without the trace that the binary form of a decimal leaves: 1.005 s is 1005 ms. */
function toMilliseconds(seconds: number): number {
  return roundTo(seconds * 1000, 6);
}

/** The cycles from the first one on that have a header or a duration; at least one. */
function countCycles(header: Row, stepRows: readonly Row[]): number {
  let cycles = 0;
  const counts = (cycle: number) =>
    isHeaded(header, cycle) ||
    /^z\d|cycle/i.test(String(header[columnOf(cycle)] ?? '')) ||
    stepRows.some((row) => durationIn(row, cycle) > 0);
  while (cycles < MAX_CYCLES && counts(cycles)) cycles++;
  return Math.max(1, cycles);
}

/**
 * All three columns of the cycle have a header. Where those of the first cycle carry its number these must too, or
 * average, category and a column that somebody added behind them would pass for a cycle.
 */
function isHeaded(header: Row, cycle: number): boolean {
  const numbered = importText(header[FIRST_CYCLE_COLUMN]).includes('1');
  const headers = [0, 1, 2].map((part) => importText(header[columnOf(cycle) + part]));
  return headers.every((text) => text !== '' && (!numbered || text.includes(String(cycle + 1))));
}

/** The number of the last cycle that is headed in full, 0 when none is. */
function headedCycles(header: Row, cycles: number): number {
  let last = cycles;
  while (last > 0 && !isHeaded(header, last - 1)) last--;
  return last;
}
