import { db } from '../db/schema';
import { blocksOf, PRODUCTION_TEMPLATE, type WorkflowTexts } from './templates';

/** By block of the production template: the place, in ascending id, of the demo session that timed it. */
const TIMED_BY: Record<string, number> = { wareneingangspruefung: 2, ruesten: 1, montage: 0, endpruefung: 3 };

const GERMAN_TEXTS: WorkflowTexts = {
  name: 'Demo: Produktionslinie',
  description: 'Beispiel-Wertstrom vom Wareneingang bis zum Versand',
  blockNames: [
    'Wareneingang',
    'Wareneingangsprüfung',
    'Rohstofflager',
    'Rüsten',
    'Montage',
    'Endprüfung',
    'Fertigwarenlager',
    'Versand',
  ],
};

/**
 * Adds the demo value stream where no value stream exists: all of it or nothing, also within a transaction that is
 * already open over `workflows`, `flowBlocks` and `sessions`.
 */
export async function seedDemoWorkflow(texts = GERMAN_TEXTS): Promise<void> {
  await db.transaction('rw', db.workflows, db.flowBlocks, db.sessions, async () => {
    if ((await db.workflows.count()) > 0) return;
    const now = Date.now();
    const stamps = { createdAt: now, updatedAt: now };
    const workflowId = await db.workflows.add({
      name: texts.name,
      description: texts.description,
      ...stamps,
    });
    const sessionIds = await db.sessions.toCollection().primaryKeys();
    const links = PRODUCTION_TEMPLATE.blocks.map(({ nameKey }) => sessionIds[TIMED_BY[nameKey] ?? -1]);
    await db.flowBlocks.bulkAdd(
      blocksOf(PRODUCTION_TEMPLATE, texts).map((block, place) => ({
        ...block,
        workflowId,
        linkedSessionId: links[place],
        ...stamps,
      })),
    );
  });
}
