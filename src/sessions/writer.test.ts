// @vitest-environment jsdom
import Dexie from 'dexie';
import { beforeEach, expect, test, vi } from 'vitest';
import { heldUpLaps } from '../db/heldUpLaps';
import { readSteps } from '../db/live';
import { newRunKey, resetMeasurements, storeLaps } from '../db/runs';
import { db } from '../db/schema';
import { measurementOf } from '../db/slots';
import { newStep, setMeasurement } from '../db/steps';
import type { Lap, MeasurementSlots, Noted, Step } from '../db/types';
import { upgradeRuns } from '../db/upgrades';
import { session } from '../figures/testSteps';
import { keysFrom, readJson } from '../lib/storage';
import { addSteps, removeStep, replaceSteps } from './stepOperations';
import { inOrder, recordTime, recoverLaps, startRun } from './writer';

const NOTES = 'quorvanta-unstored-laps';
const noted = (): Noted[] => keysFrom(NOTES).map((key) => readJson(key) as Noted);
/** As earlier versions noted them, which is still understood. */
const leaveNotes = (notes: readonly unknown[]) => localStorage.setItem(NOTES, JSON.stringify(notes));

/** "1,2,-" stands for two laps of 1 and 2 ms and an empty slot. */
const slots = (text: string): MeasurementSlots =>
  text === '' ? [] : text.split(',').map((lap) => (lap === '-' ? null : measurementOf(Number(lap))));
const written = (list: MeasurementSlots = []) => list.map((slot) => slot?.deltaMs ?? '-').join(',');

async function seed(...current: string[]) {
  await db.steps.bulkAdd(current.map((text, nr) => ({ sessionId: 1, nr, name: `S${nr}`, measurements: slots(text) })));
}
async function stored() {
  const steps = await readSteps(1);
  return {
    current: steps.map((step) => written(step.measurements)),
    archived: steps.map((step) => (step.previousRecordings ?? []).map(written).join(' | ')),
  };
}

/** Presses GO. The laps then follow one another through the steps, 1 ms, 2 ms, 3 ms …; each call gives the write of the last one. */
function go(options: Partial<Parameters<typeof startRun>[1]> = {}) {
  const host = { onLapLost: vi.fn(), onOver: vi.fn() };
  const run = startRun(1, { ...host, ...options });
  let count = 0;
  let ids: number[] = [];
  const lap = async (times = 1) => {
    if (ids.length === 0) ids = await run.begun.then(async () => (await readSteps(1)).map(({ id }) => id));
    const writes = Array.from({ length: times }, () => {
      const place = count++ % ids.length;
      const cycle = Math.floor((count - 1) / ids.length);
      return run.lap({ stepId: ids[place] ?? 0, cycle, deltaMs: count, toCome: ids.slice(place + 1) });
    });
    await Promise.all(writes);
  };
  return { ...run, ...host, lap };
}

const files = new Map<string, Response>();
vi.stubGlobal('caches', {
  open: async () => ({
    put: async (place: string, file: Response) => files.set(place, file),
    delete: async (place: string) => files.delete(place),
    keys: async () => [...files.keys()],
    match: async (place: string) => files.get(place)?.clone(),
  }),
  has: async () => true,
  delete: async () => files.clear(),
});

beforeEach(async () => {
  localStorage.clear();
  await Promise.all([...db.tables, heldUpLaps].map((store) => store.clear()));
  await db.sessions.add(session(1));
});

test.each([
  ['broken off behind two cycles', 5, false, ['1,3', '2,4']],
  ['broken off with the last lap of a cycle', 4, false, ['1,3', '2,4']],
  ['broken off in its first cycle', 1, false, ['', '']],
  ['stopped', 5, true, ['1,3', '2,4']],
])('GO after a run that was %s archives its complete cycles', async (_, laps, finished, archived) => {
  await seed('-,-,-', '-');
  const run = go();
  await run.lap(laps);
  if (finished) await run.finish();
  await go().begun;
  expect((await stored()).archived).toEqual(archived);
  expect((await stored()).current.join()).not.toMatch(/\d/);
});

test('GO archives steps that were timed one by one, and all laps of a run that was broken off before', async () => {
  await seed('-,-', '-,-', '-,-');
  const time = async (place: number, cycle: number, deltaMs: number) =>
    setMeasurement((await readSteps(1))[place]?.id ?? 0, cycle, measurementOf(deltaMs));
  for (const place of [0, 1, 2]) await time(place, 0, 7 + place);
  await (await go().lap)(5);
  await time(0, 1, 70);
  await time(2, 1, 90);
  await go().begun;
  expect((await stored()).archived).toEqual(['7 | 1,70', '8 | 2,5', '9 | 3,90']);
});

test('a step added to a run that was broken off undoes none of its cycles', async () => {
  await seed('-', '-');
  await go().lap(3);
  await db.steps.add({ sessionId: 1, nr: 2, name: 'late', measurements: slots('-,-,-,-,-') });
  await go().begun;
  expect((await stored()).archived).toEqual(['1', '2', '']);
});

test('the end of a run cuts the unfinished cycle and keeps the reported ones, although a step came later', async () => {
  await seed('', '');
  const run = go();
  await run.lap(3);
  await db.steps.add({ sessionId: 1, nr: 2, name: 'late', measurements: slots('-,-') });
  await run.finish();
  expect((await stored()).current).toEqual(['1', '2', '-']);
});

test('no lap is lost while every write is slow, and each has its entry in the audit trail', async () => {
  await seed('');
  const store = vi.fn(async (laps: Parameters<typeof storeLaps>[0]) => {
    await new Promise((resolve) => setTimeout(resolve, 30));
    return storeLaps(laps);
  });
  const run = go({ store });
  for (let tap = 0; tap < 20; tap++) {
    void run.lap();
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
  await run.finish();
  expect(store.mock.calls.length).toBeLessThan(15);
  expect((await stored()).current).toEqual([Array.from({ length: 20 }, (_, i) => i + 1).join()]);
  expect(
    await db.auditLog
      .where({ entityType: 'step' })
      .and(({ action }) => action === 'update')
      .count(),
  ).toBe(20);
});

test('laps that can not be stored are reported once and tried again at the end, and by the next run', async () => {
  await seed('');
  const full = vi.spyOn(db.steps, 'put').mockRejectedValue(new Error('full'));
  const run = go();
  await run.lap();
  await run.lap(2);
  expect(run.onLapLost).toHaveBeenCalledTimes(1);
  await run.finish();
  expect(run.onLapLost).toHaveBeenCalledTimes(2);
  expect((await stored()).current).toEqual(['']);
  full.mockRestore();
  await go().begun;
  expect((await stored()).archived).toEqual(['1,2,3']);
  expect(noted()).toEqual([]);
});

test('a lap is noted until it is stored, and one that a closed page left is stored at the next visit', async () => {
  await seed('', '');
  const run = go();
  await run.lap(2);
  const write = run.lap();
  await run.begun;
  const notes = noted();
  expect(notes).toMatchObject([{ deltaMs: 3 }]);
  await write;
  expect(noted()).toEqual([]);

  const [step] = await readSteps(1);
  await db.steps.update(step?.id ?? 0, { measurements: slots('1') });
  leaveNotes([null, ...notes]);
  const full = vi.spyOn(db.steps, 'put').mockRejectedValueOnce(new Error('full'));
  await recoverLaps();
  full.mockRestore();
  expect((await stored()).current).toEqual(['1', '2']);
  await recoverLaps();
  expect((await stored()).current).toEqual(['1,3', '2']);
  expect(noted()).toEqual([]);

  // The end of the run drops the cycle: a page opened beside it brings nothing of it back.
  await run.finish();
  leaveNotes(notes);
  await recoverLaps();
  expect((await stored()).current).toEqual(['1', '2']);
});

test.each([
  ['in the key-value store', leaveNotes],
  ['put aside alone, since the browser was killed', (notes: Noted[]) => Promise.all(notes.map(heldUpLaps.put))],
])('laps taken before their run was stored are found %s, and the recording before them is archived', async (_, leave) => {
  const seedOld = (ids: number[]) =>
    db.steps.bulkAdd(ids.map((id, nr) => ({ id, sessionId: 1, nr, name: '', measurements: slots(['1,2', '3,4'][nr] ?? '') })));
  await seedOld([1, 2]);
  const run = startRun(1, { onLapLost: vi.fn(), onOver: vi.fn() });
  const laps = [1, 2].map((stepId) => run.lap({ stepId, cycle: 0, deltaMs: stepId * 10, toCome: stepId === 1 ? [2] : [] }));
  const notes = noted();
  await vi.waitFor(async () => expect(await heldUpLaps.read()).toEqual(notes));
  await Promise.all(laps);
  const whole = await stored();
  expect(whole).toEqual({ current: ['10,-', '20,-'], archived: ['1,2', '3,4'] });
  await vi.waitFor(async () => expect(await heldUpLaps.read()).toEqual([]));

  // As a page leaves the database that is closed in that moment.
  await Promise.all([db.steps, db.runs].map((table) => table.clear()));
  await seedOld([1, 2]);
  for (let visit = 0; visit < 2; visit++) {
    await leave(notes);
    await recoverLaps();
    expect(await stored()).toEqual(whole);
    expect([noted(), await heldUpLaps.read()]).toEqual([[], []]);
  }
  await go().begun;
  await leave(notes);
  await recoverLaps();
  expect((await stored()).archived).toEqual(['1,2 | 10', '3,4 | 20']);
});

test('so are those of a session whose first steps were still on their way, with the steps', async () => {
  const steps = ['Cut', 'Fold', 'Pack'].map((name, nr) => newStep(1, nr, name));
  const ids = steps.map(({ id }) => id);
  const early = { sessionId: 1, run: newRunKey(), cycle: 0, isEarly: true };
  const laps = [0, 1].map((nr) => ({ ...early, stepId: ids[nr] ?? 0, deltaMs: nr + 3, toCome: ids.slice(nr + 1) }));
  await Promise.all([...laps, ...steps].map(heldUpLaps.put));
  await recoverLaps();
  expect((await stored()).current).toEqual(['3,-,-,-,-', '4,-,-,-,-', '-,-,-,-,-']);
  expect((await readSteps(1)).map(({ name }) => name)).toEqual(['Cut', 'Fold', 'Pack']);
});

test('a time taken of a step alone and a step just added outlast their page, and come but once', async () => {
  await seed('1,-', '2,-');
  const [, second] = await readSteps(1);
  const added = newStep(1, 2, 'Pack');
  const stepAdded = addSteps(1, [added]);
  const time = recordTime({ sessionId: 1, stepId: second?.id ?? 0, cycle: 0, deltaMs: 7 });
  const notes = noted();
  expect(notes).toHaveLength(2);
  await Promise.all([stepAdded, time]);
  expect([noted(), (await stored()).current]).toEqual([[], ['1,-', '2,7', '-,-,-,-,-']]);

  // After a killed browser the key-value store may be as it was a minute before.
  await removeStep(1, added.id);
  leaveNotes(notes.filter((note) => 'run' in note));
  await heldUpLaps.put(added);
  await recoverLaps();
  expect((await stored()).current).toEqual(['1,-', '2,7']);

  // As a page leaves the database that is closed in that moment.
  await Promise.all([db.steps, db.auditLog].map((table) => table.clear()));
  await db.steps.add({ ...(second as Step), nr: 0 });
  leaveNotes(notes.filter((note) => 'run' in note));
  await heldUpLaps.put(added);
  await recoverLaps();
  expect([noted(), (await stored()).current]).toEqual([[], ['2,7', '-,-,-,-,-']]);
});

test('a time that the disk refused is told, and comes before the next one', async () => {
  await seed('-,-');
  const [step] = await readSteps(1);
  const time = (deltaMs: number) => recordTime({ sessionId: 1, stepId: step?.id ?? 0, cycle: 0, deltaMs });
  const full = vi.spyOn(db.steps, 'put').mockRejectedValue(new Error('full'));
  expect(await time(5)).toBe(false);
  full.mockRestore();
  expect(await time(6)).toBe(true);
  expect([noted(), (await stored()).current]).toEqual([[], ['5,6']]);
});

test('a run that is left without a whole cycle tries again to store what the disk refused', async () => {
  await seed('', '');
  const run = go();
  await run.lap(0);
  const full = vi.spyOn(db.steps, 'put').mockRejectedValue(new Error('full'));
  await run.lap();
  full.mockRestore();
  await run.leave();
  expect(run.onLapLost).toHaveBeenCalledTimes(1);
  expect([noted(), (await stored()).current]).toEqual([[], ['1', '']]);
});

test('what another window has noted stays noted while this one stores its own laps', async () => {
  await seed('');
  const theirs = { sessionId: 2, run: '7 theirs', stepId: 9, cycle: 0, deltaMs: 9 };
  localStorage.setItem(`${NOTES} theirs`, JSON.stringify(theirs));
  const run = go();
  await run.begun;
  localStorage.setItem(`${NOTES} theirs`, JSON.stringify(theirs));
  await run.lap(2);
  expect(noted()).toEqual([theirs]);
});

test.each([
  ['another window has begun one', () => go().begun],
  ['a step was timed alone there', async () => setMeasurement((await readSteps(1))[1]?.id ?? 0, 1, measurementOf(9))],
  ['the session was emptied', () => resetMeasurements(1)],
  ['it got other steps', () => replaceSteps(1, [newStep(1, 0, 'from a template')])],
])('a run takes no more laps and says so once when %s', async (_, takeOver) => {
  await seed('', '');
  const run = go();
  await run.lap(3);
  await takeOver();
  const after = await stored();
  await run.lap(2);
  await run.finish();
  expect(run.onOver).toHaveBeenCalledTimes(1);
  expect(run.onLapLost).not.toHaveBeenCalled();
  expect(await stored()).toEqual(after);
});

test('laps that a busy database holds up are put aside, which waits for nobody, until they are stored', async () => {
  await seed('', '');
  const run = go();
  await run.lap();
  let release = () => {};
  const busy = new Promise<void>((resolve) => {
    release = resolve;
  });
  const other = db.transaction('rw', db.steps, () => Dexie.waitFor(busy));
  const laps = run.lap(2);
  const heldUp = async () => (await heldUpLaps.read()).map((lap) => (lap as Lap).deltaMs);
  await vi.waitFor(async () => expect(await heldUp()).toEqual([2, 3]));
  release();
  await Promise.all([other, laps]);
  expect((await stored()).current).toEqual(['1,3', '2']);
  await vi.waitFor(async () => expect(await heldUp()).toEqual([]));
});

test.each([
  ['its last cycle was broken off', [1], ['1', '2', '3']],
  ['a lap was still on its way', [1, 2], ['1,10', '2,20', '3,30']],
  ['it was stopped', undefined, ['1,10', '2,-', '3,-']],
])('a run that an update interrupted is kept as before when %s', async (_, open, archived) => {
  await db.steps.bulkAdd([1, 2, 3].map((id) => ({ id, sessionId: 1, nr: id, name: '', measurements: slots(`${id}`) })));
  for (const id of open ?? [1]) await db.steps.update(id, { measurements: slots(`${id},${id}0`) });
  await db.transaction('rw', db.runs, db.steps, async (tx) => {
    await tx.table('runs').put({ sessionId: 1, key: '7 old', cycles: 1, open });
    await upgradeRuns(tx);
  });
  const onItsWay = { sessionId: 1, run: '7 old', stepId: 3, cycle: 1, deltaMs: 30, endsCycle: true };
  if (open?.length === 2) leaveNotes([onItsWay]);
  await go().begun;
  expect((await stored()).archived).toEqual(archived);
});

test('recordings keep their names, and no new one gets that of a recording that went with its steps', async () => {
  await db.sessions.update(1, { recordingNames: ['Before', 'After'] });
  const names = async () => (await db.sessions.get(1))?.recordingNames;
  await db.steps.add({ sessionId: 1, nr: 0, name: '', measurements: slots('3'), previousRecordings: [slots('1'), slots('2')] });
  await go().begun;
  expect(await names()).toEqual(['Before', 'After']);
  await replaceSteps(1, [newStep(1, 0, 'from a template')]);
  await go().begun;
  expect(await names()).toEqual([]);
});

test('a run that can not be begun leaves the recording before it as it was', async () => {
  await seed('1,2');
  const full = vi.spyOn(db.steps, 'bulkPut').mockRejectedValueOnce(new Error('full'));
  const run = go();
  const lap = run.lap({ stepId: 1 } as never);
  await expect(run.begun).rejects.toThrow('full');
  full.mockRestore();
  await lap.catch(() => {});
  await run.finish();
  expect(await stored()).toEqual({ current: ['1,2'], archived: [''] });
});

test('clearing waits for the laps that are on their way', async () => {
  await seed('', '');
  const run = go();
  await run.lap();
  void run.lap();
  await inOrder(() => resetMeasurements(1));
  expect((await stored()).current).toEqual(['-', '-']);
});
