import i18next from 'i18next';
import { initReactI18next } from 'react-i18next';
import { atMost } from '../lib/atMost';
import { awaited } from '../lib/awaited';
import { loadOrReload } from '../lib/loadOrReload';
import { readText, STORAGE_KEYS, TAB_KEYS, writeText } from '../lib/storage';
import { isBuiltIn, languageChain, pickLanguage, SUPPORTED_LANGUAGES } from './languages';

export const NAMESPACES = ['common', 'onboarding', 'help', 'coaching', 'session', 'recording', 'calculator', 'workflow'] as const;
export const DEFAULT_NAMESPACE = 'common';

const catalogPath = (code: string, namespace: string) => `../locales/${code}/${namespace}.json`;

/** These texts are what the home page and its examples show; the others come behind it. German examples need none. */
const firstTexts = import.meta.glob<object>(
  ['../locales/{de,en}/{common,session}.json', '../locales/en/{calculator,recording,workflow}.json'],
  { import: 'default' },
);

/** Texts that the language lacks although they can be had. */
const missingCatalogs = (code: string) =>
  NAMESPACES.filter(
    (name) => !i18next.hasResourceBundle(code, name) && (!isBuiltIn(code) || catalogPath(code, name) in firstTexts),
  );

/** Some requests are never answered. */
const ANSWER_MS = 60_000;
/** A start that can't go on without them asks for them anew sooner: they are small. */
const BUILT_IN_ANSWER_MS = 20_000;

/** Fetches the texts of a language. What fails is asked for again, ever more rarely, and shows when it comes. */
async function loadCatalogs(code: string, pause = 1000): Promise<void> {
  const missing = missingCatalogs(code);
  if (missing.length === 0) return;
  await atMost(ANSWER_MS, fetchCatalogs(code, missing));
  setTimeout(loadCatalogs, pause, code, pause * 2);
}

const loadUrls = () => loadOrReload(TAB_KEYS.reloadedForTexts, () => import('./catalogUrls'));

async function fetchCatalogs(code: string, namespaces: readonly string[]): Promise<void> {
  const urls = isBuiltIn(code) ? {} : (await loadUrls()).catalogUrls;
  const load = async (namespace: string) => {
    const path = catalogPath(code, namespace);
    const catalog = await (firstTexts[path]?.() ?? fetchCatalog(urls[path] ?? ''));
    i18next.addResourceBundle(code, namespace, catalog);
  };
  await Promise.allSettled(namespaces.map(load));
}

/** Some languages write a dash as "--" and an arrow as "->". No line ends in the middle of one. */
async function fetchCatalog(url: string): Promise<object> {
  // The browser may have kept a wrong answer.
  const response = await fetch(url, { cache: 'no-cache' });
  if (!response.ok) throw new Error(response.statusText);
  return JSON.parse((await response.text()).replace(/-(?=[->])/g, '-\u2060'));
}

/** Resolves when the texts that the examples are made of are there, however late. German ones need none. */
export async function awaitExampleTexts(): Promise<void> {
  while (i18next.language !== 'de' && missingCatalogs(i18next.language).length > 0) {
    await new Promise((resolve) => {
      i18next.store.once('added', resolve);
      i18next.once('languageChanged', resolve);
    });
  }
}

/** For this long a start or a change of language waits for its texts. */
const PATIENCE_MS = 4000;

/** Resolves when the texts of the chain have arrived or failed to, or are late. Late ones show when they come. */
async function loadChain(code: string): Promise<void> {
  // Nothing is missing in German, or in English.
  const chain = isBuiltIn(code) ? [code] : languageChain(code);
  await atMost(PATIENCE_MS, Promise.allSettled(chain.map((each) => loadCatalogs(each))));
}

let latestChoice = '';

/** Switches when the new texts are there or late; until then the old language stays. Of several choices the last one wins. */
export async function changeLanguage(code: string): Promise<void> {
  latestChoice = code;
  writeText(STORAGE_KEYS.language, code);
  await awaited(loadChain(code));
  if (latestChoice === code) await i18next.changeLanguage(code);
}

/**
 * Settles the language and resolves when the texts of its chain are there, failed or late. It fails without those that are part
 * of the application: nothing stands in for them.
 */
export async function initTranslations(): Promise<void> {
  const stored = readText(STORAGE_KEYS.language);
  const language = pickLanguage([...(stored ? [stored] : []), ...navigator.languages]);
  await i18next.use(initReactI18next).init({
    lng: language,
    resources: {},
    supportedLngs: SUPPORTED_LANGUAGES.map(({ code }) => code),
    fallbackLng: (code) => languageChain(code).slice(1),
    load: 'currentOnly',
    ns: [...NAMESPACES],
    defaultNS: DEFAULT_NAMESPACE,
    interpolation: { escapeValue: false },
    // Texts that arrive later show at once, also in what is drawn already.
    react: { useSuspense: false, bindI18nStore: 'added' },
  });
  writeText(STORAGE_KEYS.language, language);
  if (!isBuiltIn(language)) return loadChain(language);
  await atMost(BUILT_IN_ANSWER_MS, fetchCatalogs(language, missingCatalogs(language)));
  if (missingCatalogs(language).length > 0) throw new Error('The texts are missing');
}
