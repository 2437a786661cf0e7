import { beforeEach, expect, test, vi } from 'vitest';
import { EMPTY_ANSWERS } from '../coaching/reflection';
import { db } from '../db/schema';
import { createSession, updateSession } from '../db/sessions';
import { autosaveManager } from '../exchange/autosaveManager';
import { registerAutosaveHooks } from './autosaveHooks';

const scheduled = vi.spyOn(autosaveManager, 'scheduleAutosave').mockImplementation(() => {});
const ids = () => scheduled.mock.calls.map(([id]) => id);

beforeEach(() => scheduled.mockClear());

test('every write to a session’s records schedules it once, and the records stay as they were written', async () => {
  registerAutosaveHooks();
  registerAutosaveHooks();

  const id = await createSession({ prozess: 'A', aufnahmedatum: '2026-01-01', mitarbeiter: '', coach: '' });
  expect(ids()).toEqual([]);
  await updateSession(id, { coach: 'B' });
  expect(ids()).toEqual([id]);

  const step = await db.steps.add({ sessionId: 7, nr: 1, name: 'x', measurements: [] });
  await db.steps.update(step, { sessionId: 8 });
  await db.steps.delete(step);
  expect(ids()).toEqual([id, 7, 7, 8]);

  const note = await db.sessionNotes.add({ sessionId: 5, page: '', text: '', createdAt: 1 });
  await db.sessionNotes.delete(note);
  const reflection = await db.reflections.add({ ...EMPTY_ANSWERS, date: '2026-01-01', createdAt: 1, updatedAt: 1 });
  expect(ids()).toEqual([id, 7, 7, 8, 5]);
  expect(await db.reflections.get(reflection)).toMatchObject({ id: reflection, date: '2026-01-01' });
});
