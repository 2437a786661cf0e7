import Dexie from 'dexie';
import { soundRecord } from './recordShape';
import { db } from './schema';
import type { Step } from './types';

/**
 * Steps that the running transaction reads to write them anew. They stay at hand for the hooks, which ask for what a write
 * replaces: long recordings are read once, and a lap is stored sooner.
 */
export async function stepsToWrite(keys: readonly number[]): Promise<Step[]> {
  const trans = Dexie.currentTransaction.idbtrans;
  const steps: (Step | undefined)[] = await db.steps.core.getMany({ trans, keys: [...keys], cache: 'immutable' });
  return steps.filter((step) => step !== undefined).map((step) => soundRecord('steps', step));
}
