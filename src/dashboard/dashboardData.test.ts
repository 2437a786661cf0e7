import { expect, test } from 'vitest';
import { db } from '../db/schema';
import type { CalcState } from '../db/types';
import { EMPTY_CALC_STATE, withFigure } from '../figures/calcState';
import { session } from '../figures/testSteps';
import { readHomeRecords } from './dashboardData';

const stamps = { createdAt: 1, updatedAt: 1 };

test('the newest scenario speaks for the newest recording, unless it is linked to another one', async () => {
  const [other, newest] = [await db.sessions.add(session(1)), await db.sessions.add(session(2, { createdAt: 2 }))];
  let createdAt = 0;
  const demandAfter = async (demand: number, linkedSessionId?: number) => {
    const state: CalcState = {
      ...EMPTY_CALC_STATE,
      ist: withFigure(EMPTY_CALC_STATE.ist, 'bedarfProTag', demand),
      linkedSessionId,
    };
    await db.calcSnapshots.add({ ...stamps, name: '', state, createdAt: ++createdAt });
    return (await readHomeRecords()).calcState?.ist.bedarfProTag;
  };
  expect([await demandAfter(7, other), await demandAfter(8), await demandAfter(9, other)]).toEqual([undefined, 8, 8]);
  expect(await demandAfter(10, newest)).toBe(10);
});
