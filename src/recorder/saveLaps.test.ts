import { beforeEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { lapsPerStep, saveRecorderAsSession } from './saveLaps';

const cycles = [
  [300, 250],
  [200, 350],
  [400, 300],
].map((laps) => ({ steps: laps.map((deltaMs) => ({ deltaMs })), totalMs: 0 }));

beforeEach(async () => {
  vi.restoreAllMocks();
  await Promise.all(db.tables.map((table) => table.clear()));
});

test('each step gets its own times one after the other, and 0 where a cycle lacks it', () => {
  const times = lapsPerStep(cycles, 3).map((laps) => laps.map(({ startMs, endMs, deltaMs }) => [startMs, endMs, deltaMs]));
  expect(times[0]).toEqual([
    [0, 300, 300],
    [300, 500, 200],
    [500, 900, 400],
  ]);
  expect(times[1]?.[2]).toEqual([600, 900, 300]);
  expect(times[2]?.map(([, , deltaMs]) => deltaMs)).toEqual([0, 0, 0]);
});

test('the session and its steps are stored together, or nothing is', async () => {
  const steps = lapsPerStep(cycles, 2).map((measurements, i) => ({ name: `<b>S${i}</b> `, measurements }));
  const id = await saveRecorderAsSession('Press', steps);
  expect(await db.sessions.get(id)).toMatchObject({ prozess: 'Press', mitarbeiter: '', coach: '' });
  expect(await db.steps.where({ sessionId: id }).sortBy('nr')).toMatchObject([
    { nr: 1, name: 'S0', measurements: { length: 3 } },
    { nr: 2, name: 'S1' },
  ]);
  expect(await db.auditLog.count()).toBe(3);

  const add = db.steps.add.bind(db.steps);
  vi.spyOn(db.steps, 'add').mockImplementationOnce(add).mockRejectedValueOnce(new Error('full'));
  await expect(saveRecorderAsSession('Press', steps)).rejects.toThrow('full');
  expect([await db.sessions.count(), await db.steps.count()]).toEqual([1, 2]);
});
