import Dexie, { type Transaction } from 'dexie';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { readSteps } from '../db/live';
import { BACKUP_TABLES } from '../db/recordShape';
import { archiveRecording } from '../db/runs';
import { db } from '../db/schema';
import { deleteSession } from '../db/sessions';
import { setMeasurement } from '../db/steps';
import type { Session, Step } from '../db/types';
import { EMPTY_CALC_STATE } from '../figures/calcState';
import { session } from '../figures/testSteps';
import { STORAGE_KEYS } from '../lib/storage';
import { buildBackup, restoreBackup } from './backup';
import type { Excess } from './excess';
import { buildSheets } from './exportWorkbook';
import { importJsonFile } from './mergeImport';

const readAll = async () =>
  Object.fromEntries(await Promise.all(BACKUP_TABLES.map(async (name) => [name, await db.table(name).toArray()])));

async function clearAll() {
  await db.transaction('rw', db.tables, async () => {
    for (const table of db.tables) await table.clear();
  });
}
beforeEach(clearAll);

const stamps = { createdAt: 1, updatedAt: 2 };
const lap = { startMs: 0.5, endMs: 1000, deltaMs: 999.5 };
const step = (id: number, sessionId: number) => ({ id, sessionId, nr: 0, name: 'Fügen', measurements: [lap, null] });

async function fillEveryTable() {
  const ids = Array.from({ length: 200 }, (_, i) => i * 3 + 1);
  await db.sessions.bulkAdd(ids.map((id) => ({ ...session(id), recordingNames: ['', 'Umbau'], targetTaktTimeSec: 61.5 })));
  await db.steps.bulkAdd(
    ids.flatMap((id) => [
      { ...step(id * 2, id), previousRecordings: [[], [null, lap]], valueCategory: 'waste' as const },
      step(id * 2 + 1, id),
    ]),
  );
  const state = { linkedSessionId: 4, zielKennzahlen: [{ key: 'oee', value: 85, locked: true }], investments: [] };
  await db.table('calcSnapshots').add({ id: 9, name: 'Szenario', state, ...stamps });
  // So many that the file is read in several parts.
  const after = { name: 'x'.repeat(2000) };
  const entries = Array.from({ length: 1100 }, (_, i) => ({
    entityType: 'step',
    entityId: i,
    action: 'update',
    before: null,
    after,
  }));
  await db.table('auditLog').bulkAdd(entries);
  await db.stepTemplates.add({ name: 'Rüsten', steps: ['"a"\n\u2028', 'b'], createdAt: 3 });
  await db.mudaTags.add({ sessionId: 4, stepId: 8, type: 'motion', note: '{\n    },' });
  const answers = { targetState: 'Z', currentState: '', obstacles: '', nextExperiment: '', learnings: '' };
  const customKpis = [{ name: 'Gewicht', value: -12.5, unit: 'kg' }];
  await db.reflections.add({ date: '2026-02-18', sessionId: 4, ...answers, kpis: { oee: 80 }, customKpis, ...stamps });
  await db.feedback.add({ rating: 5, createdAt: 1 });
  await db.sessionNotes.add({ sessionId: 4, page: 'Analyse', text: ' roh <b>', createdAt: 1 });
  await db.table('chartConfigs').add({
    name: 'Takt',
    chartType: 'line',
    xAxis: 'cycleIndex',
    yAxis: 'maxSec',
    layoutMode: 'stacked',
    sessionId: 0,
    recordings: [1],
    sortOrder: 2,
    ...stamps,
  });
  await db.workflows.add({ name: 'Linie', description: '', ...stamps });
  await db.flowBlocks.add({
    workflowId: 1,
    type: 'storage',
    name: 'Lager',
    notes: '',
    // It was dragged to where older versions put blocks by themselves.
    posX: 0.25,
    posY: 0.5,
    mudaTypes: [],
    sortOrder: 0,
    ...stamps,
  });
  await db.flowEdges.add({ workflowId: 1, sourceBlockId: 1, targetBlockId: 1, createdAt: 1, label: 'x' });
}

test('a backup brings every record back as it was', async () => {
  await fillEveryTable();
  const before = await readAll();
  const backup = await buildBackup();
  const text = await backup.text();
  expect(text).toBe(JSON.stringify(JSON.parse(text), null, 2));
  expect(Object.keys(JSON.parse(text))).toEqual(['version', 'exportedAt', ...BACKUP_TABLES]);

  await clearAll();
  expect(await restoreBackup(backup)).toEqual({ sessions: 200, steps: 400, snapshots: 1, auditEntries: 1100 });
  const { auditLog, ...restored } = await readAll();
  const { auditLog: auditLogBefore, ...expected } = before;
  expect(JSON.stringify(restored)).toBe(JSON.stringify(expected));
  expect(auditLog.slice(0, -1)).toEqual(auditLogBefore);
  expect(auditLog.at(-1).after).toEqual({ operation: 'backup-restore', sessionsRestored: 200, stepsRestored: 400 });
});

test('what is written while a backup is made leaves no half session in it', async () => {
  await db.sessions.bulkAdd([session(1), session(2), session(3)]);
  await db.steps.bulkAdd([step(1, 1), step(2, 2), step(3, 3), step(4, 2), step(5, 1)]);
  await db.sessionNotes.bulkAdd([2, 3].map((sessionId) => ({ sessionId, page: 'Analyse', text: '', createdAt: 1 })));
  let writes: Promise<unknown>[] | undefined;
  const backup = await buildBackup(() => {
    writes ??= [archiveRecording(2, '1 next'), deleteSession(3)];
  });
  await Promise.all(writes ?? []);
  const { sessions, steps, sessionNotes } = JSON.parse(await backup.text());
  expect(sessions.map(({ id }: Session) => id)).toEqual([1, 2]);
  expect(steps.map(({ id }: Step) => id)).toEqual([1, 2, 4, 5]);
  const archived = steps.filter(({ sessionId }: Step) => sessionId === 2).map((own: Step) => own.previousRecordings?.length);
  expect(new Set(archived).size).toBe(1);
  expect(sessionNotes).toMatchObject([{ sessionId: 2 }]);
});

test("the calculator's state comes along as a scenario where none holds it", async () => {
  const state = { ...EMPTY_CALC_STATE, personalkostenProJahr: 52000 };
  vi.stubGlobal('localStorage', { getItem: (key: string) => (key === STORAGE_KEYS.calcState ? JSON.stringify(state) : null) });
  const backups = [await buildBackup(), await buildBackup()];
  vi.unstubAllGlobals();
  const scenarios = await Promise.all(backups.map(async (backup) => JSON.parse(await backup.text()).calcSnapshots));
  expect(scenarios).toMatchObject([[{ state }], [{ state }]]);
});

test('steps without their session stay away, one without a number gets one, and tables that the file lacks are emptied', async () => {
  await fillEveryTable();
  await db.storageCopies.put({}, 0);
  await db.table('autosaveHandles').put({ sessionId: 5 });
  const file = { version: 2, sessions: [session(5)], steps: [step(1, 5), step(2, 6), { ...step(0, 5), id: undefined }] };
  expect(await restoreBackup(new Blob([JSON.stringify(file)]))).toMatchObject({ sessions: 1, steps: 2, snapshots: 0 });
  expect(await db.steps.toArray()).toMatchObject([step(1, 5), { sessionId: 5 }]);
  expect(await db.workflows.count()).toBe(0);
  // No backup brings what these hold.
  expect([await db.storageCopies.count(), await db.autosaveHandles.count()]).toEqual([1, 1]);
});

describe('what the calculator and the analysis page know of a session', () => {
  const ist = { ...EMPTY_CALC_STATE.ist, nwzzSec: 40, montageSchritteStepIds: [9] };
  const zielKennzahlen = [{ key: 'oee', value: 85, locked: false, linkedSessionId: 5 }];
  let store: Map<string, string>;
  let onWrite = () => {};
  beforeEach(async () => {
    const state = JSON.stringify({ ...EMPTY_CALC_STATE, ist, zielKennzahlen, linkedSessionId: 5 });
    store = new Map([
      [STORAGE_KEYS.calcState, state],
      [STORAGE_KEYS.analysisSessionId, '5'],
    ]);
    const setItem = (key: string, text: string) => {
      store.set(key, text);
      onWrite();
    };
    const getItem = (key: string) => store.get(key) ?? null;
    vi.stubGlobal('localStorage', { getItem, setItem, removeItem: (key: string) => store.delete(key) });
    await db.sessions.add(session(5));
  });
  afterEach(() => void vi.unstubAllGlobals());
  const stored = () => [JSON.parse(store.get(STORAGE_KEYS.calcState) ?? ''), store.get(STORAGE_KEYS.analysisSessionId)];
  const fileWith = (one: Session) => new Blob([JSON.stringify({ version: 2, sessions: [one], steps: [] })]);

  test('stays when it comes back', async () => {
    const before = stored();
    await restoreBackup(fileWith(session(5, { prozess: 'Older name' })));
    expect(stored()).toEqual(before);
  });

  test('points to no other one that comes under its number', async () => {
    await restoreBackup(fileWith(session(5, { createdAt: 7 })));
    const [state, analysed] = stored();
    expect(state).toEqual({
      ...EMPTY_CALC_STATE,
      ist: { ...ist, montageSchritteStepIds: [null] },
      zielKennzahlen: [{ key: 'oee', value: 85, locked: false }],
    });
    expect(analysed).toBeUndefined();
  });

  test('is as it was when the disk has no room for the backup in the end', async () => {
    const before = stored();
    let transaction: Transaction | undefined;
    onWrite = () => {
      onWrite = () => {};
      transaction?.abort();
    };
    const restoring = restoreBackup(fileWith(session(5, { createdAt: 7 })), undefined, () => {
      transaction = Dexie.currentTransaction;
    });
    await expect(restoring).rejects.toThrow();
    expect(stored()).toEqual(before);
    expect(await db.sessions.toArray()).toEqual([session(5)]);
  });
});

test('the records of an older file get the upgrades of a database', async () => {
  const { coach: _, ...older } = session(5);
  const places = [[0.5, 0.25], [0.41, 0.25], []];
  const flowBlocks = places.map(([posX, posY]) => ({ workflowId: 1, posX, posY }));
  const file = new Blob([JSON.stringify({ version: 2, sessions: [{ ...older, hancho: 'Sato' }], steps: [], flowBlocks })]);
  await restoreBackup(file);
  await importJsonFile(file);
  expect((await db.sessions.toArray()).map(({ coach }) => coach)).toEqual(['Sato', 'Sato']);
  expect((await db.flowBlocks.toArray()).map(({ posX }) => posX)).toEqual([undefined, 0.41, undefined]);
});

test('a session too large for any page costs no backup: all of it comes back, is named, and is shown as far as a page can', async () => {
  await db.sessions.bulkAdd([session(1), session(2)]);
  await db.steps.bulkAdd(Array.from({ length: 1001 }, (_, i) => step(i + 1, 1)));
  await db.steps.add({ ...step(2000, 2), previousRecordings: [Array(1002).fill(lap)] });
  const before = await readAll();
  const backup = await buildBackup();
  await clearAll();

  const excess: Excess[] = [];
  await restoreBackup(backup, (one) => excess.push(one));
  expect(excess.map(({ process, labelKey, count }) => [process, labelKey, count])).toEqual([
    ['Press 1', 'recording:times.stepsLabel', 1001],
    ['Press 2', 'recording:times.cyclesLabel', 1002],
  ]);
  expect(await db.steps.toArray()).toEqual(before.steps);
  expect(await readSteps(1)).toHaveLength(1000);
  expect((await readSteps(2))[0]?.previousRecordings?.[0]).toHaveLength(1000);
  await setMeasurement(2000, 0, null);
  expect((await db.steps.get(2000))?.previousRecordings?.[0]).toHaveLength(1002);
});

test('a session of absurd size is refused with its reason, and all others are restored', async () => {
  const file = (...sessions: object[]) =>
    new Blob([JSON.stringify({ version: 2, sessions, steps: [step(1, 5), ...Array(50_001).fill({ sessionId: 6 })] })]);
  const excess: Excess[] = [];
  const restored = await restoreBackup(file(session(5), session(6)), (one) => excess.push(one));
  expect(restored).toMatchObject({ sessions: 1, steps: 1 });
  expect(excess).toMatchObject([{ process: 'Press 6', count: 50_001, limit: 50_000 }]);
  await expect(restoreBackup(file(session(6)))).rejects.toMatchObject({ excess });
  expect(await db.sessions.toCollection().primaryKeys()).toEqual([5]);
});

test('a damaged or repeated id costs no record and no backup', async () => {
  const entries = [{ entityId: {}, after: 'x' }, { id: 'x' }, { id: 3 }, { id: 3 }];
  const steps = [{ ...step(4, 5), id: {} }, step(4, 5), step(4, 5)];
  await restoreBackup(new Blob([JSON.stringify({ version: 2, sessions: [session(5)], steps, auditLog: entries })]));
  expect(await db.steps.count()).toBe(3);
  expect(await db.auditLog.count()).toBe(5);
});

test('a damaged block that belongs to no value stream does not keep its recording from being exported', async () => {
  const block = { id: 1, workflowId: null, linkedSessionId: 5 };
  await restoreBackup(new Blob([JSON.stringify({ version: 2, sessions: [session(5)], steps: [], flowBlocks: [block] })]));
  expect(await buildSheets(session(5), [])).not.toHaveLength(0);
});

test.each([
  ['no JSON', 'x', 'Ungültiges JSON-Format'],
  ['null', 'null', 'Ungültiges Backup-Format'],
  ['no version', '{"version":0,"sessions":[],"steps":[]}', 'Ungültiges Backup-Format'],
  ['steps that are no list', '{"version":2,"sessions":[],"steps":{}}', 'Ungültiges Backup-Format'],
  ['an id twice', JSON.stringify({ version: 2, sessions: [session(1), session(1)], steps: [] }), 'Ungültiges Backup-Format'],
  ['an id that ends the numbering', `{"version":2,"sessions":[{"id":${2 ** 53}}],"steps":[]}`, 'Ungültiges Backup-Format'],
  ['sessions that are none', '{"version":2,"sessions":[null,"text"],"steps":[]}', 'Ungültiges Backup-Format'],
  ['a step that is none', JSON.stringify({ version: 2, sessions: [session(1)], steps: [[]] }), 'Ungültiges Backup-Format'],
  ['a text as id', '{"version":2,"sessions":[{"id":"1"}],"steps":[]}', 'Ungültiges Backup-Format'],
])('a file with %s is refused and changes nothing', async (_, text, message) => {
  await db.sessions.add(session(7));
  await expect(restoreBackup(new Blob([text]))).rejects.toThrow(message);
  expect(await db.sessions.toArray()).toEqual([session(7)]);
  expect(await db.auditLog.count()).toBe(0);
});
