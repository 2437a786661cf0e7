import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import { type CoachingQuestionKey, REFLECTION_FIELDS, type Reflection } from '../db/types';
import { defined, recordOf } from '../lib/records';
import { sanitizeText } from '../lib/text';

export const ANSWER_MAX_LENGTH = 2000;

export interface ReflectionInput extends Omit<Reflection, 'id' | 'createdAt' | 'updatedAt'> {
  /** The reflection that is being edited. */
  id?: number;
}

/**
 * Stores one coaching and gives its id. An edited reflection keeps its day and session. For a session every coaching
 * adds a reflection; without one a day has a single reflection, and the later coaching replaces the earlier.
 */
export async function saveReflection({ id, date, sessionId, ...input }: ReflectionInput): Promise<number> {
  // A part that is not given stands here as undefined: an update removes it from the record.
  const content = {
    ...recordOf(REFLECTION_FIELDS, (field) => sanitizeText(input[field], ANSWER_MAX_LENGTH)),
    measurability: input.measurability,
    kpis: input.kpis,
    customKpis: input.customKpis?.map(({ name, value, unit }) => ({
      name: sanitizeText(name, 100),
      value,
      unit: sanitizeText(unit, 20),
    })),
  };
  const added = { date, ...(sessionId && { sessionId }), ...content };
  const now = Date.now();

  const saved = await db.transaction('rw', db.reflections, async () => {
    const before = id === undefined ? await reflectionToReplace(date, sessionId) : await db.reflections.get(id);
    if (!before) return { id: await db.reflections.add({ ...defined(added), createdAt: now, updatedAt: now }) };
    await db.reflections.update(before.id, { ...content, updatedAt: now });
    return { id: before.id, before };
  });

  if (saved.before) await logAudit('reflection', saved.id, 'update', saved.before, defined(id === undefined ? added : content));
  else await logAudit('reflection', saved.id, 'create', null, defined(added));
  return saved.id;
}

/** Brings back a coaching that a later one of its day has replaced, beside that. */
export async function restoreReplaced({ id: _, ...replaced }: Reflection): Promise<void> {
  const id = await db.reflections.add({ ...replaced });
  await logAudit('reflection', id, 'create', null, replaced);
}

/** Changes one answer. Never rejects; false means that nothing was written. */
export async function updateReflectionField(id: number, field: CoachingQuestionKey, text: string): Promise<boolean> {
  try {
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

export async function deleteReflection(id: number): Promise<void> {
  const before = await db.reflections.get(id);
  await db.reflections.delete(id);
  await logAudit('reflection', id, 'delete', before);
}

/** The day's first reflection without a session; a coaching for a session replaces none. */
async function reflectionToReplace(date: string, sessionId: number | undefined): Promise<Reflection | undefined> {
  if (sessionId) return undefined;
  const sameDay = await db.reflections.where('date').equals(date).toArray();
  return sameDay.find((reflection) => !reflection.sessionId);
}
