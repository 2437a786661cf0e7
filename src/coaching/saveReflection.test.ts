/*
 * Saves reflections through the real functions, then reads the tables back to see what was added,
 * replaced or logged. Both tables are emptied before each test, because a coaching left over from
 * the same day would be replaced instead of a new one being added.
 */
import { beforeEach, expect, test } from 'vitest';
import { db } from '../db/schema';
import { EMPTY_ANSWERS, EMPTY_MEASURABILITY } from './reflection';
import { saveReflection, updateReflectionField } from './saveReflection';

const coaching = { ...EMPTY_ANSWERS, date: '2026-03-04', targetState: 'Takt 60 s' };
const measurability = { ...EMPTY_MEASURABILITY, isNumerical: 'yes' as const };

beforeEach(() => Promise.all([db.reflections.clear(), db.auditLog.clear()]));

test('answers and custom key figures are stored clean and within their lengths', async () => {
  const id = await saveReflection({
    ...coaching,
    targetState: '  Takt <b>60</b> s ',
    obstacles: 'x'.repeat(2500),
    customKpis: [{ name: 'n'.repeat(150), value: 0, unit: 'u'.repeat(30) }],
  });
  // Tags and outer blanks are gone, and each text is cut to its own limit: 2000 for an answer, 100
  // for a name, 20 for a unit. The value 0 survives.
  expect(await db.reflections.get(id)).toMatchObject({
    targetState: 'Takt 60 s',
    obstacles: 'x'.repeat(2000),
    customKpis: [{ name: 'n'.repeat(100), value: 0, unit: 'u'.repeat(20) }],
  });
});

test('the later coaching of a day replaces the earlier and takes away what it lacks', async () => {
  const id = await saveReflection({ ...coaching, measurability });
  const first = await db.reflections.get(id);
  // Another day in between shows that the date decides what is replaced, not which coaching was
  // saved last.
  await saveReflection({ ...coaching, date: '2026-03-05' });
  expect(await saveReflection({ ...coaching, targetState: 'Takt 50 s' })).toBe(id);

  const second = await db.reflections.get(id);
  expect(second).toMatchObject({ targetState: 'Takt 50 s', createdAt: first?.createdAt });
  // The second save gives no measurability; it reaches the update as undefined, which removes the
  // property from the record.
  expect(second).not.toHaveProperty('measurability');
  expect(await db.reflections.count()).toBe(2);
  const audit = await db.auditLog.toArray();
  expect(audit.map(({ action }) => action)).toEqual(['create', 'create', 'update']);
  expect(audit.at(-1)).toMatchObject({ entityId: id, before: first });
  expect(audit.at(-1)?.after).not.toHaveProperty('updatedAt');
});

test("a coaching without a session leaves the sessions' coachings of that day alone", async () => {
  // With a session id no earlier coaching is looked up, so two on one day get two ids.
  const ofSession = [await saveReflection({ ...coaching, sessionId: 7 }), await saveReflection({ ...coaching, sessionId: 7 })];
  const own = await saveReflection({ ...coaching, targetState: 'Takt 50 s' });
  expect(new Set([...ofSession, own]).size).toBe(3);
  expect(await db.reflections.where('sessionId').equals(7).count()).toBe(2);
  expect(await db.reflections.get(own)).not.toHaveProperty('sessionId');
});

test('an edited reflection keeps its day and session', async () => {
  const id = await saveReflection({ ...coaching, sessionId: 7 });
  // An update by id writes neither date nor session, so the later day given here has no effect.
  expect(await saveReflection({ ...coaching, id, date: '2026-03-09', learnings: 'Früher melden' })).toBe(id);
  expect(await db.reflections.toArray()).toMatchObject([{ id, date: coaching.date, sessionId: 7, learnings: 'Früher melden' }]);
});

test('an edited reflection that was deleted meanwhile is added again and replaces no other', async () => {
  const other = await saveReflection(coaching);
  // No record has this id. The day is not searched when an id is given, so the coaching is added
  // although `other` shares its date.
  const id = await saveReflection({ ...coaching, id: other + 1000, targetState: 'Takt 50 s' });
  expect(id).not.toBe(other);
  expect(await db.reflections.get(other)).toMatchObject({ targetState: 'Takt 60 s' });
});

test('a changed answer tells whether it was stored', async () => {
  const id = await saveReflection(coaching);
  expect(await updateReflectionField(id, 'obstacles', ' Staub ')).toBe(true);
  expect((await db.reflections.get(id))?.obstacles).toBe('Staub');
  // An unknown id is reported as false instead of creating a record.
  expect(await updateReflectionField(id + 1, 'obstacles', 'Staub')).toBe(false);
});
