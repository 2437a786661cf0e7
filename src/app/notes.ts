import type { TFunction } from 'i18next';
import { useSyncExternalStore } from 'react';
import { db } from '../db/schema';
import type { SessionNote } from '../db/types';

export const NOTE_MAX_LENGTH = 1000;

/** The session that the address is about: the page's own, or the one a page was opened for. */
export function getNotesSessionId(path: string, query: URLSearchParams): number | undefined {
  const id = Number(/^\/session\/(\d+)/.exec(path)?.[1] ?? query.get('sessionId'));
  return id || undefined;
}

/** Notes belong to a stored session: those of a deleted one would never be seen again. */
export async function addNote(note: Omit<SessionNote, 'id'>): Promise<void> {
  await db.transaction('rw', db.sessions, db.sessionNotes, async () => {
    if (!(await db.sessions.get(note.sessionId))) throw new Error('The session is gone');
    await db.sessionNotes.add(note);
  });
}

const PAGE_LABELS: Record<string, string> = {
  '/times': 'notes.pageTimes',
  '/calculator': 'notes.pageCalculator',
  '/coaching': 'notes.pageCoaching',
};

export function getNotesPageLabel(path: string, t: TFunction): string {
  const key = path.startsWith('/session/') ? 'notes.pageSession' : PAGE_LABELS[path];
  return key ? t(key) : path;
}

/** What pages tell of themselves, in an attribute of one of their elements. */
const PAGE_ATTRIBUTES = ['data-coaching-step', 'data-coaching-session', 'data-linked-session'] as const;

function numberOnPage(attribute: (typeof PAGE_ATTRIBUTES)[number]): number {
  return Number(document.querySelector(`[${attribute}]`)?.getAttribute(attribute));
}

function watchPage(onChange: () => void) {
  const observer = new MutationObserver(onChange);
  observer.observe(document.body, { subtree: true, childList: true, attributes: true, attributeFilter: [...PAGE_ATTRIBUTES] });
  return () => observer.disconnect();
}

const watchNothing = () => () => {};

const SESSION_ATTRIBUTES: Record<string, (typeof PAGE_ATTRIBUTES)[number]> = {
  '/calculator': 'data-linked-session',
  '/coaching': 'data-coaching-session',
};

/** The session that the page shown is linked to, where its address names none. */
export function useLinkedSessionId(path: string): number | undefined {
  const attribute = SESSION_ATTRIBUTES[path];
  return useSyncExternalStore(attribute ? watchPage : watchNothing, () => attribute && numberOnPage(attribute)) || undefined;
}

/** The number of the question that the coaching page shows, read from the page itself. */
export function getActiveCoachingCard(): number | undefined {
  const card = numberOnPage('data-coaching-step');
  return card >= 1 && card <= 5 ? card : undefined;
}

/** Follows the question shown: changing it redraws the coaching page, not what stands around it. */
export function useActiveCoachingCard(): number | undefined {
  return useSyncExternalStore(watchPage, getActiveCoachingCard);
}
