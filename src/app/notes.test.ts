// @vitest-environment jsdom

import { expect, test } from 'vitest';
import { db } from '../db/schema';
import { session } from '../figures/testSteps';
import { addNote, getActiveCoachingCard, getNotesPageLabel, getNotesSessionId } from './notes';

test.each([
  ['/session/12', '', 12],
  ['/calculator', 'sessionId=12', 12],
  ['/session/12', 'sessionId=4', 12],
  ['/session/x', 'sessionId=4', 4],
  ['/coaching', '', undefined],
  ['/coaching', 'sessionId=abc', undefined],
  ['/coaching', 'sessionId=0', undefined],
])('notes on %s?%s belong to session %s', (path, query, expected) => {
  expect(getNotesSessionId(path, new URLSearchParams(query))).toBe(expected);
});

test('a note on a session that was deleted meanwhile is refused', async () => {
  const sessionId = await db.sessions.add(session(1));
  const note = { sessionId, page: 'Recording', text: 'Oil', createdAt: 1 };
  await addNote(note);
  await db.sessions.delete(sessionId);
  await expect(addNote(note)).rejects.toThrow();
  expect(await db.sessionNotes.count()).toBe(1);
});

test('a page without a name of its own is called by its path', () => {
  const t = ((key: string) => key) as never;
  expect(['/session/3', '/coaching', '/analysis'].map((path) => getNotesPageLabel(path, t))).toEqual([
    'notes.pageSession',
    'notes.pageCoaching',
    '/analysis',
  ]);
});

test.each([
  ['<div data-coaching-step="3"></div>', 3],
  ['<div data-coaching-step="0"></div>', undefined],
  ['<div data-coaching-step="6"></div>', undefined],
  ['', undefined],
])('the coaching card of %s is %s', (page, expected) => {
  document.body.innerHTML = page;
  expect(getActiveCoachingCard()).toBe(expected);
});
