import type { TFunction } from 'i18next';
import type { StepTemplate } from '../../db/types';

/** In the order in which the picker shows them. */
export const STEP_TEMPLATE_CATEGORIES = ['produktion', 'verwaltung', 'it', 'allgemein'] as const;
type TemplateCategory = (typeof STEP_TEMPLATE_CATEGORIES)[number];

export interface BuiltInStepTemplate extends StepTemplate {
  builtIn: true;
  category: TemplateCategory;
  subtitle?: string;
  hint?: string;
}

const CATEGORY_KEYS: Record<TemplateCategory, string> = {
  produktion: 'templatePicker.categoryProduktion',
  verwaltung: 'templatePicker.categoryVerwaltung',
  it: 'templatePicker.categoryIt',
  allgemein: 'templatePicker.categoryAllgemein',
};

/** Each template with the texts it has beside its name and its steps. Their place here gives them their ids. */
const BUILT_IN: readonly (readonly [TemplateCategory, key: string, ...extras: ('Sub' | 'Hint')[]])[] = [
  ['allgemein', 'builtInMontage'],
  ['allgemein', 'builtInRuestvorgang'],
  ['allgemein', 'builtInKommissionierung'],
  ['produktion', 'prodDurchlaufzeit', 'Sub'],
  ['produktion', 'prodBearbeitungszeit', 'Sub'],
  ['produktion', 'prodRuestvorgang', 'Sub', 'Hint'],
  ['verwaltung', 'verwAuftragsdurchlauf', 'Sub'],
  ['verwaltung', 'verwKalkulation', 'Sub'],
  ['verwaltung', 'verwAngebot', 'Sub'],
  ['it', 'itRelease', 'Sub'],
  ['it', 'itDeployment', 'Sub'],
  ['it', 'itCodeReview', 'Sub'],
  ['produktion', 'prodDeepDive', 'Sub'],
  ['verwaltung', 'verwDeepDive', 'Sub'],
  ['it', 'itDeepDive', 'Sub'],
];

export function stepTemplateCategoryLabel(translate: TFunction, category: TemplateCategory): string {
  return translate(CATEGORY_KEYS[category]);
}

/** The templates that come with the application, in the language of `translate`. Their ids count down from -1. */
export function builtInStepTemplates(translate: TFunction): BuiltInStepTemplate[] {
  return BUILT_IN.map(([category, key, ...extras], index) => {
    const text = (suffix = '') => translate(`templatePicker.${key}${suffix}`);
    return {
      id: -1 - index,
      name: text(),
      steps: text('Steps').split('\n'),
      createdAt: 0,
      builtIn: true,
      category,
      subtitle: extras.includes('Sub') ? text('Sub') : undefined,
      hint: extras.includes('Hint') ? text('Hint') : undefined,
    };
  });
}
