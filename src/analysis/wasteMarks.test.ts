import { beforeEach, expect, test } from 'vitest';
import { db } from '../db/schema';
import { restoreMark, toggleMark, writeMarkNote } from './wasteMarks';

const mark = { sessionId: 1, stepId: 2, type: 'waiting' } as const;

beforeEach(() => db.mudaTags.clear());

const notes = async () => (await db.mudaTags.toArray()).map(({ note }) => note);

test('fast presses end as they were meant: three times is marked once, twice is not', async () => {
  await Promise.all([toggleMark(mark), toggleMark(mark), toggleMark(mark)]);
  expect(await notes()).toEqual(['']);
  await Promise.all([toggleMark(mark), toggleMark(mark), toggleMark(mark)]);
  expect(await notes()).toEqual([]);
});

test('a note typed letter by letter leaves one tag with the whole note', async () => {
  await Promise.all([toggleMark(mark), ...['a', 'ab', 'abc '].map((text) => writeMarkNote(mark, text))]);
  expect(await notes()).toEqual(['abc']);
});

test('a removed mark gives back its note, which can be restored although the mark was set again', async () => {
  await restoreMark(mark, 'dry');
  const gone = (await toggleMark(mark)) ?? '';
  expect(await toggleMark(mark)).toBeUndefined();
  await restoreMark(mark, gone);
  expect(await notes()).toEqual(['dry']);
});

test('other marks of the step stay, and a failed change does not block the next', async () => {
  await restoreMark({ ...mark, type: 'motion' }, 'far');
  const failing = restoreMark(mark, null as never);
  const next = restoreMark(mark, 'late');
  await failing.catch(() => {});
  await next;
  expect((await notes()).sort()).toEqual(['far', 'late']);
});
