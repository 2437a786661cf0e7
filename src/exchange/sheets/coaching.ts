import {
  COACHING_KPI_KEYS,
  type CoachingQuestionKey,
  type CustomKpiValue,
  type Measurability,
  REFLECTION_FIELDS,
  type Reflection,
  type ReflectionKpis,
} from '../../db/types';
import { defined, recordOf } from '../../lib/records';
import { importText, numberIn, type Row, type Sheet } from '../cells';
import { type Columns, figure, type LeaveOut, labelsOf, readFields, text, widthsOf, writeFields } from '../columns';
import { sheetLabel, type Translate } from '../labels';
import type { Meaning } from '../words';

/** A reflection with everything beside each other. */
type FlatReflection = { date: string } & Record<CoachingQuestionKey, string> & Partial<Measurability> & ReflectionKpis;

const choice = (cell: Row[number]) => String(cell ?? '') as never;

const COLUMNS: Columns<FlatReflection> = {
  date: { label: 'coachingDate', german: 'Datum', width: 12, read: text() },
  targetState: { label: 'coachingTarget', german: 'Zielzustand', width: 40, read: text(2000) },
  currentState: { label: 'coachingCurrent', german: 'Ist-Zustand', width: 40, read: text(2000) },
  obstacles: { label: 'coachingObstacles', german: 'Hindernisse', width: 40, read: text(2000) },
  nextExperiment: { label: 'coachingExperiment', german: 'Nächstes Experiment', width: 40, read: text(2000) },
  learnings: { label: 'coachingLearnings', german: 'Learnings', width: 40, read: text(2000) },
  isNumerical: { label: 'coachingMeasurability', german: 'Messbarkeit', width: 12, read: choice },
  dataSource: { label: 'coachingDataSource', german: 'Datenquelle', width: 12, read: choice },
  frequency: { label: 'coachingFrequency', german: 'Häufigkeit', width: 12, read: choice },
  valueType: { label: 'coachingValueType', german: 'Werttyp', width: 12, read: choice },
  zykluszeitSec: { label: 'coachingCycleTime', german: 'Zykluszeit (s)', width: 14, read: figure },
  kundentaktSec: { label: 'coachingCustomerTakt', german: 'Kundentakt (s)', width: 14, read: figure },
  durchlaufzeitMin: { label: 'coachingLeadTime', german: 'DLZ (min)', width: 12, read: (cell) => numberIn(cell, 60) },
  oee: { label: 'coachingOee', german: 'OEE', width: 8, read: figure },
  produktivitaet: { label: 'coachingProductivity', german: 'Produktivität', width: 14, read: figure },
  ausschussquotePct: { label: 'coachingScrapRate', german: 'Ausschuss (%)', width: 12, read: figure },
};

/** The figures that somebody added of their own stand behind the others. */
const FIRST_OWN_COLUMN = Object.keys(COLUMNS).length;

export function buildCoachingSheet(reflections: readonly Reflection[], translate?: Translate): Sheet {
  const ownKpis = [...new Set(reflections.flatMap(({ customKpis }) => customKpis?.map(({ name }) => name) ?? []))];
  const byDate = [...reflections].sort((a, b) => (a.date < b.date ? -1 : Number(a.date > b.date)));
  return {
    name: sheetLabel(translate, 'sheetCoaching'),
    rows: [
      [...labelsOf(COLUMNS, translate), ...ownKpis],
      ...byDate.map((reflection) => [
        ...writeFields(COLUMNS, { ...reflection, ...reflection.measurability, ...reflection.kpis }),
        ...ownKpis.map((name) => customKpiText(reflection.customKpis?.find((kpi) => kpi.name === name))),
      ]),
    ],
    widths: [...widthsOf(COLUMNS), ...ownKpis.map(() => 16)],
  };
}

function customKpiText(kpi: CustomKpiValue | undefined): string {
  return kpi ? `${kpi.value} ${kpi.unit}` : '';
}

export function readCoachingRows(
  rows: readonly Row[] | undefined,
  now: number,
  meaning: Meaning,
  leaveOut?: LeaveOut,
): Omit<Reflection, 'id' | 'sessionId'>[] {
  const [header = [], ...others] = rows ?? [];
  return others.flatMap((row) => {
    const fields = readFields(COLUMNS, row, meaning, leaveOut);
    const { date, isNumerical = '', dataSource = '', frequency = '', valueType = '' } = fields;
    const customKpis = header.slice(FIRST_OWN_COLUMN).flatMap((name, i) => readCustomKpi(name, row[FIRST_OWN_COLUMN + i]));
    return date === ''
      ? []
      : {
          date,
          ...recordOf(REFLECTION_FIELDS, (field) => fields[field]),
          measurability: { isNumerical, dataSource, frequency, valueType },
          kpis: defined(recordOf(COACHING_KPI_KEYS, (key) => fields[key])),
          ...(customKpis.length > 0 && { customKpis }),
          createdAt: now,
          updatedAt: now,
        };
  });
}

/** A number, however its decimals and thousands are marked, and whatever follows it as its unit. */
function readCustomKpi(header: Row[number], cell: Row[number]): CustomKpiValue[] {
  const name = importText(header);
  const [, digits = '', unit = ''] = /^(-?[\d.,]+(?:e[+-]\d+)?)\s*(.*)$/s.exec(importText(cell)) ?? [];
  const value = numberIn(digits);
  return name && value !== undefined ? [{ name, value, unit }] : [];
}
