import { COACHING_KPI_KEYS, type CustomKpiValue, type Measurability, REFLECTION_FIELDS, type Reflection } from '../../db/types';
import { defined, IMPORT_MAX_NUMBER, importNumber, importText, type Row, type Sheet, toCell, unitSecondsOf } from '../cells';
import { EXPORT_LABEL_DEFAULTS, exportLabel, exportLabels, type Translate } from '../labels';

const HEADERS = {
  coachingDate: 'Datum',
  coachingTarget: 'Zielzustand',
  coachingCurrent: 'Ist-Zustand',
  coachingObstacles: 'Hindernisse',
  coachingExperiment: 'Nächstes Experiment',
  coachingLearnings: 'Learnings',
  coachingMeasurability: 'Messbarkeit',
  coachingDataSource: 'Datenquelle',
  coachingFrequency: 'Häufigkeit',
  coachingValueType: 'Werttyp',
  coachingCycleTime: 'Zykluszeit (s)',
  coachingCustomerTakt: 'Kundentakt (s)',
  coachingLeadTime: 'DLZ (min)',
  coachingOee: 'OEE',
  coachingProductivity: 'Produktivität',
  coachingScrapRate: 'Ausschuss (%)',
};
const WIDTHS = [12, 40, 40, 40, 40, 40, 12, 12, 12, 12, 14, 14, 12, 8, 14, 12];

const MEASURABILITY_FIELDS = ['isNumerical', 'dataSource', 'frequency', 'valueType'] as const;

/** Places of the first column of each kind, counted from 0. */
const ANSWERS = 1;
const MEASURABILITY = ANSWERS + REFLECTION_FIELDS.length;
const KPIS = MEASURABILITY + MEASURABILITY_FIELDS.length;
const CUSTOM_KPIS = KPIS + COACHING_KPI_KEYS.length;

export function buildCoachingSheet(reflections: readonly Reflection[], translate?: Translate): Sheet {
  const ownKpis = [...new Set(reflections.flatMap(({ customKpis }) => customKpis?.map(({ name }) => name) ?? []))];
  const byDate = [...reflections].sort((a, b) => (a.date < b.date ? -1 : Number(a.date > b.date)));
  return {
    name: exportLabel(translate, 'sheetCoaching', EXPORT_LABEL_DEFAULTS.sheetCoaching),
    rows: [
      [...exportLabels(translate, HEADERS), ...ownKpis],
      ...byDate.map((reflection) => [
        reflection.date,
        ...REFLECTION_FIELDS.map((field) => toCell(reflection[field])),
        ...MEASURABILITY_FIELDS.map((field) => toCell(reflection.measurability?.[field])),
        ...COACHING_KPI_KEYS.map((key) => toCell(reflection.kpis?.[key])),
        ...ownKpis.map((name) => customKpiText(reflection.customKpis?.find((kpi) => kpi.name === name))),
      ]),
    ],
    widths: [...WIDTHS, ...ownKpis.map(() => 16)],
  };
}

function customKpiText(kpi: CustomKpiValue | undefined): string {
  return kpi ? `${kpi.value} ${kpi.unit}` : '';
}

export function readCoachingRows(rows: readonly Row[] | undefined, now: number): Omit<Reflection, 'id' | 'sessionId'>[] {
  const [header = [], ...others] = rows ?? [];
  return others
    .filter(([date]) => importText(date) !== '')
    .map((row) => {
      const customKpis = header.slice(CUSTOM_KPIS).flatMap((name, i) => readCustomKpi(name, row[CUSTOM_KPIS + i]));
      return {
        date: importText(row[0]),
        ...fieldsFrom(REFLECTION_FIELDS, (i) => importText(row[ANSWERS + i], 2000)),
        measurability: fieldsFrom(MEASURABILITY_FIELDS, (i) => String(row[MEASURABILITY + i] ?? '')) as Measurability,
        kpis: defined(
          fieldsFrom(COACHING_KPI_KEYS, (i, key) =>
            importNumber(row[KPIS + i], 0, i < 3 ? IMPORT_MAX_NUMBER : 100, unitSecondsOf(key)),
          ),
        ),
        ...(customKpis.length > 0 && { customKpis }),
        createdAt: now,
        updatedAt: now,
      };
    });
}

function fieldsFrom<K extends string, T>(keys: readonly K[], valueAt: (index: number, key: K) => T): Record<K, T> {
  return Object.fromEntries(keys.map((key, i) => [key, valueAt(i, key)])) as Record<K, T>;
}

/** A number, perhaps negative or with a decimal comma, and whatever follows it as its unit. */
function readCustomKpi(header: Row[number], cell: Row[number]): CustomKpiValue[] {
  const name = importText(header);
  const [, digits = '', unit = ''] = /^(-?[\d.,]+(?:e[+-]\d+)?)\s*(.*)$/s.exec(importText(cell)) ?? [];
  const value = Number.parseFloat(digits.replace(',', '.'));
  return name && Number.isFinite(value) ? [{ name, value, unit }] : [];
}
