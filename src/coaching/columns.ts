import type { TFunction } from 'i18next';
import { type CoachingKpiKey, type CoachingQuestionKey, REFLECTION_FIELDS } from '../db/types';
import { readJson, STORAGE_KEYS, writeJson } from '../lib/storage';
import { buildCoachingKpiFields } from './reflection';
import { readCoachingDomain, readCustomKpiDefs } from './settings';

export type ReflectionColumn = {
  id: string;
  /** Stands in the column chooser and above an opened answer. */
  label: string;
  /** Heads the column. */
  shortLabel: string;
} & (
  | { group: 'question'; field: CoachingQuestionKey }
  | { group: 'meta' }
  | { group: 'kpi'; kpi: CoachingKpiKey; unit: string }
  | { group: 'custom' }
);

/** All columns in their order, as the settings of this moment make them. */
export function buildColumns(t: TFunction): ReflectionColumn[] {
  return [
    ...REFLECTION_FIELDS.map((field) => ({
      id: field,
      label: t(`columns.${field}.label`),
      shortLabel: t(`columns.${field}.short`),
      group: 'question' as const,
      field,
    })),
    { id: 'measurability', label: t('table.measurability'), shortLabel: t('table.measShort'), group: 'meta' },
    ...buildCoachingKpiFields(t, readCoachingDomain()).map(({ key, label, unit }) => ({
      id: key,
      label,
      shortLabel: label,
      group: 'kpi' as const,
      kpi: key,
      unit,
    })),
    ...readCustomKpiDefs().map(({ name }) => ({
      id: `custom:${name}`,
      label: name,
      shortLabel: name,
      group: 'custom' as const,
    })),
  ];
}

const DEFAULT_COLUMNS = ['targetState', 'currentState', 'measurability', 'obstacles', 'nextExperiment', 'learnings'];

/** The ids of the chosen columns. Ids without a column stay: their key figure may be defined again. */
export function readVisibleColumns(): string[] {
  const stored = readJson(STORAGE_KEYS.coachingColumns);
  return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : DEFAULT_COLUMNS;
}

export function writeVisibleColumns(ids: string[]): void {
  writeJson(STORAGE_KEYS.coachingColumns, ids);
}
