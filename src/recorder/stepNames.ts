import type { TFunction } from 'i18next';
import { countedSteps } from '../i18n/countedSteps';
import { labelled } from '../i18n/format';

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
  'Vaihe',
  'चरण',
  'Langkah',
  'ステップ',
  '단계',
  'ขั้นตอน',
  'Bước',
  '步骤',
  '步驟',
]);

/** The number in a default step name of any language; undefined for a name that somebody chose. */
export function defaultStepNumber(name: string): number | undefined {
  // The Hungarian calculator puts the number first.
  const ordered = name.replace(/^([0-9]+)\. lépés$/u, 'Lépés $1');
  const [, word, digits] = /^(.+)\s([0-9]+)$/su.exec(ordered) ?? [];
  return word !== undefined && DEFAULT_STEP_WORDS.has(word) ? Number(digits) : undefined;
}

function defaultStepName(nr: number, translate: TFunction): string {
  // The home page comes before the texts of the recorder, but has the word.
  const defaultValue = `${translate('session:dashboard.step')} ${nr}`;
  return translate('recording:times.stepDefault', { nr, defaultValue });
}

/** The name as it reads in the current language: default names are translated, chosen ones stay. */
export function displayStepName(name: string, translate: TFunction): string {
  const nr = defaultStepNumber(name);
  return nr === undefined ? name : defaultStepName(nr, translate);
}

/** Steps as every place shows them: numbered by their place in the list, from 1, and named in the current language. */
export function shownSteps<T extends { name: string }>(steps: readonly T[], translate: TFunction): (T & { nr: number })[] {
  return steps.map((step, i) => {
    const nr = i + 1;
    const name = displayStepName(step.name, translate).trim() || defaultStepName(nr, translate);
    return { ...step, nr, name };
  });
}

/** What a button of a step's row does, by the step's number, and the name that somebody gave the step. */
export function forStep(action: string, name: string): string {
  const chosen = name.trim();
  return chosen === '' || defaultStepNumber(chosen) !== undefined ? action : labelled(action, chosen);
}

/** What to call steps that went from this list: one by its name, several by their number. */
export function goneStepsText<T extends { name: string }>(gone: readonly T[], list: readonly T[], translate: TFunction): string {
  const shown = shownSteps(list, translate).filter((_, place) => gone.includes(list[place] as T));
  return shown.length === 1 && shown[0] ? shown[0].name : countedSteps(translate, 'session:value.steps', { count: shown.length });
}
