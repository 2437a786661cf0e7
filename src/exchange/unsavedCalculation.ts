import { db } from '../db/schema';
import type { CalcState } from '../db/types';
import { EMPTY_CALC_STATE, isDemoCalcState, mergeCalcState, readCalcState } from '../figures/calcState';
import { utcDay } from '../lib/dates';

/** Makes a scenario of the calculator's working state where no scenario holds it yet. */
export async function keepUnsavedCalculation(): Promise<void> {
  const state = readCalcState();
  if (!state || isDemoCalcState(state) || isSame(state, EMPTY_CALC_STATE)) return;
  await db.transaction('rw', db.calcSnapshots, async () => {
    const scenarios = await db.calcSnapshots.toArray();
    if (scenarios.some((scenario) => isSame(mergeCalcState(scenario.state, EMPTY_CALC_STATE), state))) return;
    const now = Date.now();
    await db.calcSnapshots.add({ name: `Backup ${utcDay()}`, state, createdAt: now, updatedAt: now });
  });
}

function isSame(a: CalcState, b: CalcState): boolean {
  return JSON.stringify(a) === JSON.stringify(b);
}
