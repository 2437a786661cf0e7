import i18next from 'i18next';
import { RANGES } from '../../db/ranges';
import { MAX_SHOWN_CYCLES, MAX_SHOWN_STEPS } from '../../db/recordShape';
import { emptyMeasurements } from '../../db/slots';
import {
  type Measurement,
  type Session,
  type SessionFields,
  type SessionFigures,
  type Step,
  VALUE_CATEGORIES,
} from '../../db/types';
import { currentDeltas, cycleTotalAt, statsOf } from '../../figures/steps';
import { roundTo } from '../../lib/format';
import { defined } from '../../lib/records';
import { type Cell, importText, numberIn, type Row, type Sheet, toCell, toSeconds } from '../cells';
import {
  type Columns,
  type Fields,
  figure,
  figureWithin,
  type LeaveOut,
  labelsOf,
  readFields,
  text,
  type Written,
  widthsOf,
  writeFields,
} from '../columns';
import {
  cycleColumnLabel,
  defaultStepName,
  EXPORT_LABEL_DEFAULTS,
  sheetLabel,
  type Translate,
  valueCategoryLabel,
} from '../labels';
import type { Meaning } from '../words';

const named = (label: keyof typeof EXPORT_LABEL_DEFAULTS) => ({ label, german: EXPORT_LABEL_DEFAULTS[label] });

/**
 * "24.12.2026", "24/12/2026" or "2026. 12. 24.", as spreadsheets write a day back into a comma-separated file; no date field
 * shows it so. In English nobody knows whether the month comes first.
 */
function isoDay(text: string): string {
  const parts = /^(\d{1,4})[./-]\s?(\d{1,2})[./-]\s?(\d{1,4})\D{0,3}$/.exec(text)?.slice(1) ?? [];
  const [year = '', month = '', day = ''] = parts[0]?.length === 4 ? parts : parts.toReversed();
  const isUnclear = i18next.language === 'en' && /^\d+\/\d+\/\d{4}$/.test(text);
  if (year.length !== 4 || day.length > 2 || Number(month) > 12 || isUnclear) return text;
  return [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-');
}

/** The session's data in the rows 2 and 3: every third column a label, its value beside it. */
const SESSION_TEXTS: Fields<SessionFields> = {
  aufnahmedatum: { ...named('recordingDate'), read: (cell) => isoDay(importText(cell)) },
  mitarbeiter: { ...named('employee'), read: text() },
  coach: { ...named('coach'), read: text() },
  prozess: { ...named('process'), read: text() },
};
const SESSION_FIGURES: Fields<SessionFigures> = {
  targetTaktTimeSec: { ...named('targetTaktTime'), read: figure },
  annualSalary: { ...named('annualSalary'), read: figure },
  cyclesPerDay: { ...named('cyclesPerDay'), read: figure },
  multiplier: { ...named('multiplier'), read: figure },
  weeklyHours: { label: 'recording:summaryTable.weeklyHours', german: 'Wochenstd.', read: figure },
};

/** A step's columns before its cycles, and those behind them. */
const STEP_HEAD: Columns<Pick<Step, 'nr' | 'name'>> = {
  nr: { ...named('nr'), width: 5, read: (cell) => numberIn(cell) ?? 0 },
  name: { ...named('processStep'), width: 30, read: text() },
};
type Elsewhere = 'id' | 'sessionId' | keyof typeof STEP_HEAD | 'measurements' | 'previousRecordings';
const STEP_TAIL: Columns<{ average: Cell } & Omit<Step, Elsewhere>> = {
  average: { ...named('average'), width: 12, read: toCell },
  valueCategory: {
    ...named('valueCategory'),
    width: 16,
    write: (category, translate) => (category ? valueCategoryLabel(translate, category) : ''),
    read: (cell, meaning) => meaning(cell, 'category_', VALUE_CATEGORIES),
  },
};

/** Places of the first cycle's three columns and of the first step's row, counted from 0. */
const FIRST_CYCLE_COLUMN = Object.keys(STEP_HEAD).length;
const HEADER_ROW = 3;
const FIRST_STEP_ROW = 4;

/** The number of cycle groups: the longest recording among the steps, at least one. */
function maxCycleCount(steps: readonly Pick<Step, 'measurements'>[]): number {
  return Math.max(1, ...steps.map(({ measurements }) => measurements.length));
}

export function withNames(steps: readonly Step[], translate?: Translate): Step[] {
  return steps.map((step, i) => (step.name.trim() ? step : { ...step, name: defaultStepName(translate, i + 1) }));
}

/** Title, session data, headers and one row per step: what the workbook and the comma-separated file share. */
export function measurementRows(session: Session, steps: readonly Step[], translate?: Translate): Cell[][] {
  const cycles = Array.from({ length: maxCycleCount(steps) }, (_, cycle) => cycle);
  const headers = cycles.flatMap((cycle) =>
    (['Start', 'Ende', 'Delta'] as const).map((part) => cycleColumnLabel(translate, cycle + 1, part)),
  );
  const labelled = <R>(fields: Fields<R>, record: Written<NoInfer<R>>) => {
    const values = writeFields(fields, record);
    return labelsOf(fields, translate).flatMap((name, i) => [...(i > 0 ? [''] : []), name, toCell(values[i])]);
  };
  return [
    [sheetLabel(translate, 'sheetTitle')],
    labelled(SESSION_TEXTS, session),
    labelled(SESSION_FIGURES, session),
    [...labelsOf(STEP_HEAD, translate), ...headers, ...labelsOf(STEP_TAIL, translate)],
    ...steps.map((step) => [
      ...writeFields(STEP_HEAD, step),
      ...cycles.flatMap((cycle) => lapCells(step.measurements[cycle])),
      ...writeFields(STEP_TAIL, { ...step, average: meanSeconds([step]) }, translate),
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
  return {
    name: String(title[0]),
    rows: [
      [...title, ...Array(12).fill('')],
      ...rows,
      [],
      ['', sheetLabel(translate, 'total'), ...totals.flat(), ...writeFields(STEP_TAIL, { average: meanSeconds(steps) })],
    ],
    widths: [...widthsOf(STEP_HEAD), ...Array(3 * cycles).fill(10), ...widthsOf(STEP_TAIL)],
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
type ImportedStep = Omit<Step, 'id' | 'sessionId'>;

/** The session data of the sheet; day and process fall back to the given ones. */
export function readSession(
  rows: readonly Row[],
  day: string,
  process: string,
  meaning: Meaning,
  leaveOut?: LeaveOut,
): ImportedSession {
  const [, texts = [], figures = []] = rows;
  const values = (row: Row) => Array.from({ length: row.length / 3 + 1 }, (_, i) => row[3 * i + 1]);
  const fields = readFields(SESSION_TEXTS, values(texts), meaning);
  return defined({
    ...fields,
    prozess: fields.prozess || importText(process),
    aufnahmedatum: fields.aufnahmedatum || day,
    ...readFields(SESSION_FIGURES, values(figures), meaning, leaveOut),
  });
}

/** Of what no page would show, only the number is told. */
export function readStepRows(rows: readonly Row[], meaning: Meaning, leaveOut?: LeaveOut): ImportedStep[] {
  const header = rows[HEADER_ROW] ?? [];
  const allRows = rows.slice(FIRST_STEP_ROW).filter(([nr, name]) => (numberIn(nr) ?? -1) >= 0 && importText(name) !== '');
  const atMost = (max: number, count: number, labelKey: string) =>
    figureWithin({ min: 0, max }, count, labelKey, leaveOut) ?? max;
  const stepRows = allRows.slice(0, atMost(MAX_SHOWN_STEPS, allRows.length, 'recording:times.stepsLabel'));
  const cycles = atMost(MAX_SHOWN_CYCLES, countCycles(header, stepRows), 'recording:times.cyclesLabel');
  const firstBehind = columnOf(headedCycles(header, cycles) || cycles);
  return stepRows.map((row) => {
    const { average: _, ...tail } = readFields(STEP_TAIL, row.slice(firstBehind), meaning);
    const measurements = emptyMeasurements(cycles).map((_, cycle) => readLap(row, cycle, leaveOut));
    return defined({ ...readFields(STEP_HEAD, row, meaning), measurements, ...tail });
  });
}

function columnOf(cycle: number): number {
  return FIRST_CYCLE_COLUMN + 3 * cycle;
}

function readLap(row: Row, cycle: number, leaveOut?: LeaveOut): Measurement | null {
  // When it began and ended may be counted from 1970 on: no range holds for these.
  const [start = 0, end = 0, duration = 0] = [0, 1, 2].map((part) => numberIn(row[columnOf(cycle) + part]));
  const delta = figureWithin(RANGES.lapSec, duration, 'recording:times.lap', leaveOut);
  return delta ? { startMs: toMilliseconds(start), endMs: toMilliseconds(end), deltaMs: toMilliseconds(delta) } : null;
}

/** Without the trace that the binary form of a decimal leaves: 1.005 s is 1005 ms. */
function toMilliseconds(seconds: number): number {
  return roundTo(seconds * 1000, 6);
}

/** The cycles from the first one on that have a header or a duration; at least one. */
function countCycles(header: Row, stepRows: readonly Row[]): number {
  let cycles = 0;
  const isTimed = (row: Row) => (cycle: number) => (numberIn(row[columnOf(cycle) + 2]) ?? 0) > 0;
  const timed = new Set(stepRows.flatMap((row) => [...row.keys()].filter(isTimed(row))));
  const counts = (cycle: number) =>
    isHeaded(header, cycle) || /^z\d|cycle/i.test(String(header[columnOf(cycle)] ?? '')) || timed.has(cycle);
  while (counts(cycles)) cycles++;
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
