import { logAudit } from '../db/audit';
import { BACKUP_TABLES, type BackupTable, incomingRecords } from '../db/recordShape';
import { db } from '../db/schema';
import { utcDay } from '../lib/dates';
import { keysFrom, removeKey, STORAGE_KEYS } from '../lib/storage';
import { download } from './deliver';
import { type Excess, withoutAbsurdSessions } from './excess';
import { ForeignFileError, isSessionBundle, readJsonFile } from './jsonFile';
import { keepUnsavedCalculation } from './unsavedCalculation';

const tables = BACKUP_TABLES.map((name) => db.table<{ id: number }, number, { id?: number }>(name));

/** Downloads the whole database as one file. */
export async function exportBackup(): Promise<void> {
  await download(await buildBackup(), `quorvanta-backup-${utcDay()}.json`);
}

/**
 * What stands in the calculator alone becomes a scenario first. The file is put together from pieces, since a long audit trail
 * exceeds the longest text that a browser can hold.
 */
export async function buildBackup(): Promise<Blob> {
  // Where the disk is full, a backup of everything else is what the user needs most.
  await keepUnsavedCalculation().catch(() => {});
  const pieces: BlobPart[] = [`{\n  "version": 2,\n  "exportedAt": ${JSON.stringify(new Date().toISOString())}`];
  await db.transaction('r', tables, async () => {
    for (const table of tables) pieces.push(`,\n  "${table.name}": `, ...(await listPieces(table)));
  });
  return new Blob([...pieces, '\n}'], { type: 'application/json' });
}

type BackedUp = (typeof tables)[number];

const PAGE_SIZE = 500;

/** One table as the JSON text of a list at two blanks of indentation. */
async function listPieces(table: BackedUp): Promise<BlobPart[]> {
  const pieces: BlobPart[] = [];
  let last = 0;
  for (;;) {
    const page = await table.where(':id').above(last).limit(PAGE_SIZE).toArray();
    if (page.length === 0) break;
    last = page.at(-1)?.id ?? Number.POSITIVE_INFINITY;
    const text = page.map((record) => `\n    ${JSON.stringify(record, null, 2).replaceAll('\n', '\n    ')}`).join(',');
    pieces.push(pieces.length > 0 ? ',' : '[', new Blob([text]));
  }
  return pieces.length > 0 ? [...pieces, '\n  ]'] : ['[]'];
}

export interface RestoreCounts {
  sessions: number;
  steps: number;
  snapshots: number;
  auditEntries: number;
}

/** Replaces everything that is stored by what the file holds; a failure leaves all as it was. */
export async function restoreBackup(file: Blob, onExcess: (excess: Excess) => void = () => {}): Promise<RestoreCounts> {
  const content = await readJsonFile(file);
  if (!isSessionBundle(content)) throw new ForeignFileError('Ungültiges Backup-Format');
  const backup = withoutAbsurdSessions(content, onExcess);
  const records = new Map(BACKUP_TABLES.map((name) => [name as string, restorable(name, backup[name])]));
  const sessionIds = new Set(records.get('sessions')?.map(({ id }) => id));
  const ofSession = ({ sessionId }: Restorable) => sessionId !== undefined && sessionIds.has(sessionId as number);
  records.set('steps', records.get('steps')?.filter(ofSession) ?? []);

  const counts = {
    sessions: backup.sessions.length,
    steps: backup.steps.length,
    snapshots: lengthOf(backup.calcSnapshots),
    auditEntries: lengthOf(backup.auditLog),
  };
  const done = { operation: 'backup-restore', sessionsRestored: counts.sessions, stepsRestored: counts.steps };
  const arrivedAt = Date.now();
  // A run in another window, laps on their way and half-written coachings mean records that the restored ones replace under
  // the same ids.
  const replaced = [...tables, db.sessionArrivals, db.runs, db.earlyLaps, db.coachingDrafts];
  await db.transaction('rw', replaced, async () => {
    for (const table of replaced) await table.clear();
    for (const table of tables) await table.bulkAdd(records.get(table.name) ?? []);
    const sessionIds = await db.sessions.toCollection().primaryKeys();
    await db.sessionArrivals.bulkAdd(sessionIds.map((sessionId) => ({ sessionId, arrivedAt })));
    await logAudit('session', 0, 'create', null, done);
  });
  // So do texts that are noted.
  for (const key of [...keysFrom(STORAGE_KEYS.coachingDraft), STORAGE_KEYS.typedTexts]) removeKey(key);
  return counts;
}

type Restorable = { id?: number; sessionId?: unknown };

/** Ids beyond this would leave the table without numbers for new records. */
const MAX_ID = 2 ** 52;

/** What belongs to these would be lost with their ids. */
const OWNERS: readonly BackupTable[] = ['sessions', 'workflows'];

/** A record without a usable id gets one from the database, behind those that bring theirs. */
function restorable(table: BackupTable, entries: unknown): Restorable[] {
  const records = new Map<number, Restorable>();
  const unnumbered: Restorable[] = [];
  for (const record of incomingRecords(table, entries) as Restorable[]) {
    const { id = 0, ...others } = record;
    if (Number.isInteger(id) && id >= 1 && id <= MAX_ID && !records.has(id)) records.set(id, record);
    else if (record.id === undefined || !OWNERS.includes(table)) unnumbered.push(others);
    else throw new ForeignFileError('Ungültiges Backup-Format');
  }
  return [...records.values(), ...unnumbered];
}

function lengthOf(value: unknown): number {
  return Array.isArray(value) ? value.length : 0;
}
