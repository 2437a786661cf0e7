// @vitest-environment jsdom
import { readFile } from 'node:fs/promises';
import i18next from 'i18next';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { readText, STORAGE_KEYS } from '../lib/storage';
import { awaitExampleTexts, changeLanguage, initTranslations } from './setup';

// When it is built it is one file, here it would be a module for each of hundreds of catalogs.
vi.mock('./catalogUrls', () => ({
  catalogUrls: new Proxy({}, { get: (_, path: string) => path.replace('..', '/src') }),
}));

let online = true;
let answer = Promise.resolve();
const fetched = vi.fn(async (url: string) => {
  if (url.includes('common')) await answer;
  if (!online) throw new TypeError('Failed to fetch');
  return new Response(await readFile(`.${new URL(url, 'http://localhost').pathname}`, 'utf8'));
});

const title = () => i18next.t('nav.analysis');

beforeAll(async () => {
  vi.stubGlobal('fetch', fetched);
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['de-AT']);
  document.documentElement.lang = 'fr';
  await initTranslations();
});
beforeEach(() => {
  online = true;
  fetched.mockClear();
});

test('the first start speaks the browser’s language, whatever the page says, and fetches nothing for it', () => {
  expect([i18next.language, title(), readText(STORAGE_KEYS.language)]).toEqual(['de', 'Analyse', 'de']);
  expect(fetched).not.toHaveBeenCalled();
});

test('a language chosen offline speaks English, and itself as soon as its texts can be fetched', async () => {
  online = false;
  await changeLanguage('ja');
  expect([i18next.language, title(), readText(STORAGE_KEYS.language)]).toEqual(['ja', 'Analysis', 'ja']);
  online = true;
  await vi.waitFor(() => expect(title()).toBe('分析'), 5000);
  expect(fetched.mock.calls.every(([url]) => url.includes('/ja/'))).toBe(true);
});

test('examples wait no longer for the texts of a language that is left', async () => {
  online = false;
  await changeLanguage('it');
  const ready = awaitExampleTexts();
  await changeLanguage('de');
  await ready;
});

test('the old language stays until the new one is there, and the last of two choices wins', async () => {
  await changeLanguage('de');
  const slow = changeLanguage('ko');
  expect(i18next.language).toBe('de');
  const last = changeLanguage('en');
  await Promise.all([slow, last]);
  expect(i18next.language).toBe('en');
  // A word joiner keeps the arrow whole at the end of a line.
  expect(i18next.t('session:dashboard.nextStepHint', { lng: 'ko' })).toBe('기록 시작 -\u2060> 코칭 시작');
});

test('a request that is never answered holds no language up, and texts that come late show', async () => {
  await changeLanguage('de');
  let comes = () => {};
  answer = new Promise((resolve) => {
    comes = resolve;
  });
  vi.useFakeTimers();
  const change = changeLanguage('fr');
  await vi.advanceTimersByTimeAsync(5000);
  await change;
  vi.useRealTimers();
  expect([i18next.language, title()]).toEqual(['fr', 'Analysis']);
  comes();
  await vi.waitFor(() => expect(title()).toBe('Analyse'));
});

test('texts take their placeholders unescaped, and the administration’s wording where there is one', async () => {
  await changeLanguage('de');
  expect(i18next.t('notes.card', { nr: '<2>' })).toBe('Karte <2>');
  expect([0, 1, 3].map((count) => i18next.t('import.success', { count }))).toEqual([
    '0 Aufnahmen importiert',
    '1 Aufnahme importiert',
    '3 Aufnahmen importiert',
  ]);
  const placeholder = (context: string) => i18next.t('session:form.processPlaceholder', { context });
  expect(placeholder('admin')).not.toBe(placeholder(''));
});
