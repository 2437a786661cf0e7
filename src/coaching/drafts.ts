import { isRecord, soundRecord } from '../db/recordShape';
import { db } from '../db/schema';
import { type CoachingDraft, REFLECTION_FIELDS, type Reflection } from '../db/types';
import { localDateKey } from '../lib/dates';
import { keysFrom, readJson, readText, removeKey, STORAGE_KEYS, TAB_KEYS, writeText } from '../lib/storage';
import { type CoachingEntry, contentOf, type EntryContent, emptyEntry, isUnsaved } from './entry';
import { COACHING_QUESTIONS } from './questions';

/** A coaching as it was left, neither saved nor discarded; an empty one where there is none. */
export interface Draft {
  id: string;
  /** 0 where the coaching belongs to no session. */
  sessionId: number;
  entry: CoachingEntry;
  /** Guided in live mode. */
  live: boolean;
}

interface KeptDraft extends Draft {
  keptAt: number;
}

/**
 * Opens what was left of a session's coachings, the latest first; without a session, what was left last of any. What
 * another open window is working on stays there.
 */
export async function openDraft(sessionId: number): Promise<Draft> {
  const own = readText(TAB_KEYS.coachingDraft);
  const sessionIds = sessionId ? [sessionId] : [0, ...(await db.sessions.toCollection().primaryKeys())];
  const left = (await readDrafts()).filter((draft) => sessionIds.includes(draft.sessionId));
  for (const draft of left.sort((a, b) => Number(b.id === own) - Number(a.id === own))) {
    if (!(await hold(draft.id, draft.id === own))) continue;
    if (isWritten(draft.entry) || (isBegun(draft.entry) && isOfToday(draft))) return draft;
    // The page doesn't wait for it: one that stays is as empty the next time.
    db.coachingDrafts.delete(draft.id).catch(() => {});
    removeKey(keyOf(draft.id));
  }
  const id = `${Date.now()} ${Math.random()}`;
  await hold(id);
  return { id, sessionId, entry: emptyEntry(), live: false };
}

/** What is half-written for sessions, the latest of each. */
export async function readSessionDrafts(): Promise<Draft[]> {
  const written = (await readDrafts()).filter((draft) => draft.sessionId && isWritten(draft.entry));
  return written.filter(({ sessionId }, i) => written.findIndex((draft) => draft.sessionId === sessionId) === i);
}

/**
 * Where a draft is noted until the database has it, since the page may be about to close. Earlier versions kept it there
 * alone. Each has a key of its own, so that no window writes over another one's.
 */
const keyOf = (id: string) => `${STORAGE_KEYS.coachingDraft} ${id}` as const;

/** Keeps the draft for the next visit. Where the database refuses it, it stays noted. */
export async function keepDraft(draft: Draft): Promise<void> {
  const kept = { ...draft, keptAt: Date.now() };
  const noted = JSON.stringify(kept);
  writeText(keyOf(draft.id), noted);
  try {
    // One that has ended is emptied and not deleted: after a killed browser an earlier note of it may come back.
    if (isBegun(draft.entry)) await db.coachingDrafts.put(kept);
    else await db.coachingDrafts.update(draft.id, kept);
  } catch {
    return;
  }
  if (readText(keyOf(draft.id)) === noted) removeKey(keyOf(draft.id));
}

/** A stored coaching that was only read is no draft. */
function isBegun(entry: CoachingEntry): boolean {
  return isWritten(entry) || (!entry.editing && entry.current >= 0);
}

function isWritten(entry: CoachingEntry): boolean {
  return isUnsaved(entry) || entry.waiting.length > 0;
}

const held = new Set<string>();

/** Makes a draft this window's own until the window is gone; false when it is another one's. */
async function hold(id: string, wasOwn = false): Promise<boolean> {
  if (!held.has(id) && navigator.locks && !(await lock(id, wasOwn))) return false;
  held.add(id);
  writeText(TAB_KEYS.coachingDraft, id);
  return true;
}

/** The page that this one replaces, after a reload, may take a moment to let go of its draft. */
function lock(id: string, wait: boolean): Promise<boolean> {
  const options = wait ? { signal: AbortSignal.timeout(1000) } : { ifAvailable: true };
  return new Promise((resolve) => {
    const keep = (granted: Lock | null) => {
      resolve(granted !== null);
      return granted && new Promise(() => {});
    };
    navigator.locks.request(keyOf(id), options, keep).catch(() => resolve(false));
  });
}

/** Each as it was kept last, the latest first. */
async function readDrafts(): Promise<KeptDraft[]> {
  const noted = keysFrom(STORAGE_KEYS.coachingDraft).map((key) => readJson(key) as CoachingDraft | undefined);
  const kept = [...noted, ...(await db.coachingDrafts.toArray())] as (KeptDraft | undefined)[];
  const drafts = kept.flatMap((draft) => (isRecord(draft?.entry) ? { ...draft, entry: wholeEntry(draft.entry) } : []));
  drafts.sort((a, b) => b.keptAt - a.keptAt);
  return drafts.filter(({ id }, i) => drafts.findIndex((draft) => draft.id === id) === i);
}

/** A conversation of which nothing was written down is over when its day is. */
function isOfToday({ keptAt }: KeptDraft): boolean {
  return localDateKey(new Date(keptAt)) === localDateKey();
}

/** The entry with everything that the page relies on, also when it is damaged or an earlier version kept it. */
function wholeEntry(kept: Partial<CoachingEntry>): CoachingEntry {
  const { marks } = emptyEntry();
  for (const field of REFLECTION_FIELDS) marks[field] = marks[field].map((open, i) => kept.marks?.[field]?.[i] ?? open);
  const { editing, waiting, newKpi } = kept;
  return {
    ...wholeContent(kept),
    current: COACHING_QUESTIONS.findIndex((_, i) => i === kept.current),
    marks,
    waiting: Array.isArray(waiting) ? waiting.filter(isRecord).map(wholeEntry) : [],
    ...(newKpi && { newKpi: { name: `${newKpi.name}`, unit: `${newKpi.unit}` } }),
    ...(Number.isInteger(editing?.id) && editing && { editing: { ...editing, stored: wholeContent(editing.stored) } }),
  };
}

function wholeContent(kept: Partial<EntryContent> = {}): EntryContent {
  return contentOf(soundRecord('reflections', { ...kept, ...kept.answers } as Reflection));
}
