/*
 * Adds and deletes tags and notes either change in the audit trail once it is written; a write
 * that fails reaches the caller and leaves no entry.
 */
import { sanitizeText } from '../lib/text';
import { logAudit } from './audit';
import { db } from './schema';
import type { MudaType } from './types';

export async function addMudaTag(sessionId: number, stepId: number, type: MudaType, note: string): Promise<number> {
  const tag = { sessionId, stepId, type, note: sanitizeText(note, 500) };
  // Dexie puts a generated key into the object it is given; the copy keeps `tag` as it was for the
  // trail.
  const id = await db.mudaTags.add({ ...tag });
  await logAudit('mudaTag', id, 'create', null, tag);
  return id;
}

export async function deleteMudaTag(id: number): Promise<void> {
  // Has to be read before the deletion, or the trail couldn't tell what was there.
  const before = await db.mudaTags.get(id);
  await db.mudaTags.delete(id);
  await logAudit('mudaTag', id, 'delete', before);
}
