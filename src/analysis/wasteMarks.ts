import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import type { MudaType } from '../db/types';
import { answered } from '../lib/leaving';
import { sanitizeText } from '../lib/text';
import { forgetTyped, recoverTyped, storeTyped } from '../lib/typedTexts';

/** A waste type on a step: it is marked when a tag of it is stored, and never has two. */
interface Mark {
  sessionId: number;
  stepId: number;
  type: MudaType;
}

const NOTE_OF = 'waste note ';
const placeOf = ({ sessionId, stepId, type }: Mark) => `${NOTE_OF}${sessionId} ${stepId} ${type}`;

/** Removes the mark where it is set, and gives the note that went with it; otherwise sets it. */
export function toggleMark(mark: Mark): Promise<string | undefined> {
  forgetTyped(placeOf(mark));
  return answered(() => replaceTag(mark, (isSet) => (isSet ? null : '')));
}

/** Sets the mark with this note, whether it is set by now or not. */
export function restoreMark(mark: Mark, note: string): Promise<unknown> {
  return answered(() => replaceTag(mark, () => note));
}

/** Gives a set mark another note, and answers with it as it is stored. */
export async function writeMarkNote(mark: Mark, note: string): Promise<string> {
  await storeTyped(placeOf(mark), note, () => replaceTag(mark, (isSet) => (isSet ? note : null)));
  return cleanNote(note);
}

/** Stores the notes that an earlier page had no time for. */
export function recoverMarkNotes(): Promise<void> {
  return recoverTyped(NOTE_OF, (place, note) => {
    const [sessionId, stepId, type] = place.split(' ');
    return writeMarkNote({ sessionId: Number(sessionId), stepId: Number(stepId), type: type as MudaType }, note);
  });
}

/**
 * Puts a tag with the chosen note, or none, in the place of what is stored of this mark. Gives the note of a removed one.
 * Presses and keystrokes come faster than the database answers: it takes them one after the other, as they came.
 */
function replaceTag({ sessionId, stepId, type }: Mark, noteFor: (isSet: boolean) => string | null): Promise<string | undefined> {
  return db.transaction('rw', db.mudaTags, db.auditLog, async () => {
    const ofStep = await db.mudaTags.where('[sessionId+stepId]').equals([sessionId, stepId]).toArray();
    const stored = ofStep.filter((tag) => tag.type === type);
    for (const { id } of stored) await deleteMudaTag(id);
    const note = noteFor(stored.length > 0);
    if (note === null) return stored[0]?.note;
    await addMudaTag(sessionId, stepId, type, note);
  });
}

const cleanNote = (note: string) => sanitizeText(note, 500);

async function addMudaTag(sessionId: number, stepId: number, type: MudaType, note: string): Promise<number> {
  const tag = { sessionId, stepId, type, note: cleanNote(note) };
  const id = await db.mudaTags.add({ ...tag });
  await logAudit('mudaTag', id, 'create', null, tag);
  return id;
}

async function deleteMudaTag(id: number): Promise<void> {
  const before = await db.mudaTags.get(id);
  await db.mudaTags.delete(id);
  await logAudit('mudaTag', id, 'delete', before);
}
