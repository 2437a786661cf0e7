/*
 * Runs the step list operations against the database and compares the list that is read back
 * afterwards. Most tests seed steps A, B, C with chosen numbers, change them and read names and
 * numbers as one string such as "A0 B1". The later part takes steps out and puts them back, or
 * expects a refusal that leaves the list alone. Tables are emptied before each test, and ids
 * always belongs to the latest seed.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { readSteps } from '../db/live';
import { archiveRecording, resetMeasurements } from '../db/runs';
import { db } from '../db/schema';
import { measurementOf } from '../db/slots';
import { newStep, setMeasurement } from '../db/steps';
import { session } from '../figures/testSteps';
import {
  addSteps,
  dropStep,
  nudgeStep,
  putBack,
  removeLastStep,
  removeStep,
  replaceSteps,
  type TakenSteps,
} from './stepOperations';

const lap = measurementOf(5);
let ids: number[];

/** Steps A, B, C … with these numbers; "timed" ones hold a lap. */
async function seed(numbers: number[], timed = '') {
  ids = [];
  for (const [i, nr] of numbers.entries()) {
    const name = 'ABCDE'[i] ?? '';
    // Stored directly and not through addSteps, so that a list can also start at 1 or have gaps.
    ids.push(await db.steps.add({ sessionId: 1, nr, name, measurements: [timed.includes(name) ? lap : null] }));
  }
}
const added = (...names: string[]) => names.map((name, nr) => newStep(1, nr, name));
const list = async () => (await readSteps(1)).map(({ name, nr }) => `${name}${nr}`).join(' ');

beforeEach(async () => {
  vi.restoreAllMocks();
  await Promise.all(db.tables.map((table) => table.clear()));
  await db.sessions.add(session(1));
});

// The stored steps keep their numbers. The new one may share the last number, as in C3 new3, and
// still comes behind.
test.each([
  ['from 0', [0, 1, 2], 'A0 B1 C2 new3'],
  ['from 1', [1, 2, 3], 'A1 B2 C3 new3'],
  ['in tens', [10, 20, 30], 'A10 B20 C30 new30'],
])('a new step comes last in a list numbered %s', async (_, numbers, after) => {
  await seed(numbers);
  await addSteps(1, added('new'));
  expect(await list()).toBe(after);
});

test('steps added at once get a place each', async () => {
  // Each call reads the list when its turn comes, and so finds what the one before has added.
  await Promise.all(['X', 'Y', 'Z'].map((name) => addSteps(1, added(name))));
  expect(await list()).toBe('X0 Y1 Z2');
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

test('one place up or down is the next one whose step gives way, for each press', async () => {
  await seed([0, 1, 2, 3], 'B');
  const [a = 0, b = 0] = ids;
  // B holds a lap, so A first goes to the place of C and then to that of D. The third press finds
  // no place further down, and B itself may not move.
  await Promise.all([nudgeStep(1, a, 1), nudgeStep(1, a, 1), nudgeStep(1, a, 1), nudgeStep(1, b, 1)]);
  expect(await list()).toBe('B0 C1 D2 A3');
  expect((await nudgeStep(1, a, -1))?.map(({ name }) => name)).toEqual(['B', 'C', 'A', 'D']);
});

test('steps with laps neither move nor give way, and neither do vanished ones', async () => {
  await seed([0, 1, 2], 'B');
  await dropStep(1, ids[1] ?? 0, ids[0] ?? 0);
  await dropStep(1, ids[0] ?? 0, ids[1] ?? 0);
  // An unknown id is found at -1, where there is no step to move.
  await dropStep(1, 999, ids[0] ?? 0);
  expect(await list()).toBe('A0 B1 C2');
});

test('a template replaces all steps or none', async () => {
  await seed([0, 1], 'A');
  // By then the old steps are deleted within the transaction, which has to bring them back.
  vi.spyOn(db.steps, 'add').mockRejectedValueOnce(new Error('full'));
  await expect(replaceSteps(1, added('X', 'Y', 'Z'))).rejects.toThrow('full');
  expect(await list()).toBe('A0 B1');
  await replaceSteps(1, added('X', 'Y', 'Z'));
  expect(await list()).toBe('X0 Y1 Z2');
});

describe('what was taken out comes back', () => {
  const shown = async () => (await readSteps(1)).map(({ name }) => name).join('');

  test('as it was, and where it stood, in whichever order and whatever was added', async () => {
    await seed([0, 1, 2], 'AC');
    const before = await readSteps(1);
    // The second one has moved up under the thumb that took the first.
    for (const order of [
      [0, 1],
      [1, 0],
    ]) {
      // The second result knows a list without A, so B must find its place whether or not A is
      // back.
      const taken = [await removeStep(1, ids[0] ?? 0), await removeStep(1, ids[1] ?? 0)];
      for (const index of order) await putBack(1, taken[index] as TakenSteps);
      expect(await readSteps(1)).toEqual(before);
    }
    // Also all of them, one after the other: their recording is still the same one.
    const all: TakenSteps[] = [];
    // No run is stored here: the key is undefined at taking and at putting back, and these count
    // as equal.
    for (const id of ids) all.push(await removeStep(1, id));
    for (const taken of all) await putBack(1, taken);
    expect(await readSteps(1)).toEqual(before);

    const last = await removeStep(1, ids[2] ?? 0);
    await addSteps(1, added('D'));
    await putBack(1, last);
    expect(await shown()).toBe('ABCD');
  });

  test('in place of the template that replaced it', async () => {
    await seed([0, 1], 'A');
    const before = await readSteps(1);
    // The result carries the key that the replacement stored, so it can be undone although the key
    // has changed.
    await putBack(1, await replaceSteps(1, added('X', 'Y', 'Z')));
    expect(await readSteps(1)).toEqual(before);
  });

  test.each([
    ['a run has begun', () => archiveRecording(1, 'next')],
    ['the recording was emptied', () => resetMeasurements(1)],
    ['there are other steps', () => replaceSteps(1, added('X'))],
    ['it was brought back already', (taken: TakenSteps) => putBack(1, taken)],
    ['the session was deleted', () => db.sessions.clear()],
  ])('but not once %s', async (_, then) => {
    await seed([0, 1], 'AB');
    const taken = await removeStep(1, ids[0] ?? 0);
    await then(taken);
    // Read after the event, to show that the refused attempt itself changes nothing.
    const after = await readSteps(1);
    await expect(putBack(1, taken)).rejects.toThrow();
    expect(await readSteps(1)).toEqual(after);
  });

  test('nor from before a template once its steps were timed', async () => {
    await seed([0, 1], 'AB');
    const replacements = added('X', 'Y');
    const taken = await replaceSteps(1, replacements);
    await setMeasurement(replacements[0]?.id ?? 0, 0, lap);
    // Bringing A and B back would delete X together with its new lap.
    await expect(putBack(1, taken)).rejects.toThrow();
    expect(await shown()).toBe('XY');
  });
});
