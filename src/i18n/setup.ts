import i18next from 'i18next';
import { initReactI18next } from 'react-i18next';
import { atMost } from '../lib/atMost';
import { readText, STORAGE_KEYS, writeText } from '../lib/storage';
import { isBuiltIn, languageChain, pickLanguage, SUPPORTED_LANGUAGES } from './languages';

export const NAMESPACES = ['common', 'onboarding', 'help', 'coaching', 'session', 'recording', 'calculator', 'workflow'] as const;
export const DEFAULT_NAMESPACE = 'common';

const catalogPath = (code: string, namespace: string) => `../locales/${code}/${namespace}.json`;

/** These texts are what the home page and its examples show; the others come behind it. German examples need none. */
const firstTexts = import.meta.glob<object>(
  ['../locales/{de,en}/{common,session}.json', '../locales/en/{calculator,recording,workflow}.json'],
  { import: 'default' },
);

/** Fetches the texts of a language; a catalog that fails stays missing, and the next change of language asks for it again. */
async function loadCatalogs(code: string): Promise<void> {
  const missing = NAMESPACES.filter((namespace) => !i18next.hasResourceBundle(code, namespace));
  if (missing.length === 0) return;
  const urls = isBuiltIn(code) ? {} : (await import('./catalogUrls')).catalogUrls;
  const load = async (namespace: string) => {
    const path = catalogPath(code, namespace);
    const catalog = urls[path] ? await fetchCatalog(urls[path]) : await firstTexts[path]?.();
    if (catalog) i18next.addResourceBundle(code, namespace, catalog);
  };
  await Promise.allSettled(missing.map(load));
}

/** Some languages write a dash as "--" and an arrow as "->". No line ends in the middle of one. */
async function fetchCatalog(url: string): Promise<object | undefined> {
  const response = await fetch(url);
  return response.ok ? JSON.parse((await response.text()).replace(/-(?=[->])/g, '-\u2060')) : undefined;
}

/** For this long a start or a change of language waits for its texts. */
const PATIENCE_MS = 4000;

/** Resolves when the texts of the chain have arrived or failed to, or are late. Late ones show when they come. */
async function loadChain(code: string): Promise<void> {
  // Nothing is missing in German, or in English.
  const chain = isBuiltIn(code) ? [code] : languageChain(code);
  await atMost(PATIENCE_MS, Promise.allSettled(chain.map(loadCatalogs)));
}

let latestChoice = '';

/** Switches when the new texts are there or late; until then the old language stays. Of several choices the last one wins. */
export async function changeLanguage(code: string): Promise<void> {
  latestChoice = code;
  writeText(STORAGE_KEYS.language, code);
  await loadChain(code);
  if (latestChoice === code) await i18next.changeLanguage(code);
}

/** Settles the language and resolves when the texts of its chain are there, failed or late. */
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
  await loadChain(language);
}
