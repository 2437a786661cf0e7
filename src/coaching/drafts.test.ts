// @vitest-environment jsdom

import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { restoreBackup } from '../exchange/backup';
import { session } from '../figures/testSteps';
import { STORAGE_KEYS } from '../lib/storage';
import { keepDraft, openDraft } from './drafts';
import { type EntryAction, emptyEntry, entryReducer } from './entry';

/**
 * The order matters: answer and mark name no question, so they apply to the one that goTo has
 * chosen.
 */
const write: EntryAction[] = [
  { type: 'goTo', question: 2 },
  { type: 'answer', text: 'Wege zum Lager' },
  { type: 'mark', subQuestion: 1, mark: 'checked' },
];
const written = write.reduce(entryReducer, emptyEntry());
const stored = { ...emptyEntry().answers, id: 4, date: '2026-03-04', createdAt: 1, updatedAt: 1 };

// Drafts can lie in both places, and openDraft(0) takes the latest it finds, so a leftover from
// one test would turn up in the next.
beforeEach(async () => {
  localStorage.clear();
  await Promise.all([db.coachingDrafts.clear(), db.sessions.clear()]);
});
// Ends the faked date and any spy on the drafts table, also after a failed test.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('each session has its own draft, until nothing is left of it', async () => {
  const ofSession = { ...(await openDraft(7)), entry: written, live: true };
  const own = { ...(await openDraft(0)), entry: entryReducer(written, { type: 'load', reflection: stored }) };
  await keepDraft(ofSession);
  await keepDraft(own);
  // The note in localStorage is removed as soon as the database has taken the draft.
  expect(localStorage).toHaveLength(0);
  expect(await openDraft(7)).toMatchObject(ofSession);
  expect(await openDraft(0)).toMatchObject(own);
  await keepDraft({ ...ofSession, entry: emptyEntry() });
  expect((await openDraft(7)).entry).toEqual(emptyEntry());
  expect(await openDraft(0)).toMatchObject(own);
});

test('opened without a session, the page goes on with what was left last, unless its session is gone', async () => {
  const sessionId = await db.sessions.add(session(1));
  const ofSession = { ...(await openDraft(sessionId)), entry: written };
  await keepDraft(ofSession);
  expect(await openDraft(0)).toMatchObject(ofSession);
  // Without its session, the draft's sessionId is no longer among those that openDraft(0) looks
  // for.
  await db.sessions.clear();
  expect((await openDraft(0)).entry).toEqual(emptyEntry());
});

test('a closed page leaves its last letters noted, and an earlier note never comes back over what was stored or saved', async () => {
  const draft = { ...(await openDraft(7)), entry: written };
  const typed = (text: string) => ({ ...draft, entry: entryReducer(written, { type: 'answer', text }) });
  await keepDraft(typed('Wege'));
  // Makes the database refuse the second text: it holds 'Wege', and 'Wege zum' exists as a note
  // alone.
  vi.spyOn(db.coachingDrafts, 'put').mockRejectedValueOnce(new Error('closed'));
  await keepDraft(typed('Wege zum'));
  expect(await openDraft(7)).toMatchObject(typed('Wege zum'));

  const [key, note] = Object.entries(localStorage)[0] as [string, string];
  // Gives the later drafts a later keptAt. With equal times the old note would win, because
  // readDrafts puts notes ahead of database rows and the sort keeps that order.
  await new Promise((resolve) => setTimeout(resolve, 2));
  // Covers a longer text and an emptied entry. The emptied one stays in the database as a newer
  // row, which is what beats the note put back here.
  for (const later of [typed('Wege zum Lager'), { ...draft, entry: emptyEntry() }]) {
    await keepDraft(later);
    localStorage.setItem(key, note);
    expect((await openDraft(7)).entry).toEqual(later.entry);
  }
});

test('a restored backup, whose sessions and coachings are others, ends every draft', async () => {
  await keepDraft({ ...(await openDraft(7)), entry: written });
  await restoreBackup(new Blob([JSON.stringify({ version: 2, sessions: [], steps: [] })]));
  expect((await openDraft(7)).entry).toEqual(emptyEntry());
});

test('a database that keeps an emptied draft holds up no coaching', async () => {
  const draft = { ...(await openDraft(7)), entry: written };
  await keepDraft(draft);
  await keepDraft({ ...draft, entry: emptyEntry() });
  // The draft is emptied by now, so openDraft tries to delete it, but neither waits for that nor
  // fails with it.
  vi.spyOn(db.coachingDrafts, 'delete').mockRejectedValueOnce(new Error('full'));
  expect((await openDraft(7)).entry).toEqual(emptyEntry());
});

test('where nothing was written down, the place in the conversation is kept for the day', async () => {
  // Fakes the date alone, so that timers which asynchronous work may need keep running.
  vi.useFakeTimers({ now: new Date(2026, 2, 4, 9), toFake: ['Date'] });
  const [talk, text] = [await openDraft(0), await openDraft(7)];
  await keepDraft({ ...talk, entry: entryReducer(emptyEntry(), { type: 'goTo', question: 1 }) });
  await keepDraft({ ...text, entry: written });
  expect((await openDraft(0)).entry.current).toBe(1);
  vi.setSystemTime(new Date(2026, 2, 5, 9));
  // The first draft has a position but no text, so it ends with its day, and -1 is the position of
  // an empty entry. The written one outlasts the day.
  expect((await openDraft(0)).entry.current).toBe(-1);
  expect((await openDraft(7)).entry).toEqual(written);
});

// In the damaged draft only the obstacles survive: 3 is no text, 9 is no question's index, the
// marks are missing, 5 is no list and the editing has no id.
test.each([
  ['cut off', '{"id":', emptyEntry()],
  ['no draft', '[{"sessionId":0}]', emptyEntry()],
  [
    'damaged',
    '{"id":"1","sessionId":0,"entry":{"answers":{"obstacles":"Wege","learnings":3},"current":9,"marks":{"obstacles":[]},"waiting":5,"editing":{}}}',
    { ...emptyEntry(), answers: { ...emptyEntry().answers, obstacles: 'Wege' } },
  ],
])('a draft that is %s takes no page down', async (_, text, entry) => {
  // Puts the text where keepDraft would note a draft with the id 1.
  localStorage.setItem(`${STORAGE_KEYS.coachingDraft} 1`, text);
  expect((await openDraft(0)).entry).toEqual(entry);
});
