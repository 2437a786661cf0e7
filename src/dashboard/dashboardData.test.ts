/*
 * Checks which scenario and which coaching the dashboard picks from the stored records. The first
 * test writes to the database and reads back through readHomeRecords; the second hands plain
 * records to dashboardData.
 */
import { expect, test } from 'vitest';
import { db } from '../db/schema';
import type { CalcState, Reflection } from '../db/types';
import { EMPTY_CALC_STATE, withFigure } from '../figures/calcState';
import { session } from '../figures/testSteps';
import { dashboardData, readHomeRecords } from './dashboardData';

const stamps = { createdAt: 1, updatedAt: 1 };

test('the newest scenario is shown, and speaks for the newest recording unless it is linked to another one', async () => {
  const [other, newest] = [await db.sessions.add(session(1)), await db.sessions.add(session(2, { createdAt: 2 }))];
  let createdAt = 0;
  // Saves one more scenario, later than those before it, and returns the demand of the newest one
  // beside that of the newest one about the newest recording. Scenarios pile up from call to call,
  // so the order of the expectations matters.
  const demandsAfter = async (demand: number, linkedSessionId?: number) => {
    const state: CalcState = {
      ...EMPTY_CALC_STATE,
      ist: withFigure(EMPTY_CALC_STATE.ist, 'bedarfProTag', demand),
      linkedSessionId,
    };
    await db.calcSnapshots.add({ ...stamps, name: '', state, createdAt: ++createdAt });
    const { calcState, ownCalcState } = await readHomeRecords();
    return [calcState?.ist.bedarfProTag, ownCalcState?.ist.bedarfProTag];
  };
  expect(await demandsAfter(7, other)).toEqual([7, undefined]);
  expect(await demandsAfter(8)).toEqual([8, 8]);
  // Scenario 9 belongs to the other recording, so the unlinked 8 saved before it still speaks for
  // the newest.
  expect(await demandsAfter(9, other)).toEqual([9, 8]);
  expect(await demandsAfter(10, newest)).toEqual([10, 10]);
});

test('a coaching is that of today on its own day alone', () => {
  const reflections = [{ id: 1, date: '2026-02-18' } as Reflection];
  const records = { sessions: [], steps: [], reflections, calcState: undefined, ownCalcState: undefined };
  const days = ['2026-02-17', '2026-02-18', '2026-02-19'];
  expect(days.map((today) => dashboardData(records, today).todaysReflection?.id)).toEqual([undefined, 1, undefined]);
});
