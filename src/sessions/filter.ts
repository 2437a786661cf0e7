import type { Session } from '../db/types';

/** The sessions that hold the text as it was typed; all of them while it is blank. */
export function filterSessions(sessions: readonly Session[], search: string): readonly Session[] {
  if (search.trim() === '') return sessions;
  const text = search.toLowerCase();
  return sessions.filter(
    ({ prozess, mitarbeiter, coach, aufnahmedatum }) =>
      [prozess, mitarbeiter, coach].some((field) => field.toLowerCase().includes(text)) || aufnahmedatum.includes(search),
  );
}
