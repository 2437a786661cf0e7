import Dexie from 'dexie';
import { logAudit } from '../db/audit';
import { heldUpLaps } from '../db/heldUpLaps';
import { flowBlockForFile } from '../db/olderRecords';
import { BACKUP_TABLES, type BackupTable, incomingRecords, isRecord } from '../db/recordShape';
import { newRunKey } from '../db/runs';
import { db } from '../db/schema';
import { utcDay } from '../lib/dates';
import { recordOf } from '../lib/records';
import { noteKeys, removeKey } from '../lib/storage';
import { download } from './deliver';
import { countsBySession, type Excess, withoutAbsurdSessions } from './excess';
import { ForeignFileError, isSessionBundle, jsonParts } from './jsonFile';
import { keepLinksTo } from './relink';
import { keepUnsavedCalculation } from './unsavedCalculation';

/** Told from time to time which share of the work is done. */
type OnProgress = (share: number) => void;

/** Downloads the whole database as one file. */
export async function exportBackup(onProgress?: OnProgress): Promise<void> {
  await download(await buildBackup(onProgress), `quorvanta-backup-${utcDay()}.json`);
}

/** What stands in the calculator alone becomes a scenario first. */
export async function buildBackup(onProgress: OnProgress = () => {}): Promise<Blob> {
  // Where the disk is full, a backup of everything else is what the user needs most.
  await keepUnsavedCalculation().catch(() => {});
  const exportedAt = JSON.stringify(new Date().toISOString());
  const lists = await readLists(onProgress);
  const fields = BACKUP_TABLES.flatMap((name) => [`,\n  "${name}": `, ...lists[name].parts()]);
  return new Blob([`{\n  "version": 2,\n  "exportedAt": ${exportedAt}`, ...fields, '\n}'], { type: 'application/json' });
}

const PIECE_LENGTH = 2 ** 20;

/**
 * The text of a list at two blanks of indentation, in the order of the ids. It leaves the memory in pieces, of which each holds up
 * the page a little. No other record can come between two in a piece, for their ids follow each other.
 */
class ListText {
  private readonly pieces: { id: number; text: Blob }[] = [];
  private records: string[] = [];
  private length = 0;
  private lastId = 0;

  add(record: { id: number }): void {
    if (record.id !== this.lastId + 1 || this.length >= PIECE_LENGTH) this.endPiece();
    const text = `\n    ${JSON.stringify(record, null, 2).replaceAll('\n', '\n    ')}`;
    this.records.push(text);
    this.length += text.length;
    this.lastId = record.id;
  }

  private endPiece(): void {
    const { records, lastId } = this;
    if (records.length > 0) this.pieces.push({ id: lastId, text: new Blob([records.join()]) });
    this.records = [];
    this.length = 0;
  }

  parts(): BlobPart[] {
    this.endPiece();
    if (this.pieces.length === 0) return ['[]'];
    const texts = this.pieces.sort((a, b) => a.id - b.id).flatMap(({ text }) => [',', text]);
    return ['[', ...texts.slice(1), '\n  ]'];
  }
}

/** No lap is written to these. */
const QUIET_TABLES = BACKUP_TABLES.filter((name) => !['sessions', 'steps', 'auditLog'].includes(name));

/**
 * All records. A lap that is tapped meanwhile waits for one session at most, and each session is read whole, with all its steps at
 * one moment.
 */
async function readLists(onProgress: OnProgress): Promise<Record<BackupTable, ListText>> {
  const lists = recordOf(BACKUP_TABLES, () => new ListText());
  const [sessionIds, ownerIds] = await db.transaction('r', db.sessions, db.steps, () =>
    Promise.all([db.sessions.toCollection().primaryKeys(), db.steps.orderBy('sessionId').uniqueKeys()]),
  );
  const quietTables = QUIET_TABLES.map((name) => db.table<{ id: number; posX?: number }>(name));
  const quiet = await db.transaction('r', quietTables, () => Promise.all(quietTables.map((table) => table.toArray())));
  for (const [i, name] of QUIET_TABLES.entries()) {
    for (const record of quiet[i] ?? []) lists[name].add(name === 'flowBlocks' ? flowBlockForFile(record) : record);
  }

  const owners = [...new Set([...sessionIds, ...(ownerIds as number[])])];
  for (const [i, id] of owners.entries()) {
    const [session, steps] = await db.transaction('r', db.sessions, db.steps, () =>
      Promise.all([db.sessions.get(id), db.steps.where({ sessionId: id }).toArray()]),
    );
    if (session) lists.sessions.add(session);
    // Deleted meanwhile, it has left its notes and marks in what was read before.
    else if (sessionIds.includes(id)) return readLists(onProgress);
    for (const step of steps) lists.steps.add(step);
    onProgress(i / owners.length / 2);
  }

  const newest = (await db.auditLog.toCollection().lastKey()) as number | undefined;
  for await (const page of trailPages()) {
    for (const entry of page) lists.auditLog.add(entry);
    onProgress(Math.min(1, 0.5 + (page.at(-1)?.id ?? 0) / (newest ?? 1) / 2));
  }
  return lists;
}

/** About as long as a lap may wait for a page of the trail. */
const PAGE_MS = 10;

async function* trailPages() {
  let last = 0;
  for (let size = 100; ; ) {
    const began = performance.now();
    const page = await db.auditLog.where(':id').above(last).limit(size).toArray();
    if (page.length === 0) return;
    const pace = PAGE_MS / (performance.now() - began);
    size = Math.ceil(size * Math.min(2, Math.max(0.5, pace)));
    last = page.at(-1)?.id ?? Number.POSITIVE_INFINITY;
    yield page;
  }
}

interface RestoreCounts {
  sessions: number;
  steps: number;
  snapshots: number;
  auditEntries: number;
}

/** The folders that were chosen, and what stands in the key-value store. */
const KEPT_TABLES = ['autosaveHandles', 'storageCopies'];

/** Replaces everything that is stored by what the file holds; a failure leaves all as it was. Counts what is stored then. */
export async function restoreBackup(
  file: Blob,
  onExcess: (excess: Excess) => void = () => {},
  onProgress: OnProgress = () => {},
): Promise<RestoreCounts> {
  const sessionIds = await checkBackup(file, onExcess, onProgress);
  const arrivedAt = Date.now();
  // Also what is on its way into records, in whichever window: the restored ones replace those under the same ids.
  const replaced = db.tables.filter(({ name }) => !KEPT_TABLES.includes(name));
  let putBackLinks = () => {};
  const restoring = db.transaction('rw', replaced, async () => {
    const before = new Map((await db.sessions.toArray()).map(({ id, createdAt }) => [id, createdAt]));
    for (const table of replaced) await table.clear();
    await storeRecords(file, sessionIds, onProgress);
    const sessions = await db.sessions.toArray();
    const stored = sessions.map(({ id }) => id);
    await db.sessionArrivals.bulkAdd(stored.map((sessionId) => ({ sessionId, arrivedAt })));
    // A run that went on under one of these ids is over.
    await db.runs.bulkAdd(stored.map((sessionId) => ({ sessionId, key: newRunKey() })));
    const steps = await db.steps.count();
    const [snapshots, auditEntries] = [await db.calcSnapshots.count(), await db.auditLog.count()];
    const done = { operation: 'backup-restore', sessionsRestored: stored.length, stepsRestored: steps };
    await logAudit('session', 0, 'create', null, done);
    const same = sessions.filter(({ id, createdAt }) => before.get(id) === createdAt);
    // Before any window sees the restored sessions: an open calculator would take over the times of another one. The copy of the
    // key-value store that follows is no part of this transaction, which would refuse it.
    putBackLinks = Dexie.ignoreTransaction(() => keepLinksTo(new Set(same.map(({ id }) => id))));
    return { sessions: stored.length, steps, snapshots, auditEntries };
  });
  const counts = await restoring.catch((error) => {
    // Whether the disk has room for all of it is told last.
    putBackLinks();
    throw error;
  });
  // Laps and texts that are noted were on their way into what is replaced now.
  await heldUpLaps.clear().catch(() => {});
  noteKeys().forEach(removeKey);
  return counts;
}

/** The share of the time that checking takes; storing takes the rest. */
const CHECKING = 0.1;

const invalid = () => new ForeignFileError('Ungültiges Backup-Format');

/** What belongs to these would be lost with their ids. */
const OWNERS = ['sessions', 'workflows'] as const;

/** Refuses what is no sound backup before anything is touched. Gives the ids of the sessions to restore. */
async function checkBackup(
  file: Blob,
  onExcess: (excess: Excess) => void,
  onProgress: OnProgress,
): Promise<ReadonlySet<unknown>> {
  const outline: Record<string, unknown> = {};
  const sessions: object[] = [];
  const counts = countsBySession([]);
  const ids = recordOf(OWNERS, () => new Set<unknown>());
  for await (const [part, share] of jsonParts(file)) {
    onProgress(CHECKING * share);
    if (!isRecord(part)) throw invalid();
    Object.assign(outline, part);
    for (const { id, prozess } of soundEntries(part.sessions)) sessions.push({ id, prozess });
    countsBySession(soundEntries(part.steps), counts);
    for (const name of OWNERS) {
      for (const { id } of incomingRecords(name, part[name]) as Restorable[]) {
        if (id === undefined) continue;
        if (!isUsableId(id) || ids[name].has(id)) throw invalid();
        ids[name].add(id);
      }
    }
  }
  if (!isSessionBundle(outline)) throw invalid();
  const wanted = withoutAbsurdSessions({ ...outline, sessions, steps: [] }, onExcess, counts);
  return new Set(wanted.sessions.map((session) => (session as Restorable).id));
}

/** What is no record among them tells of damage that has cost others, too. */
function soundEntries(entries: unknown = []): Record<string, unknown>[] {
  if (!Array.isArray(entries) || !entries.every(isRecord)) throw invalid();
  return entries;
}

type Restorable = { id?: unknown; sessionId?: unknown };

/** Stores the file's records part by part: it may be larger than the memory. */
async function storeRecords(file: Blob, sessionIds: ReadonlySet<unknown>, onProgress: OnProgress): Promise<void> {
  const unnumbered = recordOf(BACKUP_TABLES, (): object[] => []);
  const parts = jsonParts(file);
  // While the file is read the transaction has to be kept from ending.
  for (let next = await Dexie.waitFor(parts.next()); !next.done; next = await Dexie.waitFor(parts.next())) {
    const [part, share] = next.value as [Partial<Record<BackupTable, unknown>>, number];
    onProgress(CHECKING + (1 - CHECKING) * share);
    for (const name of BACKUP_TABLES) {
      let records: Restorable[] = incomingRecords(name, part[name]);
      if (name === 'sessions') records = records.filter(({ id }) => sessionIds.has(id));
      if (name === 'steps') records = records.filter(({ sessionId }) => sessionIds.has(sessionId));
      for (const { id: _, ...record } of await addNumbered(name, records)) unnumbered[name].push(record);
    }
  }
  for (const name of BACKUP_TABLES) await db.table(name).bulkAdd(unnumbered[name]);
}

/** Adds the records that bring a usable id. Gives the others, which get one behind these. */
async function addNumbered(table: BackupTable, records: readonly Restorable[]): Promise<Restorable[]> {
  const numbered = records.filter(({ id }) => isUsableId(id));
  const others = records.filter(({ id }) => !isUsableId(id));
  try {
    await db.table(table).bulkAdd(numbered);
  } catch (error) {
    const isRepeated = ({ name }: Error) => name === 'ConstraintError';
    if (!(error instanceof Dexie.BulkError) || !error.failures.every(isRepeated)) throw error;
    for (const place of Object.keys(error.failuresByPos)) others.push(numbered[Number(place)] ?? {});
  }
  return others;
}

/** Ids beyond this would leave the table without numbers for new records. */
const MAX_ID = 2 ** 52;

function isUsableId(id: unknown): boolean {
  return Number.isInteger(id) && Number(id) >= 1 && Number(id) <= MAX_ID;
}
