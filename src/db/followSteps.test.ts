/*
 * Checks `followSteps` against the database: first that a write renews the touched steps alone and
 * that writes to another session stay unreported, then that a page that comes back reads what it
 * was never told about. Each test leaves its subscription in `stop`.
 */
import Dexie, { RangeSet } from 'dexie';
import { afterEach, expect, test, vi } from 'vitest';
import { followSteps } from './followSteps';
import { db } from './schema';
import { measurementOf } from './slots';
import { setMeasurement } from './steps';
import type { Step } from './types';

/**
 * Ended after each test, also a failed one, so that its listener doesn't hear the writes of the
 * next.
 */
let stop = () => {};
afterEach(() => stop());

const lap = measurementOf(5);

test('a write is followed without reading or renewing the steps it left alone', async () => {
  // The first two steps belong to session 1, `other` to session 2. Without `allKeys` only the last
  // key would come back.
  const [a = 0, b = 0, other = 0] = await db.steps.bulkAdd(
    [1, 1, 2].map((sessionId, nr) => ({ sessionId, nr, name: `S${nr}`, measurements: [null] })),
    { allKeys: true },
  );
  let steps: Step[] = [];
  const onSteps = vi.fn((now: Step[]) => {
    steps = now;
  });
  stop = followSteps(1, onSteps, () => {});
  await vi.waitFor(() => expect(steps).toHaveLength(2));

  const [first] = steps;
  await Promise.all([setMeasurement(b, 0, lap), setMeasurement(other, 0, lap)]);
  await vi.waitFor(() => expect(steps[1]?.measurements).toEqual([lap]));
  // Compares identity, not content: a step read again would be equal but another object.
  expect(steps[0]).toBe(first);

  // With -1 it sorts before the steps numbered 0 and 1, although it was added last.
  const added = await db.steps.add({ sessionId: 1, nr: -1, name: 'new', measurements: [] });
  await vi.waitFor(() => expect(steps.map(({ id }) => id)).toEqual([added, a, b]));
  await db.steps.where({ sessionId: 1 }).delete();
  await vi.waitFor(() => expect(steps).toEqual([]));

  const calls = onSteps.mock.calls.length;
  // The followed session has the same, now empty, list of ids, so the known list is kept and
  // nothing is handed over.
  await setMeasurement(other, 0, null);
  await db.steps.toArray();
  expect(onSteps).toHaveBeenCalledTimes(calls);
});

test('a page that comes back reads what was written while it stood still', async () => {
  const step = { id: 90, sessionId: 3, nr: 0, name: 'old', measurements: [] };
  await db.steps.add(step);
  let steps: Step[] = [];
  stop = followSteps(
    3,
    (now) => (steps = now),
    () => {},
  );
  await vi.waitFor(() => expect(steps).toEqual([step]));

  // Written past Dexie with plain IndexedDB, so that no `storagemutated` tells of it.
  const unheard = db.backendDB().transaction('steps', 'readwrite');
  unheard.objectStore('steps').put({ ...step, name: 'new' });
  await new Promise((resolve) => unheard.addEventListener('complete', resolve));
  // The range runs from the lowest to beyond any number or text as key, so it covers id 90 and has
  // it read again.
  Dexie.on.storagemutated.fire({ all: new RangeSet(Number.NEGATIVE_INFINITY, [[]]) });
  await vi.waitFor(() => expect(steps).toEqual([{ ...step, name: 'new' }]));
});
