import { logAudit } from '../db/audit';
import { NOT_READ, useDbQuery } from '../db/live';
import { db } from '../db/schema';
import type { ChartConfig } from '../db/types';

/** What a chart is made of; without a session it belongs to none. */
type ChartFields = Omit<ChartConfig, 'id' | 'createdAt' | 'updatedAt' | 'sessionId'> & { sessionId?: number };

/** The saved charts of a session in the order in which they are shown. */
export async function readChartConfigs(sessionId: number): Promise<ChartConfig[]> {
  const charts = await db.chartConfigs.where('sessionId').equals(sessionId).toArray();
  return charts.sort((a, b) => a.sortOrder - b.sortOrder || a.id - b.id);
}

export function useChartConfigs(sessionId: number | undefined): ChartConfig[] {
  return useDbQuery(async () => (sessionId ? readChartConfigs(sessionId) : NOT_READ), [sessionId], NOT_READ);
}

/** Fails where the session has been deleted meanwhile: the chart would never be seen. */
export async function createChartConfig(fields: ChartFields): Promise<number> {
  const now = Date.now();
  const stored = { ...fields, sessionId: fields.sessionId ?? 0, createdAt: now, updatedAt: now };
  const id = await db.transaction('rw', db.sessions, db.chartConfigs, async () => {
    if (fields.sessionId && !(await db.sessions.get(fields.sessionId))) throw new Error('The session is gone');
    return db.chartConfigs.add({ ...stored });
  });
  await logAudit('chartConfig', id, 'create', null, stored);
  return id;
}

/** Fails where the chart has been deleted meanwhile. */
export async function updateChartConfig(id: number, changes: Partial<ChartFields>): Promise<void> {
  const stored = { ...changes, updatedAt: Date.now() };
  if ('sessionId' in changes) stored.sessionId = changes.sessionId ?? 0;
  const before = await db.chartConfigs.get(id);
  if (!before) throw new Error('The chart is gone');
  await db.chartConfigs.update(id, { ...stored });
  await logAudit('chartConfig', id, 'update', before, stored);
}

export async function deleteChartConfig(id: number): Promise<void> {
  const before = await db.chartConfigs.get(id);
  await db.chartConfigs.delete(id);
  await logAudit('chartConfig', id, 'delete', before);
}
