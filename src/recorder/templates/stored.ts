import type { TFunction } from 'i18next';
import { useMemo } from 'react';
import { logAudit } from '../../db/audit';
import { NOT_READ, useDbQuery } from '../../db/live';
import { db } from '../../db/schema';
import { sanitizeStepName } from '../../db/steps';
import type { StepTemplate } from '../../db/types';
import { sanitizeText } from '../../lib/text';
import { type BuiltInStepTemplate, builtInStepTemplates } from './builtIn';

/** The built-in templates, then those that users saved, newest first. */
export function useStepTemplates(translate: TFunction): (BuiltInStepTemplate | StepTemplate)[] {
  const stored = useDbQuery(() => db.stepTemplates.orderBy('createdAt').reverse().toArray(), [], NOT_READ);
  return useMemo(() => [...builtInStepTemplates(translate), ...stored], [translate, stored]);
}

export async function saveStepTemplate(name: string, steps: readonly string[]): Promise<number> {
  const template = { name: sanitizeText(name, 100), steps: steps.map(sanitizeStepName) };
  const id = await db.stepTemplates.add({ ...template, createdAt: Date.now() });
  await logAudit('template', id, 'create', null, template);
  return id;
}

/** Built-in templates can't be deleted. */
export async function deleteStepTemplate(id: number): Promise<void> {
  if (id < 0) return;
  const before = await db.stepTemplates.get(id);
  await db.stepTemplates.delete(id);
  await logAudit('template', id, 'delete', before);
}
