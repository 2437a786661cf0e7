import { beforeEach, expect, test } from 'vitest';
import { readSteps } from '../db/live';
import { db } from '../db/schema';
import { archiveRecording } from '../db/sessions';
import { measurementOf } from '../db/slots';
import { setMeasurement, updateStep } from '../db/steps';
import { appendStep, removeStep, replaceSteps, type TakenSteps } from './stepOperations';
import { putBack } from './takenSteps';

/** Steps A, B, C with a lap each and one archived recording. */
beforeEach(async () => {
  await Promise.all(db.tables.map((table) => table.clear()));
  await db.sessions.add({ id: 1, prozess: 'Press' } as never);
  await db.steps.bulkAdd(
    ['A', 'B', 'C'].map((name, i) => ({
      id: i + 1,
      sessionId: 1,
      nr: i,
      name,
      measurements: [measurementOf(i + 1)],
      previousRecordings: [[measurementOf(9)]],
    })),
  );
});

const list = async () => (await readSteps(1)).map(({ name }) => name).join('');
const laps = async () =>
  (await readSteps(1)).map(({ measurements, previousRecordings = [] }) =>
    [...previousRecordings, measurements].map((slots) => slots.map((slot) => slot?.deltaMs ?? '-').join()).join('|'),
  );

test('a deleted step comes back with its recordings and waste tags, and the trail tells both', async () => {
  await db.mudaTags.add({ sessionId: 1, stepId: 2, type: 'waiting', note: 'crane' });
  const before = await db.steps.get(2);
  await putBack(1, await removeStep(1, 2));
  expect(await db.steps.get(2)).toEqual(before);
  expect(await db.mudaTags.where({ stepId: 2 }).count()).toBe(1);
  const trail = await db.auditLog.where({ entityType: 'step', entityId: 2 }).toArray();
  expect(trail.map(({ action }) => action)).toEqual(['delete', 'create']);
});

test('steps come back where they stood, in whichever order and whatever has been added', async () => {
  // The second one has moved up under the thumb that took the first.
  for (const order of [
    [0, 1],
    [1, 0],
  ]) {
    const taken = [await removeStep(1, 1), await removeStep(1, 2)];
    for (const index of order) await putBack(1, taken[index] as TakenSteps);
    expect(await list()).toBe('ABC');
  }
  const last = await removeStep(1, 3);
  await appendStep(1, () => 'D');
  await putBack(1, last);
  expect(await list()).toBe('ABCD');
});

test('what a template replaced comes back whole; of the new steps stay those that were used', async () => {
  const before = await readSteps(1);
  const taken = await replaceSteps(1, ['X', 'Y', 'Z']);
  await putBack(1, taken);
  expect(await readSteps(1)).toEqual(before);

  const again = await replaceSteps(1, ['X', 'Y', 'Z']);
  const [x, y] = again.replacements;
  await setMeasurement(x?.id ?? 0, 0, measurementOf(7));
  await updateStep(y?.id ?? 0, { name: 'Yes' });
  await putBack(1, again);
  expect(await list()).toBe('ABCXYes');
  expect(await laps()).toEqual(['9|1', '9|2', '9|3', '7,-,-,-,-', '-,-,-,-,-']);
});

test('laps of a step that was deleted before the next run stay with their own recording', async () => {
  const taken = await removeStep(1, 2);
  await archiveRecording(1, 'next run');
  await setMeasurement(1, 0, measurementOf(7));
  await putBack(1, taken);
  expect(await list()).toBe('ABC');
  expect(await laps()).toEqual(['9|1|7', '9|2|-', '9|3|-']);
});

test('nothing comes back into a session that was deleted, nor twice', async () => {
  const taken = await removeStep(1, 2);
  await putBack(1, taken);
  await expect(putBack(1, taken)).rejects.toThrow();
  expect(await list()).toBe('ABC');
  await db.sessions.clear();
  await expect(putBack(1, taken)).rejects.toThrow();
});
