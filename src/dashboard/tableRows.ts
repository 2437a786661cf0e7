import type { TFunction } from 'i18next';
import type { CalcState, Reflection, Step, ValueCategory } from '../db/types';
import { difference, type KpiResult, knownKpis, targetKpis } from '../figures/kpis';
import { aboveTaktMs, type StepStats, stepStats, sum } from '../figures/steps';
import { formatDay, formatNumber, formatPercent } from '../i18n/format';
import { ownUnit } from '../i18n/ownWord';
import { shownSteps } from '../recorder/stepNames';
import { formatWidgetDuration } from './durations';
import { cycleStats, recordedCycles } from './sessionFigures';
import type { TableTemplate } from './widgetTypes';

export type Tone = 'good' | 'warn' | 'bad' | 'soft';

interface Cell {
  text: string;
  tone?: Tone;
  /** The whole text where the cell shows a part of it. */
  title?: string;
}

interface TableRow {
  cells: Record<string, Cell>;
  tone?: Tone;
}

/** What a table widget shows: rows, or a text in their place. */
export interface TableContent {
  rows: TableRow[];
  footer?: Cell & { label: string };
  empty?: Cell;
}

export interface TableSources {
  steps: readonly Step[];
  calcState?: CalcState;
  reflections: readonly Reflection[];
  targetTaktTimeSec?: number;
}

type TimedStep = Step & StepStats;
/** The same with what each step took, and the name that it shows. */
interface TimedSources extends TableSources {
  steps: readonly TimedStep[];
}

interface ColumnHead {
  key: string;
  /** In the catalogs' group "dashboard"; absent where the rows name themselves. */
  labelKey?: string;
  /** Not among the columns shown at first. */
  optional?: boolean;
  /** Holds whole sentences. */
  prose?: boolean;
}

interface Column<R> extends ColumnHead {
  cell: (row: R, t: TFunction, tCommon: TFunction) => Cell;
}

interface Table<R> {
  rows: (sources: TimedSources) => readonly R[];
  rowTone?: (row: R) => Tone | undefined;
  /** Of a row that is not known only its name, the first cell, stands. */
  isKnown?: (row: R) => boolean;
  /** In the order in which they stand. */
  columns: readonly Column<R>[];
  footer?: (rows: readonly R[], t: TFunction) => Cell & { label: string };
  /** Stands in the place of rows where there are none. */
  empty?: (sources: TableSources, t: TFunction) => Cell;
}

interface BuiltTable {
  columns: readonly ColumnHead[];
  build: (sources: TimedSources, t: TFunction, tCommon: TFunction) => TableContent;
}

const UNKNOWN: Cell = { text: '—', tone: 'soft' };
const noData = (t: TFunction): Cell => ({ text: t('dashboard.noData') });

function table<R>({ rows, rowTone, isKnown = () => true, columns, footer, empty = (_, t) => noData(t) }: Table<R>): BuiltTable {
  return {
    columns,
    build: (sources, t, tCommon) => {
      const items = rows(sources);
      if (items.length === 0) return { rows: [], empty: empty(sources, t) };
      return {
        rows: items.map((row) => ({
          tone: rowTone?.(row),
          cells: Object.fromEntries(
            columns.map(({ key, cell }, i) => [key, i === 0 || isKnown(row) ? cell(row, t, tCommon) : UNKNOWN]),
          ),
        })),
        footer: footer?.(items, t),
      };
    },
  };
}

const known = (value: number, format = formatNumber) => (Number.isFinite(value) ? format(value, 1) : '—');

function truncateText(text: string, limit = 60): string {
  return text.length > limit ? `${text.slice(0, limit)}…` : text;
}

const whole = (text: string): Cell => ({ text, title: text });
const shortened = (text = ''): Cell => ({ text: truncateText(text), title: text });
const duration = (ms: number): Cell => ({ text: formatWidgetDuration(ms) });
const signed = (value: number, text: string) => (value > 0 ? `+${text}` : text);
const minCell = ({ minMs }: StepStats): Cell => ({ ...duration(minMs), tone: 'good' });
const maxCell = ({ maxMs }: StepStats): Cell => ({ ...duration(maxMs), tone: 'warn' });
const isTimed = ({ count }: StepStats) => count > 0;
const percent = (part: number, total: number) => formatPercent(total > 0 ? (part / total) * 100 : 0);

const CATEGORY_CELLS: Record<ValueCategory, { textKey: string; tone: Tone }> = {
  value: { textKey: 'dashboard.categoryValue', tone: 'good' },
  necessary: { textKey: 'dashboard.categoryNecessary', tone: 'warn' },
  waste: { textKey: 'dashboard.categoryWaste', tone: 'bad' },
};
const UNCLASSIFIED = { textKey: 'dashboard.notClassified', tone: 'soft' } as const;

const tables: Record<TableTemplate, BuiltTable> = {
  cycleTimes: table({
    rows: ({ steps }) => {
      const cycles = recordedCycles(steps);
      const { minMs, avgMs } = cycleStats(cycles);
      return cycles.map(({ nr, totalMs, comparable }) => ({
        nr,
        totalMs,
        isBest: comparable && totalMs === minMs,
        deviationMs: comparable ? totalMs - avgMs : undefined,
      }));
    },
    rowTone: ({ isBest }) => (isBest ? 'good' : undefined),
    columns: [
      { key: 'cycle', labelKey: 'cycle', cell: ({ nr }, t) => ({ text: `${t('dashboard.cycle')} ${nr}` }) },
      { key: 'total', labelKey: 'total', cell: ({ totalMs }) => duration(totalMs) },
      {
        key: 'deviation',
        labelKey: 'deviation',
        cell: ({ deviationMs: ms }) =>
          ms === undefined
            ? UNKNOWN
            : { text: signed(ms, formatWidgetDuration(Math.abs(ms))), tone: ms > 0 ? 'warn' : ms < 0 ? 'good' : 'soft' },
      },
    ],
  }),

  stepComparison: table({
    rows: ({ steps }) => steps,
    isKnown: isTimed,
    columns: [
      { key: 'step', labelKey: 'step', cell: ({ name }) => whole(name) },
      { key: 'avg', labelKey: 'avg', cell: ({ avgMs }) => duration(avgMs) },
      { key: 'min', labelKey: 'min', cell: minCell },
      { key: 'max', labelKey: 'max', cell: maxCell },
    ],
  }),

  kpiOverview: table({
    rows: ({ steps }) => {
      if (steps.length === 0) return [];
      const cycles = recordedCycles(steps);
      const { minMs, avgMs } = cycleStats(cycles);
      const above0 = (ms: number) => (ms > 0 ? formatWidgetDuration(ms) : '—');
      return [
        { name: 'steps', value: String(steps.length) },
        { name: 'measurements', value: String(cycles.length) },
        { name: 'avgCycleTime', value: above0(avgMs) },
        { name: 'best', value: above0(minMs) },
        { name: 'total', value: above0(sum(steps.map(({ avgMs }) => avgMs))) },
      ];
    },
    columns: [
      { key: 'label', cell: ({ name }, t) => ({ text: t(`dashboard.${name}`) }) },
      { key: 'value', cell: ({ value }) => ({ text: value }) },
    ],
  }),

  istZiel: table({
    rows: ({ calcState }) => {
      if (!calcState) return [];
      const ist = knownKpis(calcState.ist);
      const ziel = targetKpis(calcState);
      return istZielRows.map(({ key, unit = '', higherIsBetter }) => {
        const change = difference(ziel[key], ist[key]);
        const isBetter = higherIsBetter ? change > 0 : change < 0;
        return { key, unit: ownUnit(unit), ist: ist[key], ziel: ziel[key], change, isBetter };
      });
    },
    columns: [
      { key: 'kennzahl', labelKey: 'colKennzahl', cell: ({ key }, _, tCommon) => whole(tCommon(`kpi.${key}`)) },
      { key: 'ist', labelKey: 'colIst', cell: ({ ist, unit }) => ({ text: withUnit(ist, unit) }) },
      { key: 'ziel', labelKey: 'colZiel', cell: ({ ziel, unit }) => ({ text: withUnit(ziel, unit) }) },
      {
        key: 'differenz',
        labelKey: 'colDifferenz',
        cell: ({ ist, ziel, unit, change, isBetter }) => ({
          text: ist === undefined || ziel === undefined ? '—' : signed(change, withUnit(change, unit)),
          tone: change === 0 ? 'soft' : isBetter ? 'good' : 'warn',
        }),
      },
    ],
    empty: (_, t) => ({ text: t('dashboard.noCalcData') }),
  }),

  coaching: table({
    rows: ({ reflections }) => reflections,
    columns: [
      { key: 'datum', labelKey: 'colDatum', cell: ({ date }) => ({ text: formatDay(date) }) },
      { key: 'zielState', labelKey: 'colZielState', prose: true, cell: ({ targetState }) => shortened(targetState) },
      { key: 'experiment', labelKey: 'colExperiment', prose: true, cell: ({ nextExperiment }) => shortened(nextExperiment) },
      { key: 'erkenntnis', labelKey: 'colErkenntnis', prose: true, cell: ({ learnings }) => shortened(learnings) },
      {
        key: 'status',
        labelKey: 'colStatus',
        optional: true,
        cell: ({ learnings = '' }, t) =>
          learnings.trim()
            ? { text: t('dashboard.statusAbgeschlossen'), tone: 'good' }
            : { text: t('dashboard.statusOffen'), tone: 'warn' },
      },
    ],
    empty: (_, t) => ({ text: t('dashboard.noReflections') }),
  }),

  bottleneck: table({
    rows: ({ steps }) => {
      const slowest = Math.max(...steps.map(({ avgMs }) => avgMs));
      return steps
        .map((step) => ({ ...step, isBottleneck: isTimed(step) && step.avgMs === slowest }))
        .sort((a, b) => b.avgMs - a.avgMs);
    },
    rowTone: ({ isBottleneck }) => (isBottleneck ? 'bad' : undefined),
    isKnown: isTimed,
    columns: [
      { key: 'schritt', labelKey: 'colSchritt', cell: ({ name }) => whole(name) },
      { key: 'avgZeit', labelKey: 'colAvgZeit', cell: ({ avgMs }) => duration(avgMs) },
      { key: 'min', labelKey: 'min', optional: true, cell: minCell },
      { key: 'max', labelKey: 'max', optional: true, cell: maxCell },
      {
        key: 'spanne',
        labelKey: 'colSpanne',
        cell: ({ minMs, maxMs }) => duration(maxMs - minMs),
      },
      {
        key: 'status',
        labelKey: 'colStatus',
        cell: ({ isBottleneck }, t) =>
          isBottleneck
            ? { text: t('dashboard.statusEngpass'), tone: 'bad' }
            : { text: t('dashboard.statusNormal'), tone: 'soft' },
      },
    ],
  }),

  taktTime: table({
    rows: ({ steps, targetTaktTimeSec: taktSec = 0 }) =>
      taktSec > 0 ? steps.map((step) => ({ ...step, taktSec, overMs: aboveTaktMs(step.avgMs, taktSec) })) : [],
    isKnown: isTimed,
    columns: [
      { key: 'schritt', labelKey: 'colSchritt', cell: ({ name }) => whole(name) },
      { key: 'avgZeit', labelKey: 'colAvgZeit', cell: ({ avgMs }) => duration(avgMs) },
      { key: 'taktzeit', labelKey: 'colTaktzeit', cell: ({ taktSec }) => ({ ...duration(taktSec * 1000), tone: 'soft' }) },
      {
        key: 'differenz',
        labelKey: 'colDifferenz',
        optional: true,
        cell: ({ overMs }) => ({
          text: signed(overMs, formatWidgetDuration(Math.abs(overMs))),
          tone: overMs > 0 ? 'bad' : 'good',
        }),
      },
      {
        key: 'status',
        labelKey: 'colStatus',
        cell: ({ overMs }, t) =>
          overMs > 0
            ? { text: t('dashboard.statusUeberTakt'), tone: 'bad' }
            : { text: t('dashboard.statusImTakt'), tone: 'good' },
      },
    ],
    empty: ({ steps }, t) => (steps.length === 0 ? noData(t) : { text: t('dashboard.setTaktTimeHint'), tone: 'warn' }),
  }),

  valueStream: table({
    rows: ({ steps }) => {
      const totalMs = sum(steps.map(({ avgMs }) => avgMs));
      return steps.map((step) => ({ ...step, totalMs }));
    },
    columns: [
      { key: 'schritt', labelKey: 'colSchritt', cell: ({ name }) => whole(name) },
      {
        key: 'kategorie',
        labelKey: 'colKategorie',
        cell: ({ valueCategory }, t) => {
          const { textKey, tone } = valueCategory ? CATEGORY_CELLS[valueCategory] : UNCLASSIFIED;
          return { text: t(textKey), tone };
        },
      },
      { key: 'avgZeit', labelKey: 'colAvgZeit', cell: ({ avgMs }) => (avgMs > 0 ? duration(avgMs) : UNKNOWN) },
      { key: 'anteil', labelKey: 'colAnteil', cell: ({ avgMs, totalMs }) => ({ text: percent(avgMs, totalMs) }) },
    ],
    footer: (rows, t) => {
      const valueMs = sum(rows.map(({ avgMs, valueCategory }) => (valueCategory === 'value' ? avgMs : 0)));
      return { label: t('dashboard.valueAddRatio'), text: percent(valueMs, rows[0]?.totalMs ?? 0), tone: 'good' };
    },
  }),
};

/** The columns of a template in the order in which they stand. */
export function tableColumns(template: TableTemplate): readonly ColumnHead[] {
  return tables[template].columns;
}

export function defaultTableColumns(template: TableTemplate): string[] {
  return tableColumns(template).flatMap(({ key, labelKey, optional }) => (optional || !labelKey ? [] : [key]));
}

export function buildTable(template: TableTemplate, sources: TableSources, t: TFunction, tCommon: TFunction): TableContent {
  const steps = shownSteps(sources.steps, t).map((step) => ({ ...step, ...stepStats(step) }));
  return tables[template].build({ ...sources, steps }, t, tCommon);
}

function withUnit(figure: number | undefined, unit: string): string {
  if (figure === undefined) return '—';
  return unit === '%' ? known(figure, formatPercent) : known(figure) + unit;
}

const istZielRows: readonly { key: keyof KpiResult; unit?: string; higherIsBetter?: boolean }[] = [
  { key: 'kundentaktSec', unit: 's' },
  { key: 'geplZykluszeitSec', unit: 's' },
  { key: 'montageZeitGesamtSec', unit: 's' },
  { key: 'nettoArbeitszeitMin', unit: 'min' },
  { key: 'ruestzeitMin', unit: 'min' },
  { key: 'stoerzeitMin', unit: 'min' },
  { key: 'durchlaufzeitMin', unit: 'min' },
  { key: 'mitarbeiterProTag' },
  { key: 'swip' },
  { key: 'produktivitaet', unit: 'Stk/MA', higherIsBetter: true },
  { key: 'oee', unit: '%', higherIsBetter: true },
  { key: 'kapazitaetAuslastungPct', unit: '%', higherIsBetter: true },
];
