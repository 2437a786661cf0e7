import { SESSION_FIELDS, type Session } from '../db/types';
import { formatDay } from '../i18n/format';
import { keysOf } from '../lib/records';

/** The sessions that hold the text, a day also as it is shown; all of them while it is blank. */
export function filterSessions(sessions: readonly Session[], search: string): readonly Session[] {
  if (search.trim() === '') return sessions;
  const text = search.toLowerCase();
  return sessions.filter((session) =>
    [...keysOf(SESSION_FIELDS).map((field) => session[field]), formatDay(session.aufnahmedatum)].some((field) =>
      field.toLowerCase().includes(text),
    ),
  );
}
