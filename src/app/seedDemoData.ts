import i18next from 'i18next';
import { DEMO_SEED, translatedDemoSeed } from '../db/demoData';
import { db } from '../db/schema';
import { importSessionsJson } from '../exchange/mergeImport';
import { labelled } from '../i18n/format';
import { seedDemoWorkflow } from '../workflows/seedDemoWorkflow';
import { templateTexts, type WorkflowTexts } from '../workflows/templates';

/** Fills a database without sessions with the demo content: all of it or nothing, and once, whatever starts beside it. */
export async function seedDemoData(content = demoContent): Promise<void> {
  await db.transaction('rw', db.tables, async () => {
    if ((await db.sessions.count()) > 0) return;
    const [seed, workflowTexts] = content();
    await importSessionsJson(seed);
    await seedDemoWorkflow(workflowTexts);
  });
}

/** The demo content in the language of the application. */
function demoContent(): [seed: unknown, workflowTexts?: WorkflowTexts] {
  const { language } = i18next;
  if (language === 'de') return [DEMO_SEED];
  const texts = templateTexts('production', i18next.getFixedT(language, 'workflow'));
  const name = labelled(i18next.t('session:dashboard.exampleBadge'), texts.name);
  return [translatedDemoSeed((key) => i18next.t(key)), { ...texts, name }];
}
