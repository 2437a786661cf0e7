import type { CSSProperties } from 'react';
import type { CalcState } from '../db/types';
import type { KnownKpis, KpiResult } from '../figures/kpis';
import { readNumber } from '../lib/numbers';
import { formatEmployees, formatFigure } from './format';

/** Which direction is an improvement; figures without one are only compared in size. */
export type Better = 'lower' | 'higher';

export interface ComparisonRow {
  /** A key of the catalog, or the text itself where it is the same in every language. */
  label: string;
  unit?: string;
  ist: string;
  ziel: string;
  better?: Better;
}

type KpiRow = [label: string, figure: keyof KpiResult, unit: string, better?: Better];

const ROWS_BEFORE_NWZZ: readonly KpiRow[] = [
  ['calc.results.netWorktime', 'nettoArbeitszeitMin', 'calc.units.min'],
  ['calc.results.customerTakt', 'kundentaktSec', 'calc.units.sec'],
  ['calc.results.plannedCycleTime', 'geplZykluszeitSec', 'calc.units.sec'],
];
const ROWS_AFTER_NWZZ: readonly KpiRow[] = [
  ['calc.results.assemblyTimeTotal', 'montageZeitGesamtSec', 'calc.units.sec', 'lower'],
  ['calc.results.assemblyTimePerPiece', 'montageZeitProStueckSec', 'calc.units.sec', 'lower'],
  ['calc.results.setupTimePerDay', 'ruestzeitMin', 'calc.units.min', 'lower'],
  ['calc.results.disruptionTimePerDay', 'stoerzeitMin', 'calc.units.min', 'lower'],
  ['calc.results.productivity', 'produktivitaet', 'calc.units.piecesPerEmployee', 'higher'],
  ['calc.results.swip', 'swip', 'calc.units.pieces', 'lower'],
  ['calc.results.throughputTime', 'durchlaufzeitMin', 'calc.units.min', 'lower'],
  ['calc.results.oee', 'oee', 'calc.units.pct', 'higher'],
  ['calc.results.utilization', 'kapazitaetAuslastungPct', 'calc.units.pct'],
];

/** The key figures of both sides as the overview lists them. */
export function overviewRows(state: CalcState, ist: KnownKpis, ziel: KnownKpis): ComparisonRow[] {
  const row = ([label, figure, unit, better]: KpiRow): ComparisonRow => ({
    label,
    unit,
    ist: formatFigure(ist[figure]),
    ziel: formatFigure(ziel[figure]),
    better,
  });
  return [
    {
      label: 'calc.results.maPerDay',
      ist: formatEmployees(ist.mitarbeiterProTag),
      ziel: formatEmployees(ziel.mitarbeiterProTag),
      better: 'lower',
    },
    ...ROWS_BEFORE_NWZZ.map(row),
    {
      label: 'NWZZ',
      unit: 'calc.units.sec',
      ist: formatFigure(state.ist.nwzzSec || undefined),
      ziel: formatFigure(state.ziel.nwzzSec || undefined),
      better: 'lower',
    },
    ...ROWS_AFTER_NWZZ.map(row),
  ];
}

export interface Comparison {
  /** Absent where neither side is better. */
  trend?: 'improved' | 'worsened';
  /** Length of the bar in per cent of its track. */
  width: number;
}

/** Compares the two figures as they are displayed, so that the bar says what the reader sees. */
export function compareTexts(istText: string, zielText: string, better?: Better): Comparison {
  const ist = readNumber(istText);
  const ziel = readNumber(zielText);
  if (ist === undefined || ziel === undefined) return { width: 0 };
  if (!better) return { width: ist === 0 ? 0 : (Math.abs(ziel) / Math.max(Math.abs(ist), Math.abs(ziel))) * 100 };
  if (ist === ziel) return { width: 0 };
  const gain = better === 'lower' ? ist - ziel : ziel - ist;
  return {
    trend: gain > 0 ? 'improved' : 'worsened',
    width: ist > 0 ? Math.min(100, Math.max(0, (gain / ist) * 100)) : 0,
  };
}

/** The colours of an improvement span the whole track, so that a small one shows only the first of them. */
export function comparisonBarStyle(width: number, improved: boolean): CSSProperties {
  if (!improved) return { width: `${width}%`, background: '#ef4444' };
  return {
    width: `${width}%`,
    backgroundImage: 'linear-gradient(to right, #f59e0b, #06b6d4, #60a5fa)',
    backgroundSize: `${width > 0 ? 10000 / width : 100}% 100%`,
  };
}

/** How much of the actual value the target leaves, in per cent; full where the target is no better. */
export function remainingShare(ist: number | undefined, ziel: number | undefined, better: Better): number {
  if (ist === undefined || ziel === undefined) return 0;
  const [part, whole] = better === 'lower' ? [ziel, ist] : [ist, ziel];
  return whole > 0 ? Math.min((part / whole) * 100, 100) : 0;
}
