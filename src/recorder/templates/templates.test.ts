import type { TFunction } from 'i18next';
import { beforeEach, expect, test } from 'vitest';
import { db } from '../../db/schema';
import german from '../../locales/de/recording.json';
import english from '../../locales/en/recording.json';
import { builtInStepTemplates } from './builtIn';
import { deleteStepTemplate, saveStepTemplate } from './stored';

const catalogLookup = ({ templatePicker }: { templatePicker: Record<string, string> }) =>
  ((key: string) => templatePicker[key.replace('templatePicker.', '')]) as unknown as TFunction;

beforeEach(() => Promise.all([db.stepTemplates.clear(), db.auditLog.clear()]));

test('built-in templates have the same steps in both languages, and one of them a hint', () => {
  const inGerman = builtInStepTemplates(catalogLookup(german));
  const inEnglish = builtInStepTemplates(catalogLookup(english));
  const lengths = [5, 6, 5, 10, 9, 11, 9, 9, 9, 10, 11, 10, 17, 15, 17];
  for (const templates of [inGerman, inEnglish]) {
    expect(templates.map(({ steps }) => steps.length)).toEqual(lengths);
    expect(templates.flatMap(({ steps }) => steps).every((step) => step.trim() !== '' && step.length <= 60)).toBe(true);
    expect(templates.filter(({ hint }) => hint).map(({ id }) => id)).toEqual([-6]);
    expect(templates.every(({ name, category, subtitle }) => name && (category === 'allgemein') === !subtitle)).toBe(true);
  }
});

test('a template is stored clean and deleted with a trace; a built-in one stays', async () => {
  const id = await saveStepTemplate('x'.repeat(120), ['<b>Holen</b> ', 'y'.repeat(120)]);
  const stored = await db.stepTemplates.get(id);
  expect(stored).toMatchObject({ name: 'x'.repeat(100), steps: ['Holen', 'y'.repeat(100)] });

  await deleteStepTemplate(-3);
  await deleteStepTemplate(id);
  expect(await db.stepTemplates.count()).toBe(0);
  expect(await db.auditLog.toArray()).toMatchObject([
    { entityType: 'template', entityId: id, action: 'create', before: null, after: { steps: stored?.steps } },
    { entityType: 'template', entityId: id, action: 'delete', before: stored, after: null },
  ]);
});
