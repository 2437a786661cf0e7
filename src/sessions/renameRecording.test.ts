/*
 * Checks that simultaneous renames do not overwrite each other.
 */
import { expect, test } from 'vitest';
import { db } from '../db/schema';
import { session } from '../figures/testSteps';
import { renameRecording } from './renameRecording';

test('two recordings named in two windows at once keep both names', async () => {
  const id = await db.sessions.add(session(1));
  // Holds because each call reads the names inside the transaction that writes them; earlier reads
  // could both find none.
  await Promise.all([renameRecording(id, 0, 'Early shift'), renameRecording(id, 1, 'Late shift')]);
  expect((await db.sessions.get(id))?.recordingNames).toEqual(['Early shift', 'Late shift']);
});
