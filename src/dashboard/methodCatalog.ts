/** The reference of improvement methods. Their texts are the group "methods" of the session catalog. */
export const methodCategories = [
  { value: 'all', labelKey: 'methods.allCategories' },
  { value: 'kaizen', labelKey: 'methods.kaizen' },
  { value: 'sixSigma', labelKey: 'methods.sixSigma' },
  { value: 'lean', labelKey: 'methods.lean' },
  { value: 'tpm', labelKey: 'methods.tpm' },
  { value: 'quality', labelKey: 'methods.quality' },
] as const;
type MethodCategory = Exclude<(typeof methodCategories)[number]['value'], 'all'>;

export const methodFields = ['goal', 'steps', 'usage', 'tip'] as const;
type MethodField = (typeof methodFields)[number];

export interface Method {
  id: string;
  nameKey: string;
  category: MethodCategory;
}

export const methodCatalog: readonly Method[] = [
  { id: '5s', nameKey: 'methods.name5s', category: 'kaizen' },
  { id: 'pdca', nameKey: 'methods.namePdca', category: 'kaizen' },
  { id: 'gemba', nameKey: 'methods.nameGemba', category: 'kaizen' },
  { id: 'standardWork', nameKey: 'methods.nameStandardWork', category: 'kaizen' },
  { id: 'dmaic', nameKey: 'methods.nameDmaic', category: 'sixSigma' },
  { id: 'fmea', nameKey: 'methods.nameFmea', category: 'sixSigma' },
  { id: 'spc', nameKey: 'methods.nameSpc', category: 'sixSigma' },
  { id: '5why', nameKey: 'methods.name5why', category: 'sixSigma' },
  { id: 'kanban', nameKey: 'methods.nameKanban', category: 'lean' },
  { id: 'vsm', nameKey: 'methods.nameVsm', category: 'lean' },
  { id: 'smed', nameKey: 'methods.nameSmed', category: 'lean' },
  { id: 'onePieceFlow', nameKey: 'methods.nameOnePieceFlow', category: 'lean' },
  { id: 'heijunka', nameKey: 'methods.nameHeijunka', category: 'lean' },
  { id: 'jit', nameKey: 'methods.nameJit', category: 'lean' },
  { id: 'tpm', nameKey: 'methods.nameTpm', category: 'tpm' },
  { id: 'oee', nameKey: 'methods.nameOee', category: 'tpm' },
  { id: 'pokaYoke', nameKey: 'methods.namePokaYoke', category: 'quality' },
  { id: 'ishikawa', nameKey: 'methods.nameIshikawa', category: 'quality' },
  { id: 'pareto', nameKey: 'methods.namePareto', category: 'quality' },
];

/** The key of one text of a method. `methods.tpm` is the label of a category, so that method's texts stand beside it. */
export function methodTextKey(id: string, field: MethodField): string {
  return `methods.${id === 'tpm' ? 'tpmDesc' : id}.${field}`;
}

/** The lines of a method's approach. Checklists store positions in this list. */
export function approachLines(steps: string): string[] {
  return steps.split('\n').filter((line) => line.trim() !== '');
}
