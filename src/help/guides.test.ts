// @vitest-environment jsdom
import i18next, { type TFunction } from 'i18next';
import { beforeAll, expect, test, vi } from 'vitest';
import { initTranslations } from '../i18n/setup';
import { cardSequence, findGuide, getPageGuides } from './guides';

const inProduction = i18next.t as TFunction;
/**
 * The context makes i18next prefer the administration's variant of a key and fall back to the
 * plain one.
 */
const inAdministration = ((key: string, options: object) => i18next.t(key, { context: 'admin', ...options })) as TFunction;

const cardsOf = (path: string, t = inProduction) => cardSequence(findGuide(getPageGuides(t), path), t);

beforeAll(async () => {
  // Comes before the setup, so that the German headlines expected below do not depend on the
  // machine's languages.
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['de']);
  await initTranslations();
  await import('../i18n/furtherTexts');
});

// The counts include the challenge that cardSequence appends: six cards for "/" make 7. A route
// given as a string must match the whole path, and the pattern for a session needs the slash after
// the word, so "/session" alone has no guide.
test.each([
  ['/', 'Aufnahmen', 7],
  ['/session/42', 'Aufnahme', 7],
  ['/times', 'Stoppuhr', 4],
  ['/calculator', 'Zustandsrechner', 9],
  ['/coaching', 'Coaching-DADA', 9],
  ['/analysis', 'Analyse', 5],
  ['/privacy', 'Datenschutz', 3],
  ['/session', undefined, 0],
  ['/stopwatch', undefined, 0],
  ['/terms', undefined, 0],
])('%s is explained by the guide "%s" with %i cards', (path, headline, count) => {
  expect(findGuide(getPageGuides(inProduction), path)?.headline).toBe(headline);
  expect(cardsOf(path)).toHaveLength(count);
});

test('lists are read whole, in the administration with its own lines', () => {
  const production = cardsOf('/calculator')[6]?.steps ?? [];
  const administration = cardsOf('/calculator', inAdministration)[6]?.steps ?? [];
  expect([production.length, administration.length]).toEqual([5, 5]);
  // Collects the numbers, from 1, of the lines that differ, here the second and the fourth.
  expect(administration.flatMap((line, i) => (line === production[i] ? [] : [i + 1]))).toEqual([2, 4]);
  expect(cardsOf('/', inAdministration)).toEqual(cardsOf('/'));
});

test('a language without lines for the administration shows its plain ones, and a missing list none', async () => {
  const steps = { 0: 'eins', 1: 'zwei' };
  // Card 6 has only plain lines, and card 7 holds a string where a list belongs, for which
  // readLines gives undefined.
  i18next.addResourceBundle('nl', 'help', { pages: { calculator: { cards: { 6: { steps }, 7: { steps: 'geen' } } } } });
  await i18next.changeLanguage('nl');
  const cards = cardsOf('/calculator', inAdministration);
  expect([cards[6]?.steps, cards[7]?.steps]).toEqual([['eins', 'zwei'], undefined]);
  // The tests share one i18next instance, so the language is put back.
  await i18next.changeLanguage('de');
});
