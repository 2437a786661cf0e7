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

/** The number of the question that the coaching page shows, read from the page itself. */
export function getActiveCoachingCard(): number | undefined {
  const card = Number(document.querySelector('[data-coaching-step]')?.getAttribute('data-coaching-step'));
  return card >= 1 && card <= 5 ? card : undefined;
}

function watchCoachingCard(onChange: () => void) {
  const observer = new MutationObserver(onChange);
  observer.observe(document.body, { subtree: true, childList: true, attributes: true, attributeFilter: ['data-coaching-step'] });
  return () => observer.disconnect();
}

/** Follows the question shown: changing it redraws the coaching page, not what stands around it. */
export function useActiveCoachingCard(): number | undefined {
  return useSyncExternalStore(watchCoachingCard, getActiveCoachingCard);
}
