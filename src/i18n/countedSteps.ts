import i18next, { type TFunction } from 'i18next';
import { labelled } from './format';

/** Whether the form of a noun behind five is also right behind this number: "5 kroków", but "2 kroki". */
export function readsLikeFive(count: number, language = i18next.language || 'de'): boolean {
  const rules = new Intl.PluralRules(language);
  return rules.select(count) === rules.select(5);
}

/**
 * A text that says how many steps something has. The catalogs have one form of it, for five and its like; behind a number
 * that needs another one the word stands alone: "Steps (1)".
 */
export function countedSteps(t: TFunction, key: string, values: { count: number; process?: string }): string {
  const { count, process } = values;
  if (readsLikeFive(count)) return t(key, values);
  const steps = `${t('session:dashboard.steps')} (${count})`;
  return process === undefined ? steps : labelled(process, steps);
}

/** The same for a noun alone. One that is right behind every number begins with a sign of its own: "2 × blok". */
export function counted(count: number, noun: string): string {
  return readsLikeFive(count) || noun.startsWith('×') ? `${count} ${noun}` : `${noun} (${count})`;
}
