// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest';
import { forgetTyped, recoverTyped, storeTyped } from './typedTexts';

const never = () => new Promise<boolean>(() => {});
/**
 * The default start keeps "note 1" out. Each text is taken without failing, so `recoverTyped`
 * forgets it and a second call finds nothing.
 */
const recovered = async (start = 'name ') => {
  const texts: string[] = [];
  await recoverTyped(start, async (id, text) => texts.push(`${id}: ${text}`));
  return texts;
};

/**
 * The listener sits on the window, so the event has to bubble up from the document. The page is
 * hidden for a single read, which the listener uses up.
 */
const leave = () => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValueOnce(true);
  document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
};

// This clears the notes, but not the module's map of unstored texts: "name 1" of the first test is
// noted again by a later `leave`, until another text takes its place.
beforeEach(() => localStorage.clear());

test('a page that is closed while it stores what was typed leaves the last text to the next start, once', async () => {
  for (const text of ['K', 'Kr', 'Kran']) void storeTyped('name 1', text, never);
  void storeTyped('note 1', 'of another kind', never);
  void storeTyped('name 2', 'taken back', never);
  forgetTyped('name 2');
  // A killed browser finds what was noted some time ago, long after the database got more.
  expect(localStorage).toHaveLength(0);
  leave();
  expect(await recovered()).toEqual(['1: Kran']);
  expect(await recovered()).toEqual([]);
});

test.each([
  ['is stored now', async () => false, async () => [], 2],
  ['is stored now, also where no answer comes', never, async () => [], 2],
  ['stays as the next page has stored it', async () => false, () => recovered('left '), 1],
])('back on a page that was left while it stored a text, that %s', async (_, firstTry, beAway, tries) => {
  // The page goes before the first answer is in. Back again, the text is stored a second time only
  // if its note still stands; in the last row `beAway` has taken the note, so the answer is
  // undefined and one try remains.
  const tell = (event: string) => window.dispatchEvent(new PageTransitionEvent(event, { persisted: true }));
  const store = vi.fn(async () => true).mockImplementationOnce(firstTry);
  const answer = storeTyped('left 1', 'Kran', store);
  tell('pagehide');
  leave();
  await beAway();
  tell('pageshow');
  expect(await answer).not.toBe(false);
  expect(store).toHaveBeenCalledTimes(tries);
  expect(await recovered('left ')).toEqual([]);
});

test('what was stored is not stored again, unless more was typed meanwhile or it failed', async () => {
  let end = () => {};
  const first = storeTyped('name 1', 'K', () => new Promise<void>((resolve) => (end = resolve)));
  // When "K" is stored, the map already holds "Kr", so the end of the first call leaves that entry
  // for `leave` to note.
  void storeTyped('name 1', 'Kr', never);
  end();
  await first;
  await storeTyped('name 2', 'refused', async () => false);
  await storeTyped('name 3', 'refused', async () => false);
  await storeTyped('name 3', 'stored', async () => true);
  leave();
  expect((await recovered()).toSorted()).toEqual(['1: Kr', '2: refused']);
});
