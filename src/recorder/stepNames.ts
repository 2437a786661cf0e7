import type { TFunction } from 'i18next';

/** The words that name a step in the default step names of the languages spoken here. */
const DEFAULT_STEP_WORDS: ReadonlySet<string> = new Set([
  'Schritt',
  'Step',
  'Стъпка',
  'Krok',
  'Trin',
  'Βήμα',
  'Paso',
  'Samm',
  'Askel',
  'Etape',
  'Étape',
  'Céim',
  'Korak',
  'Lépés',
  'Fase',
  'Žingsnis',
  'Solis',
  'Pass',
  'Stap',
  'Passo',
  'Pas',
  'Шаг',
  'Steg',
]);

/** The number in a default step name of any language; undefined for a name that somebody chose. */
export function defaultStepNumber(name: string): number | undefined {
  const [, word, digits] = /^(.+)\s([0-9]+)$/su.exec(name) ?? [];
  return word !== undefined && DEFAULT_STEP_WORDS.has(word) ? Number(digits) : undefined;
}

/** The name as it reads in the current language: default names are translated, chosen ones stay. */
export function displayStepName(name: string, translate: TFunction): string {
  const nr = defaultStepNumber(name);
  return nr === undefined ? name : translate('recording:times.stepDefault', { nr });
}
