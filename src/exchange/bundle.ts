import { db } from '../db/schema';
import type { CalcSnapshot, MudaTag, Reflection, Session, SessionNote, Step } from '../db/types';
import { byNr } from '../lib/list';
import { cutToBytes } from '../lib/text';

/** What belongs to a session besides its steps. */
interface Attachments {
  calcSnapshots: CalcSnapshot[];
  mudaTags: MudaTag[];
  reflections: Reflection[];
  sessionNotes: SessionNote[];
}

const attached = [db.calcSnapshots, db.mudaTags, db.reflections, db.sessionNotes];

export function readAttachments(sessionId: number): Promise<Attachments> {
  return db.transaction('r', attached, async () => ({
    // Read all at once: one by one they would hold up a lap.
    calcSnapshots: (await db.calcSnapshots.toArray()).filter(({ state }) => state?.linkedSessionId === sessionId),
    mudaTags: await db.mudaTags.where({ sessionId }).toArray(),
    reflections: await db.reflections.where({ sessionId }).toArray(),
    sessionNotes: await db.sessionNotes.where({ sessionId }).toArray(),
  }));
}

/** The steps of a session in their order, also those that are too many for a page. */
export async function readAllSteps(sessionId: number): Promise<Step[]> {
  return (await db.steps.where({ sessionId }).toArray()).sort(byNr);
}

interface StoredSession {
  session: Session;
  steps: Step[];
  attachments: Attachments;
}

/** The whole session as it stands at one moment, or undefined when there is none. */
export function readStoredSession(sessionId: number): Promise<StoredSession | undefined> {
  return db.transaction('r', [db.sessions, db.steps, ...attached], async () => {
    const session = await db.sessions.get(sessionId);
    return session && { session, steps: await readAllSteps(sessionId), attachments: await readAttachments(sessionId) };
  });
}

/** The fields that every JSON file of one session ends with, in their order. */
export function bundleFields(session: Session, steps: readonly Step[], attachments: Attachments) {
  const { calcSnapshots, mudaTags, reflections, sessionNotes } = attachments;
  return { sessions: [session], steps, calcSnapshots, auditLog: [], mudaTags, reflections, sessionNotes };
}

/** File systems take 255 bytes; browsers and the native shell add endings of their own while they write. */
const MAX_NAME_BYTES = 240;

/** Of a name that is too long the process is cut, not the day or the ending. */
export function exportFileName({ prozess, aufnahmedatum }: Session, extension: string): string {
  const end = `_${cutToBytes(aufnahmedatum, 60)}${extension}`;
  const start = cutToBytes(`Quorvanta_${prozess.replace(/\s+/g, '_')}`, MAX_NAME_BYTES - new TextEncoder().encode(end).length);
  return start + end;
}
