import type { DBCore, DBCoreTransaction, Dexie } from 'dexie';
import { onLeave, onReturn } from '../lib/leaving';

/**
 * Closes the database as long as the page is left and kept. Safari keeps it with what it was reading or writing, which would
 * lock every other page out. So that is broken off, and fails: see `despiteLeaving`.
 */
export function closeWhileAway(db: Dexie): void {
  const unfinished = new Set<IDBTransaction>();
  const follow = (core: DBCore): DBCore => ({
    ...core,
    transaction: (...request) => {
      const transaction = core.transaction(...request) as DBCoreTransaction & IDBTransaction;
      unfinished.add(transaction);
      for (const end of ['complete', 'abort']) transaction.addEventListener(end, () => unfinished.delete(transaction));
      return transaction;
    },
  });
  db.use({ stack: 'dbcore', name: 'unfinished', create: follow });

  onLeave(() => {
    for (const transaction of unfinished) {
      try {
        transaction.abort();
      } catch {
        // It has nothing more to wait for and ends by itself.
      }
    }
    db.close();
  });
  onReturn(() => void db.open().catch(() => {}));
}
