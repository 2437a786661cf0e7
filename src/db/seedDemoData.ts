import { db } from './schema';

/**
 * Fills a database without sessions with the demo content: all of it or nothing, and once, whatever starts beside it.
 * The functions come from the entry, since what they belong to builds on this folder.
 */
export async function seedDemoData<Seed>(
  seed: Seed,
  importSessions: (seed: Seed) => Promise<unknown>,
  seedWorkflow: () => Promise<unknown>,
): Promise<void> {
  await db.transaction('rw', db.tables, async () => {
    if ((await db.sessions.count()) > 0) return;
    await importSessions(seed);
    await seedWorkflow();
  });
}
