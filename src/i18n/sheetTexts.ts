import { languageChain, SUPPORTED_LANGUAGES } from './languages';

const texts = import.meta.glob<Record<string, string>>('../locales/*/common.json', { eager: true, import: 'exportData' });

/**
 * What each language calls the parts of an exported sheet, with the texts that stand in for missing ones. All together
 * they are worth a file of their own, which only an import loads.
 */
export const SHEET_TEXTS: readonly Record<string, string>[] = SUPPORTED_LANGUAGES.map(({ code }) =>
  Object.assign(
    {},
    ...languageChain(code)
      .map((link) => texts[`../locales/${link}/common.json`])
      .reverse(),
  ),
);
