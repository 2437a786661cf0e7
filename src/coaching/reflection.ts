import type { TFunction } from 'i18next';
import {
  COACHING_KPI_KEYS,
  type CoachingKpiKey,
  type CoachingQuestionKey,
  type Measurability,
  REFLECTION_FIELDS,
} from '../db/types';
import type { WorkDomain } from '../i18n/domain';
import { recordOf } from '../lib/records';

export type Answers = Record<CoachingQuestionKey, string>;

export const EMPTY_ANSWERS: Answers = recordOf(REFLECTION_FIELDS, () => '');

export const EMPTY_MEASURABILITY: Measurability = { isNumerical: '', dataSource: '', frequency: '', valueType: '' };

export type MeasurabilityRating = 'green' | 'yellow' | 'red';

/** How well the current state is backed by numbers; undefined while fewer than two questions are answered. */
export function rateMeasurability(check?: Measurability): MeasurabilityRating | undefined {
  if (!check) return undefined;
  const { isNumerical, dataSource, frequency, valueType } = check;
  if ([isNumerical, dataSource, frequency, valueType].filter(Boolean).length < 2) return undefined;
  if (isNumerical === 'yes' && (dataSource === 'measured' || dataSource === 'system')) return 'green';
  return isNumerical === 'no' ? 'red' : 'yellow';
}

const KPI_UNITS: Record<CoachingKpiKey, string> = {
  zykluszeitSec: 's',
  kundentaktSec: 's',
  durchlaufzeitMin: 'min',
  oee: '%',
  produktivitaet: '%',
  ausschussquotePct: '%',
};

const COACHING_KPI_FIELDS = COACHING_KPI_KEYS.map((key) => ({ key, unit: KPI_UNITS[key] }));

/** The coaching key figures in their order, worded for the work domain; `t` must look up in the namespace "coaching". */
export function buildCoachingKpiFields(t: TFunction, domain: WorkDomain) {
  return COACHING_KPI_FIELDS.map((field) => ({ ...field, label: t(`kpi.${domain}.${field.key}`) }));
}

/** The first line of a text, cut to a length with three full stops behind. */
export function previewLine(text: string, max: number): string {
  const line = (text.split(/\r?\n/, 1)[0] ?? '').trim();
  return line.length > max ? `${line.slice(0, max)}...` : line;
}
