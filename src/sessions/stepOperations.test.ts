import { beforeEach, expect, test, vi } from 'vitest';
import { readSteps } from '../db/live';
import { db } from '../db/schema';
import { measurementOf } from '../db/slots';
import { appendStep, dropStep, removeLastStep, removeStep, replaceSteps } from './stepOperations';

const lap = measurementOf(5);
let ids: number[];

/** Steps A, B, C … with these numbers; "timed" ones hold a lap. */
async function seed(numbers: number[], timed = '') {
  ids = [];
  for (const [i, nr] of numbers.entries()) {
    const name = 'ABCDE'[i] ?? '';
    ids.push(await db.steps.add({ sessionId: 1, nr, name, measurements: [timed.includes(name) ? lap : null] }));
  }
}
const list = async () => (await readSteps(1)).map(({ name, nr }) => `${name}${nr}`).join(' ');

beforeEach(async () => {
  vi.restoreAllMocks();
  await Promise.all(db.tables.map((table) => table.clear()));
});

test.each([
  ['from 0', [0, 1, 2], 'A0 B1 C2 new3'],
  ['from 1', [1, 2, 3], 'A1 B2 C3 new3'],
  ['in tens', [10, 20, 30], 'A10 B20 C30 new30'],
])('a new step comes last in a list numbered %s', async (_, numbers, after) => {
  await seed(numbers);
  await appendStep(1, () => 'new');
  expect(await list()).toBe(after);
});

test('steps added at once get a place each', async () => {
  await Promise.all([1, 2, 3].map(() => appendStep(1, (place) => `Step ${place} #`)));
  expect(await list()).toBe('Step 1 #0 Step 2 #1 Step 3 #2');
});

test('deleting closes the gap; the last step stays while it holds laps', async () => {
  await seed([1, 2, 3], 'C');
  await removeStep(1, ids[0] ?? 0);
  expect(await list()).toBe('B0 C1');
  await removeLastStep(1);
  expect(await list()).toBe('B0 C1');
});

test.each([
  ['down behind the target', 0, 2, 'B0 C1 A2 D3'],
  ['up before the target', 3, 1, 'A0 D1 B2 C3'],
])('a dropped step lands %s', async (_, from, to, after) => {
  await seed([0, 1, 2, 3]);
  await dropStep(1, ids[from] ?? 0, ids[to] ?? 0);
  expect(await list()).toBe(after);
});

test('steps with laps neither move nor give way, and neither do vanished ones', async () => {
  await seed([0, 1, 2], 'B');
  await dropStep(1, ids[1] ?? 0, ids[0] ?? 0);
  await dropStep(1, ids[0] ?? 0, ids[1] ?? 0);
  await dropStep(1, 999, ids[0] ?? 0);
  expect(await list()).toBe('A0 B1 C2');
});

test('a template replaces all steps or none', async () => {
  await seed([0, 1], 'A');
  vi.spyOn(db.steps, 'add').mockRejectedValueOnce(new Error('full'));
  await expect(replaceSteps(1, ['X', 'Y', 'Z'])).rejects.toThrow('full');
  expect(await list()).toBe('A0 B1');
  await replaceSteps(1, ['X', 'Y', 'Z']);
  expect(await list()).toBe('X0 Y1 Z2');
});
