import type { Transaction } from 'dexie';
import { readJson, STORAGE_KEYS, writeJson, writeText } from '../lib/storage';
import { type OlderRecord, upgradeFlowBlock, upgradeSession } from './olderRecords';
import { soundRecord } from './recordShape';
import type { AuditEntry, Run } from './types';

function changeAll(tx: Transaction, table: string, change: (record: OlderRecord) => void): PromiseLike<number> {
  return tx.table<OlderRecord>(table).toCollection().modify(change);
}

export function upgradeCoach(tx: Transaction) {
  return changeAll(tx, 'sessions', upgradeSession);
}

export function upgradeArchivedRecordings(tx: Transaction) {
  return changeAll(tx, 'steps', (step) => {
    step.previousRecordings ??= [];
  });
}

export function upgradeCalculatorFlag(tx: Transaction) {
  return changeAll(tx, 'sessions', (session) => {
    session.useCalculator ??= false;
  });
}

/** The flag on sessions became one link, which the calculator takes over from the key-value store. */
export async function upgradeCalculatorLink(tx: Transaction) {
  const flagged: unknown[] = [];
  await changeAll(tx, 'sessions', (session) => {
    if (session.useCalculator === true) flagged.push(session.id);
    upgradeSession(session);
  });
  if (flagged.length > 0) writeText(STORAGE_KEYS.calcLinkedSession, String(flagged[0]));
}

export async function upgradeOrphanSteps(tx: Transaction) {
  const sessions = new Set(await tx.table('sessions').toCollection().primaryKeys());
  await tx
    .table<OlderRecord>('steps')
    .filter((step) => !sessions.has(step.sessionId as number))
    .delete();
}

/** When a session last came out of a file was once told by the audit trail alone. */
export async function upgradeArrivals(tx: Transaction) {
  const created = await tx.table<AuditEntry>('auditLog').where({ action: 'create' }).toArray();
  let restoredAt = 0;
  const arrivals = new Map<number, number>();
  for (const { entityType, entityId, after, timestamp } of created) {
    if (entityType !== 'session') continue;
    const arrivedAt = after && 'operation' in after ? timestamp : 0;
    if (entityId > 0) arrivals.set(entityId, arrivedAt);
    else {
      // A restored backup brings every session, with its trail.
      arrivals.clear();
      restoredAt = arrivedAt;
    }
  }
  const sessionIds = (await tx.table('sessions').toCollection().primaryKeys()) as number[];
  const all = sessionIds.map((sessionId) => ({ sessionId, arrivedAt: arrivals.get(sessionId) ?? restoredAt }));
  await tx.table('sessionArrivals').bulkAdd(all.filter(({ arrivedAt }) => arrivedAt > 0));
}

/** Lists are read in the order of these fields, so that a record without its field stood in none. */
const LIST_ORDERS = {
  sessions: 'createdAt',
  calcSnapshots: 'createdAt',
  stepTemplates: 'createdAt',
  workflows: 'createdAt',
  reflections: 'date',
} as const;

export async function upgradeUnlisted(tx: Transaction) {
  for (const [name, order] of Object.entries(LIST_ORDERS) as [keyof typeof LIST_ORDERS, string][]) {
    const table = tx.table<OlderRecord>(name);
    if ((await table.orderBy(order).count()) === (await table.count())) continue;
    await table.toCollection().modify((record, place) => {
      place.value = soundRecord(name, record);
      return place.value !== record;
    });
  }
}

export function upgradeUndragged(tx: Transaction) {
  return changeAll(tx, 'flowBlocks', upgradeFlowBlock);
}

interface OldRun extends Pick<Run, 'sessionId' | 'key'> {
  cycles: number;
  open?: number[];
}

/** Of a run was once told how many cycles were complete and, until it was stopped, which steps had a lap of the next one. */
export async function upgradeRuns(tx: Transaction) {
  const runs: OldRun[] = await tx.table('runs').toArray();
  for (const { sessionId, key, cycles, open } of runs) {
    const run: Run = { sessionId, key, cycle: open?.length ? cycles : cycles - 1 };
    const steps: number[] = open?.length ? await tx.table('steps').where({ sessionId }).primaryKeys() : [];
    if (open) run.toCome = steps.filter((id) => !open.includes(id));
    await tx.table('runs').put(run);
  }
}

/** Laps that were held up once waited in a table of their own. What a killed browser left there goes to the noted ones. */
export async function upgradeEarlyLaps(tx: Transaction) {
  const left: OlderRecord[] = await tx.table('earlyLaps').toArray();
  const noted = readJson(STORAGE_KEYS.unstoredLaps);
  if (left.length > 0) writeJson(STORAGE_KEYS.unstoredLaps, [...left, ...(Array.isArray(noted) ? noted : [])]);
}
