/*
 * Changes and deletes reflections, reading each record before the write so that the audit log can
 * keep its earlier state.
 */
import { sanitizeText } from '../lib/text';
import { logAudit } from './audit';
import { db } from './schema';
import type { CoachingQuestionKey, Reflection } from './types';

export const ANSWER_MAX_LENGTH = 2000;

/** Changes one answer. Never rejects; false means that nothing was written. */
export async function updateReflectionField(id: number, field: CoachingQuestionKey, text: string): Promise<boolean> {
  try {
    // An unknown id ends here, before anything is written or logged.
    const before = await db.reflections.get(id);
    if (!before) return false;
    const answer = sanitizeText(text, ANSWER_MAX_LENGTH);
    await db.reflections.update(id, { ...({ [field]: answer } as Partial<Reflection>), updatedAt: Date.now() });
    await logAudit('reflection', id, 'update', before, { ...before, [field]: answer });
    return true;
  } catch {
    return false;
  }
}

/**
 * Unlike a change of an answer, this rejects when the database fails, so the caller has to handle
 * it.
 */
export async function deleteReflection(id: number): Promise<void> {
  const before = await db.reflections.get(id);
  await db.reflections.delete(id);
  await logAudit('reflection', id, 'delete', before);
}
