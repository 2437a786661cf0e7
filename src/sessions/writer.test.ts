// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest';
import { readSteps } from '../db/live';
import { db } from '../db/schema';
import { setMeasurement } from '../db/steps';
import type { MeasurementSlots } from '../db/types';
import { replaceSteps } from './stepOperations';
import { clearRecording, createRunWriter, prepareRun, recoverLaps } from './writer';

const nameAt = (place: number) => `Step ${place}`;

/** "1,2,-" stands for two laps of 1 and 2 ms and an empty slot. */
const slots = (text: string): MeasurementSlots =>
  text === ''
    ? []
    : text.split(',').map((lap) => (lap === '-' ? null : { startMs: 0, endMs: Number(lap), deltaMs: Number(lap) }));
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

beforeEach(() => Promise.all(db.tables.map((table) => table.clear())));

test('a session without steps gets five before its run', async () => {
  const ids = await prepareRun(1, 5, nameAt);
  const steps = await readSteps(1);
  expect(steps.map(({ nr, name }) => `${nr} ${name}`)).toEqual(['0 Step 1', '1 Step 2', '2 Step 3', '3 Step 4', '4 Step 5']);
  expect(ids).toEqual(steps.map((step) => step.id));
});

test.each([
  ['three cycles and a lap of the fourth', ['1,2,3,4,-', '5,6,7,-,-'], ['1,2,3', '5,6,7']],
  ['a finished recording, and a step added since', ['1,2', '3,4', '-,-,-,-,-'], ['1,2', '3,4', '']],
  ['single laps that form no cycle', ['1,-,-', '-,-,-'], ['', '']],
])('a run begins over %s', async (_, before, archived) => {
  await seed(...before);
  await prepareRun(1, before.length, nameAt);
  expect((await stored()).archived).toEqual(archived);
  expect((await stored()).current.join()).not.toMatch(/\d/);
});

test('laps that form no cycle leave no recording, also behind one of a single cycle', async () => {
  await seed('', '');
  const run = async (...laps: [step: number, cycle: number][]) => {
    const ids = await prepareRun(1, 2, nameAt);
    const writer = createRunWriter(1, () => {});
    for (const [step, cycle] of laps) await writer.lap({ stepId: ids[step] ?? 0, cycle, deltaMs: 1 });
    return writer;
  };
  await (await run([0, 0], [1, 0])).finish(1);
  await run([0, 0]);
  const timeAloneAfter = async (clear?: () => Promise<void>) => {
    await (await run([0, 0], [1, 0])).finish(1);
    await clearRecording(1, clear);
    const [step] = await readSteps(1);
    await setMeasurement(step?.id ?? 0, 0, { startMs: 0, endMs: 1, deltaMs: 1 });
    await run();
  };
  await timeAloneAfter();
  expect((await stored()).archived).toEqual(['1', '1']);
  await timeAloneAfter(async () => void (await replaceSteps(1, ['from', 'a template'])));
  expect((await stored()).archived).toEqual(['', '']);
});

test.each([
  ['broken off behind one cycle', ['-,-', '-,-'], 1, false, '', ['1', '1', '']],
  ['stopped, and that step timed once', ['-', '-'], 2, true, '1', ['1,1', '1,1', '1,-']],
  ['broken off in the first cycle', ['-', '-,-'], 0, false, '', ['', '', '']],
])(
  'exactly the complete cycles of a run to which a step was added are kept: %s',
  async (_, before, cycles, stopped, timed, archived) => {
    await seed(...before);
    const ids = await prepareRun(1, 2, nameAt);
    const writer = createRunWriter(1, () => {});
    for (let cycle = 0; cycle < cycles; cycle++) {
      for (const stepId of ids) await writer.lap({ stepId, cycle, deltaMs: 1 });
      writer.completed(cycle + 1);
    }
    if (cycles === 0) await writer.lap({ stepId: ids[0] ?? 0, cycle: 0, deltaMs: 1 });
    const added = await db.steps.add({ sessionId: 1, nr: 2, name: 'late', measurements: slots('-,-,-,-,-') });
    if (stopped) await writer.finish(cycles);
    if (timed) await setMeasurement(added, 0, { startMs: 0, endMs: 1, deltaMs: 1 });
    await prepareRun(1, 3, nameAt);
    expect((await stored()).archived).toEqual(archived);
  },
);

test('no lap is lost while every write is slow, and each has its entry in the audit trail', async () => {
  await seed('');
  const [stepId = 0] = await prepareRun(1, 1, nameAt);
  const slow: typeof setMeasurement = async (...lap) => {
    await new Promise((resolve) => setTimeout(resolve, 10));
    return setMeasurement(...lap);
  };
  const writer = createRunWriter(1, () => {}, slow);
  for (let cycle = 0; cycle < 20; cycle++) writer.lap({ stepId, cycle, deltaMs: cycle + 1 });
  await writer.finish(20);
  expect((await stored()).current).toEqual([Array.from({ length: 20 }, (_, i) => i + 1).join()]);
  expect(await db.auditLog.where({ action: 'update', entityType: 'step' }).count()).toBe(20);
});

test('the end of a run cuts the unfinished cycle and keeps the reported ones, although a step came later', async () => {
  await seed('', '');
  const [first = 0, second = 0] = await prepareRun(1, 2, nameAt);
  const writer = createRunWriter(1, () => {});
  writer.lap({ stepId: first, cycle: 0, deltaMs: 1 });
  writer.lap({ stepId: second, cycle: 0, deltaMs: 2 });
  writer.lap({ stepId: first, cycle: 1, deltaMs: 3 });
  await db.steps.add({ sessionId: 1, nr: 2, name: 'late', measurements: slots('-,-') });
  await writer.finish(1);
  expect((await stored()).current).toEqual(['1', '2', '-']);
});

test('laps that can not be stored are reported once and tried again at the end', async () => {
  await seed('');
  const [stepId = 0] = await prepareRun(1, 1, nameAt);
  const store = vi.fn(setMeasurement).mockResolvedValueOnce(false).mockResolvedValueOnce(false);
  const onLapLost = vi.fn();
  const writer = createRunWriter(1, onLapLost, store);
  for (const cycle of [0, 1, 2]) writer.lap({ stepId, cycle, deltaMs: cycle + 1 });
  await writer.finish(3);
  expect(onLapLost).toHaveBeenCalledTimes(1);
  expect((await stored()).current).toEqual(['1,2,3']);
});

test('a lap that can not be stored until the end is there once the next run begins', async () => {
  await seed('');
  const [stepId = 0] = await prepareRun(1, 1, nameAt);
  const onLapLost = vi.fn();
  const writer = createRunWriter(1, onLapLost, async (...lap) => lap[1] !== 1 && setMeasurement(...lap));
  for (const cycle of [0, 1]) writer.lap({ stepId, cycle, deltaMs: cycle + 1 });
  await writer.finish(2);
  expect(onLapLost).toHaveBeenCalledTimes(2);
  await prepareRun(1, 1, nameAt);
  expect((await stored()).archived).toEqual(['1,2']);
});

test('clearing waits for the laps that are on their way', async () => {
  await seed('', '');
  const [stepId = 0] = await prepareRun(1, 2, nameAt);
  createRunWriter(1, () => {}).lap({ stepId, cycle: 0, deltaMs: 7 });
  await clearRecording(1);
  expect((await stored()).current).toEqual(['-', '']);
});

test('laps that a closed page could not store are there when a session is opened again', async () => {
  await seed('1,-');
  const [step] = await readSteps(1);
  const noted = [0, 1, 2].map((cycle) => ({ stepId: step?.id, cycle, deltaMs: 9 }));
  localStorage.setItem('quorvanta-unstored-laps', JSON.stringify([null, ...noted, { stepId: 99, cycle: 0, deltaMs: 9 }]));
  const write = vi.spyOn(db.steps, 'put').mockRejectedValue(new Error('full'));
  await recoverLaps();
  write.mockRestore();
  await recoverLaps();
  expect((await stored()).current).toEqual(['1,9,9']);
  expect(localStorage.getItem('quorvanta-unstored-laps')).toBeNull();
});

test('a lap is noted until it is stored', async () => {
  await seed('');
  const [stepId = 0] = await prepareRun(1, 1, nameAt);
  const lap = createRunWriter(1, () => {}).lap({ stepId, cycle: 0, deltaMs: 7 });
  expect(localStorage.getItem('quorvanta-unstored-laps')).toContain('"deltaMs":7');
  await lap;
  expect(localStorage.getItem('quorvanta-unstored-laps')).toBeNull();
});

test('a run that another one took the session from stores nothing more, and says so', async () => {
  await seed('');
  const [stepId = 0] = await prepareRun(1, 1, nameAt);
  const onLapLost = vi.fn();
  const first = createRunWriter(1, onLapLost);
  await first.lap({ stepId, cycle: 0, deltaMs: 1 });
  await prepareRun(1, 1, nameAt);
  const second = createRunWriter(1, () => {});
  await first.lap({ stepId, cycle: 1, deltaMs: 2 });
  expect(onLapLost).toHaveBeenCalledTimes(1);
  for (const cycle of [0, 1]) await second.lap({ stepId, cycle, deltaMs: 3 + cycle });
  await first.finish(1);
  await recoverLaps();
  expect(await stored()).toMatchObject({ archived: ['1'], current: ['3,4'] });
});

test('a page opened beside a run brings back no lap that the end of the run has dropped', async () => {
  await seed('1');
  const [step] = await readSteps(1);
  localStorage.setItem('quorvanta-unstored-laps', JSON.stringify([{ stepId: step?.id, cycle: 1, deltaMs: 9 }]));
  const recovered = recoverLaps();
  await db.steps.get(0);
  localStorage.removeItem('quorvanta-unstored-laps');
  await recovered;
  expect((await stored()).current).toEqual(['1']);
});
