import { logAudit } from './audit';
import { db } from './schema';
import type { CalcSnapshot, Step, StepTemplate } from './types';

interface Restorable {
  step: Step;
  template: StepTemplate;
  snapshot: CalcSnapshot;
}

const TABLES = { step: db.steps, template: db.stepTemplates, snapshot: db.calcSnapshots };

/** Puts a deleted record back as it was; rejects where another one has its id by now. */
export async function restoreRecord<T extends keyof Restorable>(type: T, record: Restorable[T]): Promise<void> {
  await db.table(TABLES[type].name).add(record);
  await logAudit(type, record.id, 'create', null, record);
}
