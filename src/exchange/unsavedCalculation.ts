import { db } from '../db/schema';
import type { CalcState } from '../db/types';
import { EMPTY_CALC_STATE, isDemoCalcState, mergeCalcState, readCalcState } from '../figures/calcState';
import { utcDay } from '../lib/dates';

/** Whether something is entered that no scenario holds yet. */
export async function isUnsaved(state: CalcState): Promise<boolean> {
  if (isDemoCalcState(state)) return false;
  const scenarios = await db.calcSnapshots.toArray();
  const text = textOf(state);
  return [EMPTY_CALC_STATE, ...scenarios.map((scenario) => scenario.state)].every((kept) => textOf(kept) !== text);
}

const textOf = (state: CalcState) => JSON.stringify(mergeCalcState(state, EMPTY_CALC_STATE));

/** Makes a scenario of the calculator's working state where no scenario holds it yet. */
export async function keepUnsavedCalculation(): Promise<void> {
  const state = readCalcState();
  if (!state) return;
  await db.transaction('rw', db.calcSnapshots, async () => {
    if (!(await isUnsaved(state))) return;
    const now = Date.now();
    await db.calcSnapshots.add({ name: `Backup ${utcDay()}`, state, createdAt: now, updatedAt: now });
  });
}
