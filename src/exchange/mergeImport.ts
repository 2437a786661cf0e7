import { logAudit } from '../db/audit';
import { repairRecords } from '../db/recordShape';
import { db } from '../db/schema';
import type { CalcState } from '../db/types';
import { isSessionBundle, readJsonFile } from './jsonFile';

/** Adds what a JSON file holds as new records beside the existing ones; gives the number of sessions added. */
export async function importJsonFile(file: Blob): Promise<number> {
  return importSessionsJson(await readJsonFile(file));
}

export async function importSessionsJson(bundle: unknown): Promise<number> {
  if (!isSessionBundle(bundle)) throw new Error('Ungültiges Quorvanta-JSON-Format');
  const sessions = repairRecords('sessions', bundle.sessions);
  const steps = repairRecords('steps', bundle.steps);
  const tags = repairRecords('mudaTags', bundle.mudaTags);
  const reflections = repairRecords('reflections', bundle.reflections);
  const notes = repairRecords('sessionNotes', bundle.sessionNotes);
  const scenarios = repairRecords('calcSnapshots', bundle.calcSnapshots);

  const tables = [db.sessions, db.steps, db.mudaTags, db.reflections, db.sessionNotes, db.calcSnapshots, db.auditLog];
  return db.transaction('rw', tables, async () => {
    const now = Date.now();
    const newSessionIds = new Map<number, number>();
    const newStepIds = new Map<number, number>();

    for (const session of sessions) {
      const own = <T extends { sessionId?: number }>(records: T[]) => records.filter(({ sessionId }) => sessionId === session.id);
      const sessionId = await db.sessions.add({ ...withoutId(session), updatedAt: now });
      const moved = <T extends { id: number }>(record: T) => ({ ...withoutId(record), sessionId });

      const ownSteps = own(steps);
      const stepIds = await db.steps.bulkAdd(ownSteps.map(moved), { allKeys: true });
      for (const [i, step] of ownSteps.entries()) newStepIds.set(step.id, stepIds[i] as number);
      await db.mudaTags.bulkAdd(own(tags).map((tag) => ({ ...moved(tag), stepId: newStepIds.get(tag.stepId) ?? tag.stepId })));
      if (session.id) await db.reflections.bulkAdd(own(reflections).map(moved));
      await db.sessionNotes.bulkAdd(own(notes).map(moved));

      newSessionIds.set(session.id, sessionId);
      await logAudit('session', sessionId, 'create', null, { operation: 'json-import', stepsImported: ownSteps.length });
    }

    const others = reflections.filter(({ sessionId }) => !sessionId || !newSessionIds.has(sessionId));
    await db.reflections.bulkAdd(others.map(withoutId));

    const present = new Set(await db.sessions.toCollection().primaryKeys());
    // A session here that happens to carry the same id as the missing one of the file is another session.
    const relinked = (old: number) => newSessionIds.get(old) ?? (present.has(old) ? undefined : old);
    await db.calcSnapshots.bulkAdd(scenarios.map((one) => ({ ...withoutId(one), state: relinkState(one.state, relinked) })));
    return sessions.length;
  });
}

function withoutId<T extends { id: number }>({ id: _, ...fields }: T): Omit<T, 'id'> {
  return fields;
}

/** The state with its links to sessions led through the function; undefined removes a link. */
function relinkState(state: CalcState, relinked: (sessionId: number) => number | undefined): CalcState {
  const copy = relinkRecord(state, relinked);
  return state.zielKennzahlen
    ? { ...copy, zielKennzahlen: state.zielKennzahlen.map((row) => relinkRecord(row, relinked)) }
    : copy;
}

function relinkRecord<T extends { linkedSessionId?: number }>(record: T, relinked: (sessionId: number) => number | undefined): T {
  if (!record.linkedSessionId) return record;
  const { linkedSessionId, ...others } = record;
  const link = relinked(linkedSessionId);
  return (link === undefined ? others : { ...record, linkedSessionId: link }) as T;
}
