import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import type { CalcSnapshot, CalcState } from '../db/types';
import { DEMO_CALC_STATE, mergeCalcState } from '../figures/calcState';
import { sanitizeText } from '../lib/text';

export function sanitizeScenarioName(name: string): string {
  return sanitizeText(name, 100);
}

/** Newest first. */
export function listSnapshots(): Promise<CalcSnapshot[]> {
  return db.calcSnapshots.orderBy('createdAt').reverse().toArray();
}

export async function saveSnapshot(typedName: string, state: CalcState): Promise<void> {
  const name = sanitizeScenarioName(typedName);
  const now = Date.now();
  const id = await db.calcSnapshots.add({ name, state, createdAt: now, updatedAt: now });
  await logAudit('snapshot', id, 'create', null, { name });
}

/** The whole state that the scenario keeps, or null when it is gone. */
export async function loadSnapshot(id: number): Promise<CalcState | null> {
  const snapshot = await db.calcSnapshots.get(id);
  return snapshot ? mergeCalcState(snapshot.state, DEMO_CALC_STATE) : null;
}

export async function deleteSnapshot(id: number): Promise<void> {
  const before = await db.transaction('rw', db.calcSnapshots, async () => {
    const snapshot = await db.calcSnapshots.get(id);
    await db.calcSnapshots.delete(id);
    return snapshot;
  });
  await logAudit('snapshot', id, 'delete', before);
}
