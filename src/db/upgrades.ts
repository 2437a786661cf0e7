import type { Transaction } from 'dexie';
import { STORAGE_KEYS, writeText } from '../lib/storage';

/** A record as an older version stored it. */
type Stored = Record<string, unknown>;

/** The coach once stood in `hancho`. */
export function upgradeCoach(tx: Transaction) {
  return tx
    .table<Stored>('sessions')
    .toCollection()
    .modify((session) => {
      session.coach = session.hancho ?? '';
      delete session.hancho;
    });
}

export function upgradeArchivedRecordings(tx: Transaction) {
  return tx
    .table<Stored>('steps')
    .toCollection()
    .modify((step) => {
      step.previousRecordings ??= [];
    });
}

export function upgradeCalculatorFlag(tx: Transaction) {
  return tx
    .table<Stored>('sessions')
    .toCollection()
    .modify((session) => {
      if (session.useCalculator === undefined) session.useCalculator = false;
    });
}

/** The flag on sessions became one link, which the calculator takes over from the key-value store. */
export async function upgradeCalculatorLink(tx: Transaction) {
  const flagged: unknown[] = [];
  await tx
    .table<Stored>('sessions')
    .toCollection()
    .modify((session) => {
      if (session.useCalculator === true) flagged.push(session.id);
      delete session.useCalculator;
    });
  if (flagged.length > 0) writeText(STORAGE_KEYS.calcLinkedSession, String(flagged[0]));
}

export async function upgradeOrphanSteps(tx: Transaction) {
  const sessions = new Set(await tx.table('sessions').toCollection().primaryKeys());
  await tx
    .table<Stored>('steps')
    .filter((step) => !sessions.has(step.sessionId as number))
    .delete();
}
