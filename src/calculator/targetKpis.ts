import type { KpiKey, Step, TargetKpiRow } from '../db/types';
import { computeMeasuredKpis } from '../figures/cycles';
import type { KpiCatalogEntry } from '../figures/kpiCatalog';
import type { KnownKpis } from '../figures/kpis';
import { roundTo } from '../lib/format';

/** So many linked sessions are read; the rows of further ones show what they store. */
const MAX_LINKED_SESSIONS = 5;

export function linkedSessionIds(rows: readonly TargetKpiRow[]): number[] {
  const ids = rows.flatMap(({ linkedSessionId }) => linkedSessionId ?? []);
  return [...new Set(ids)].slice(0, MAX_LINKED_SESSIONS);
}

/** The figure that a linked session or the target's own inputs give for the row; undefined where the stored value holds. */
export function liveValue(
  row: TargetKpiRow,
  entry: KpiCatalogEntry | undefined,
  stepsOf: ReadonlyMap<number, readonly Step[]>,
  zielResult: KnownKpis,
): number | undefined {
  const steps = row.linkedSessionId === undefined ? undefined : stepsOf.get(row.linkedSessionId);
  if (row.locked || !entry || !steps?.length) return undefined;
  const figures: Partial<Record<string, number>> =
    entry.source === 'measured' ? { ...computeMeasuredKpis(steps) } : { ...zielResult };
  const figure = figures[entry.key];
  return figure === undefined ? undefined : roundTo(figure, 2);
}

/** The NWZZ that a linked session measured since its row last took one over, if there is one. */
export function newNwzz(rows: readonly { row: TargetKpiRow; live?: number }[]): number | undefined {
  const linked = rows.find(({ row }) => row.key === 'nwzz' && !row.locked && row.linkedSessionId);
  return linked?.live === linked?.row.value ? undefined : linked?.live || undefined;
}

export function unusedEntries(catalog: readonly KpiCatalogEntry[], rows: readonly TargetKpiRow[]): KpiCatalogEntry[] {
  return catalog.filter(({ key }) => rows.every((row) => row.key !== key));
}

export type RowsUpdate = (rows: TargetKpiRow[]) => TargetKpiRow[];

export function addRow(key: KpiKey): RowsUpdate {
  return (rows) => [...rows, { key, value: 0, locked: false }];
}

export function removeRow(index: number): RowsUpdate {
  return (rows) => rows.filter((_, i) => i !== index);
}

/** It takes the place of one that was added for the same key figure since. */
export function putBackRow(index: number, row: TargetKpiRow): RowsUpdate {
  return (rows) => rows.filter(({ key }) => key !== row.key).toSpliced(index, 0, row);
}

function changeRow(index: number, change: (row: TargetKpiRow) => TargetKpiRow): RowsUpdate {
  return (rows) => rows.map((row, i) => (i === index ? change(row) : row));
}

export function toggleLock(index: number): RowsUpdate {
  return changeRow(index, (row) => ({ ...row, locked: !row.locked }));
}

export function setKey(index: number, key: KpiKey): RowsUpdate {
  return changeRow(index, (row) => ({ ...row, key }));
}

/** A typed value ends the row's link for good; a locked row stays as it is. */
export function setValue(index: number, value: number): RowsUpdate {
  return changeRow(index, (row) => (row.locked ? row : { key: row.key, value, locked: false }));
}
