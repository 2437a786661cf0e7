import { logAudit } from '../db/audit';
import { incomingRecords, isRecord } from '../db/recordShape';
import { db } from '../db/schema';
import { type Excess, withoutAbsurdSessions } from './excess';
import { ForeignFileError, isSessionBundle, readJsonFile } from './jsonFile';
import { relinkState } from './relink';

/** Adds what a JSON file holds as new records beside the existing ones; gives the number of sessions added. */
export async function importJsonFile(file: Blob, onExcess: (excess: Excess) => void = () => {}): Promise<number> {
  const bundle = await readJsonFile(file);
  return importSessionsJson(isSessionBundle(bundle) ? withoutAbsurdSessions(bundle, onExcess) : bundle);
}

export async function importSessionsJson(bundle: unknown): Promise<number> {
  if (!isSessionBundle(bundle)) throw new ForeignFileError('Ungültiges Quorvanta-JSON-Format');
  const sessions = bundle.sessions.filter(isRecord);
  const steps = bySession(bundle.steps);
  const tags = bySession(bundle.mudaTags);
  const reflections = bySession(bundle.reflections);
  const notes = bySession(bundle.sessionNotes);

  const tables = [
    db.sessions,
    db.steps,
    db.mudaTags,
    db.reflections,
    db.sessionNotes,
    db.calcSnapshots,
    db.sessionArrivals,
    db.auditLog,
  ];
  return db.transaction('rw', tables, async () => {
    const now = Date.now();
    const newSessionIds = new Map<unknown, number>();
    const newStepIds = new Map<unknown, number>();

    for (const [i, session] of incomingRecords('sessions', sessions).entries()) {
      const oldId = sessions[i]?.id;
      const sessionId = await db.sessions.add({ ...withoutId(session), updatedAt: now });
      await db.sessionArrivals.put({ sessionId, arrivedAt: now });
      // What belongs together is told by the ids as the file has them, of whatever kind they are.
      const own = (records: Map<unknown, FileRecord[]>): FileRecord[] =>
        (records.get(oldId) ?? []).map((record) => ({ ...withoutId(record), sessionId }));

      const stepIds = await db.steps.bulkAdd(incomingRecords('steps', own(steps)), { allKeys: true });
      for (const [place, step] of (steps.get(oldId) ?? []).entries()) newStepIds.set(step.id, stepIds[place] as number);
      // The mark of a step that was deleted must not pass to another one, which happens to get its number here.
      const marks = own(tags).map((tag) => ({ ...tag, stepId: newStepIds.get(tag.stepId) ?? 0 }));
      await db.mudaTags.bulkAdd(incomingRecords('mudaTags', marks));
      if (oldId) await db.reflections.bulkAdd(incomingRecords('reflections', own(reflections)));
      await db.sessionNotes.bulkAdd(incomingRecords('sessionNotes', own(notes)));

      newSessionIds.set(oldId, sessionId);
      await logAudit('session', sessionId, 'create', null, { operation: 'json-import', stepsImported: stepIds.length });
    }

    const others = recordsOf(bundle.reflections).filter(({ sessionId }) => !sessionId || !newSessionIds.has(sessionId));
    await db.reflections.bulkAdd(incomingRecords('reflections', others).map(withoutId));

    const present = new Set(await db.sessions.toCollection().primaryKeys());
    // A session here that happens to carry the same id as the missing one of the file is another session.
    const relinked = (old: number) => newSessionIds.get(old) ?? (present.has(old) ? undefined : old);
    const scenarios = incomingRecords('calcSnapshots', bundle.calcSnapshots);
    await db.calcSnapshots.bulkAdd(
      scenarios.map((one) => ({
        ...withoutId(one),
        state: relinkState(one.state, relinked, (stepId) => newStepIds.get(stepId)),
      })),
    );
    return sessions.length;
  });
}

type FileRecord = Record<string, unknown>;

function recordsOf(entries: unknown): FileRecord[] {
  return Array.isArray(entries) ? entries.filter(isRecord) : [];
}

function bySession(entries: unknown): Map<unknown, FileRecord[]> {
  const groups = new Map<unknown, FileRecord[]>();
  for (const record of recordsOf(entries)) {
    const group = groups.get(record.sessionId);
    if (group) group.push(record);
    else groups.set(record.sessionId, [record]);
  }
  return groups;
}

function withoutId<T extends { id?: unknown }>({ id: _, ...fields }: T): Omit<T, 'id'> {
  return fields;
}
