import i18next from 'i18next';
import { initReactI18next } from 'react-i18next';
import { readText, STORAGE_KEYS, writeText } from '../lib/storage';
import { languageChain, pickLanguage, SUPPORTED_LANGUAGES } from './languages';

export const NAMESPACES = ['common', 'onboarding', 'help', 'coaching', 'session', 'recording', 'calculator', 'workflow'] as const;
export const DEFAULT_NAMESPACE = 'common';

/** German and English come with the application; the others are fetched when they are chosen. */
const builtIn = import.meta.glob<Record<string, unknown>>('../locales/{de,en}/*.json', { eager: true, import: 'default' });
const fetched = import.meta.glob<string>(['../locales/*/*.json', '!../locales/{de,en}/*.json'], {
  eager: true,
  query: '?url&no-inline',
  import: 'default',
});

const catalogPath = (code: string, namespace: string) => `../locales/${code}/${namespace}.json`;

/** Fetches one catalog; a failure leaves it missing, and the next change of language asks for it again. */
async function loadCatalog(code: string, namespace: string): Promise<void> {
  const url = fetched[catalogPath(code, namespace)];
  if (!url || i18next.hasResourceBundle(code, namespace)) return;
  try {
    const response = await fetch(url);
    if (response.ok) i18next.addResourceBundle(code, namespace, await response.json());
  } catch {
    // The texts come from the next language of the chain.
  }
}

async function loadChain(code: string): Promise<void> {
  await Promise.all(languageChain(code).flatMap((link) => NAMESPACES.map((namespace) => loadCatalog(link, namespace))));
}

let latestChoice = '';

/** Switches when the new texts are there; until then the old language stays. Of several choices the last one wins. */
export async function changeLanguage(code: string): Promise<void> {
  latestChoice = code;
  writeText(STORAGE_KEYS.language, code);
  await loadChain(code);
  if (latestChoice === code) await i18next.changeLanguage(code);
}

/** Settles the language and resolves when the texts of its chain have arrived or failed to. */
export async function initTranslations(): Promise<void> {
  const stored = readText(STORAGE_KEYS.language);
  const language = pickLanguage([...(stored ? [stored] : []), ...navigator.languages]);
  const resources = Object.fromEntries(
    ['de', 'en'].map((code) => [
      code,
      Object.fromEntries(NAMESPACES.map((namespace) => [namespace, builtIn[catalogPath(code, namespace)] ?? {}])),
    ]),
  );
  await i18next.use(initReactI18next).init({
    lng: language,
    resources,
    supportedLngs: SUPPORTED_LANGUAGES.map(({ code }) => code),
    fallbackLng: (code) => languageChain(code).slice(1),
    load: 'currentOnly',
    ns: [...NAMESPACES],
    defaultNS: DEFAULT_NAMESPACE,
    interpolation: { escapeValue: false },
    react: { useSuspense: false },
  });
  writeText(STORAGE_KEYS.language, language);
  await loadChain(language);
}
