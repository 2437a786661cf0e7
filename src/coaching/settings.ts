import { readDomain, type WorkDomain } from '../i18n/domain';
import { readJson, STORAGE_KEYS, writeJson, writeText } from '../lib/storage';
import { sanitizeText } from '../lib/text';

/** The wording of the coaching's key figures, chosen apart from the application's work domain. */
export function readCoachingDomain(): WorkDomain {
  return readDomain(STORAGE_KEYS.coachingDomain);
}

export function writeCoachingDomain(domain: WorkDomain): void {
  writeText(STORAGE_KEYS.coachingDomain, domain);
}

/** A key figure of the user's own. Values in reflections find it by its name. */
export interface CustomKpiDef {
  name: string;
  unit: string;
}

/** A definition in the form in which reflections store names and units, so that the two always match. */
export function cleanCustomKpiDef({ name, unit }: CustomKpiDef): CustomKpiDef {
  return { name: sanitizeText(name, 100), unit: sanitizeText(unit, 20) || '-' };
}

export function readCustomKpiDefs(): CustomKpiDef[] {
  const stored = readJson(STORAGE_KEYS.customKpiDefs);
  if (!Array.isArray(stored)) return [];
  return stored
    .filter((def) => typeof def?.name === 'string')
    .map(({ name, unit }) => cleanCustomKpiDef({ name, unit: typeof unit === 'string' ? unit : '' }))
    .filter(({ name }, i, defs) => name && defs.findIndex((def) => def.name === name) === i);
}

/** False when the store is full or refused. */
export function writeCustomKpiDefs(defs: CustomKpiDef[]): boolean {
  return writeJson(STORAGE_KEYS.customKpiDefs, defs);
}
