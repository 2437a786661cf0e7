import type { ValueCategory } from '../db/types';

/** Looks a text up in the namespace "common". */
export type Translate = (key: string, options?: Record<string, unknown>) => string;

export const EXPORT_LABEL_DEFAULTS = {
  sheetTitle: 'Prozessschrittaufnahme',
  recordingDate: 'Aufnahmedatum:',
  employee: 'Mitarbeiter:',
  coach: 'Coach:',
  process: 'Prozess:',
  targetTaktTime: 'Soll-Taktzeit (s):',
  annualSalary: 'Jahresgehalt:',
  cyclesPerDay: 'Zyklen/Tag:',
  multiplier: 'Multiplikator:',
  nr: 'Nr',
  processStep: 'Prozessschritt',
  average: 'Durchschnitt',
  valueCategory: 'Kategorie',
  total: 'GESAMT',
  sheetMuda: 'Muda-Analyse',
  sheetCoaching: 'Coaching',
  sheetCalculator: 'Rechner',
  sheetValueStream: 'Wertstrom',
} as const;

const VALUE_CATEGORY_LABELS: Record<ValueCategory, string> = {
  value: 'Wertschöpfend',
  necessary: 'Notwendig',
  waste: 'Verschwendung',
};

/** A label of the exported sheets in the current language; without a translation the German one. */
export function exportLabel(
  translate: Translate | undefined,
  key: string,
  german: string,
  values?: Record<string, unknown>,
): string {
  return translate ? translate(labelKeyOf(key), { defaultValue: german, ...values }) : german;
}

/** The same for one whose German stands above. */
export function sheetLabel(translate: Translate | undefined, key: keyof typeof EXPORT_LABEL_DEFAULTS): string {
  return exportLabel(translate, key, EXPORT_LABEL_DEFAULTS[key]);
}

/** Where the catalogs keep it: in the group of the sheets, unless its name tells another place. */
export function labelKeyOf(label: string): string {
  return label.includes(':') ? label : `common:exportData.${label}`;
}

const CYCLE_COLUMN_KEYS = { Start: 'cycleStart', Ende: 'cycleEnd', Delta: 'cycleDelta' } as const;

export function cycleColumnLabel(translate: Translate | undefined, nr: number, part: keyof typeof CYCLE_COLUMN_KEYS): string {
  return exportLabel(translate, CYCLE_COLUMN_KEYS[part], `Z${nr} ${part}`, { nr });
}

export function valueCategoryLabel(translate: Translate | undefined, category: ValueCategory): string {
  return translate ? exportLabel(translate, `category_${category}`, category) : VALUE_CATEGORY_LABELS[category];
}

/** A row without a name would be lost when the file is read back, so unnamed things get the name that screens show. */
export function defaultStepName(translate: Translate | undefined, nr: number): string {
  const german = `Schritt ${nr}`;
  return translate?.('recording:times.stepDefault', { nr, defaultValue: german }) ?? german;
}

export function defaultInvestmentName(translate: Translate | undefined, n: number): string {
  const german = `Position ${n}`;
  return translate?.('calculator:calc.positionN', { n, defaultValue: german }) ?? german;
}
