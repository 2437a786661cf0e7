import { db } from '../db/schema';
import { importSessionsJson } from '../exchange/mergeImport';
import { seedDemoWorkflow } from '../workflows/seedDemoWorkflow';

/** Fills a database without sessions with the demo content: all of it or nothing, and once, whatever starts beside it. */
export async function seedDemoData(seed: unknown): Promise<void> {
  await db.transaction('rw', db.tables, async () => {
    if ((await db.sessions.count()) > 0) return;
    await importSessionsJson(seed);
    await seedDemoWorkflow();
  });
}
