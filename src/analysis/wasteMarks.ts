import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import type { MudaType } from '../db/types';
import { sanitizeText } from '../lib/text';

/** A waste type on a step: it is marked when a tag of it is stored, and never has two. */
interface Mark {
  sessionId: number;
  stepId: number;
  type: MudaType;
}

const queues = new Map<string, Promise<void>>();

/**
 * Changes of one mark run one after the other, each from the tag that the one before left: presses and keystrokes come
 * faster than the database answers, and the last ones may come when the page is being left.
 */
function enqueue({ stepId, type }: Mark, job: () => Promise<void>): Promise<void> {
  const key = `${stepId}-${type}`;
  const done = (queues.get(key) ?? Promise.resolve()).catch(() => {}).then(job);
  queues.set(key, done);
  const forget = () => {
    if (queues.get(key) === done) queues.delete(key);
  };
  done.then(forget, forget);
  return done;
}

/** Removes the mark where it is set, otherwise sets it with this note. */
export function toggleMark(mark: Mark, note: string): Promise<void> {
  return enqueue(mark, () => replaceTag(mark, (isSet) => (isSet ? null : note)));
}

/** Gives a set mark another note. */
export function writeMarkNote(mark: Mark, note: string): Promise<void> {
  return enqueue(mark, () => replaceTag(mark, (isSet) => (isSet ? note : null)));
}

/** Puts a tag with the chosen note, or none, in the place of what is stored of this mark. */
async function replaceTag(mark: Mark, noteFor: (isSet: boolean) => string | null): Promise<void> {
  const { removed, added } = await db.transaction('rw', db.mudaTags, async () => {
    const ofStep = await db.mudaTags.where('[sessionId+stepId]').equals([mark.sessionId, mark.stepId]).toArray();
    const removed = ofStep.filter((tag) => tag.type === mark.type);
    await db.mudaTags.bulkDelete(removed.map(({ id }) => id));
    const note = noteFor(removed.length > 0);
    if (note === null) return { removed, added: null };
    const tag = { ...mark, note: sanitizeText(note, 500) };
    return { removed, added: { id: await db.mudaTags.add({ ...tag }), tag } };
  });
  for (const tag of removed) await logAudit('mudaTag', tag.id, 'delete', tag);
  if (added) await logAudit('mudaTag', added.id, 'create', null, added.tag);
}
