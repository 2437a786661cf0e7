import type { Session } from '../db/types';
import { formatDay } from '../i18n/format';

/** The sessions that hold the text, a day also as it is shown; all of them while it is blank. */
export function filterSessions(sessions: readonly Session[], search: string): readonly Session[] {
  if (search.trim() === '') return sessions;
  const text = search.toLowerCase();
  return sessions.filter(({ prozess, mitarbeiter, coach, aufnahmedatum }) =>
    [prozess, mitarbeiter, coach, aufnahmedatum, formatDay(aufnahmedatum)].some((field) => field.toLowerCase().includes(text)),
  );
}
