import { sanitizeFields } from '../lib/text';
import { recoverTyped, storeTyped } from '../lib/typedTexts';
import { logAudit } from './audit';
import { db } from './schema';
import { SESSION_FIELDS, type Session, type SessionFields } from './types';

export async function createSession(fields: SessionFields): Promise<number> {
  const clean = sanitizeFields(fields, SESSION_FIELDS);
  const now = Date.now();
  const id = await db.transaction('rw', db.sessions, db.steps, async () => {
    const added = await db.sessions.add({ ...clean, createdAt: now, updatedAt: now });
    // Steps of a session that once carried this id would show up in the new one.
    await db.steps.where('sessionId').equals(added).delete();
    return added;
  });
  await logAudit('session', id, 'create', null, clean);
  return id;
}

type SessionChanges = Partial<Omit<Session, 'id'>>;

const CHANGE_OF = 'session ';

/**
 * A change whose value is undefined removes that field. It is noted until it is stored: the page may be about to close, with
 * the field that it comes from.
 */
export function updateSession(id: number, changes: SessionChanges): Promise<void> {
  const noted = JSON.stringify(changes, (_, value) => value ?? null);
  return storeTyped(`${CHANGE_OF}${id} ${Object.keys(changes)}`, noted, () => storeChanges(id, changes));
}

/** Makes the changes that an earlier page had no time for. */
export function recoverSessionChanges(): Promise<void> {
  return recoverTyped(CHANGE_OF, async (place, noted) => {
    const changes = Object.entries(JSON.parse(noted)).map(([field, value]) => [field, value ?? undefined]);
    await updateSession(Number.parseInt(place, 10), Object.fromEntries(changes));
  });
}

async function storeChanges(id: number, changes: SessionChanges): Promise<void> {
  const clean = { ...changes, ...sanitizeFields(changes, SESSION_FIELDS) };
  const before = await db.sessions.get(id);
  await db.sessions.update(id, { ...clean, updatedAt: Date.now() });
  await logAudit('session', id, 'update', before, clean);
}

/** Deletes the session with everything that belongs to it alone. */
export async function deleteSession(id: number): Promise<void> {
  const before = await db.sessions.get(id);
  const owned = [db.mudaTags, db.reflections, db.sessionNotes, db.chartConfigs, db.steps, db.runs, db.coachingDrafts];
  await db.transaction('rw', [db.sessions, ...owned], async () => {
    for (const table of owned) await table.where('sessionId').equals(id).delete();
    await db.sessions.delete(id);
  });
  await logAudit('session', id, 'delete', before);
}
