import { useTranslation } from 'react-i18next';

/**
 * Some languages lack a text that others have. Gives it where the language has it itself, else a text that stands in for
 * it: English would tell its readers nothing.
 */
export function useOwnText(namespace: string) {
  const { t, i18n } = useTranslation(namespace);
  return (key: string, standIn: string): string =>
    i18n.getResource(i18n.resolvedLanguage ?? i18n.language, namespace, key) === undefined ? standIn : t(key);
}
