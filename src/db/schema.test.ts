/*
 * Checks that writing transactions don't interleave, even on separate tables.
 */
import { expect, test } from 'vitest';
import { db } from './schema';

test('one transaction writes at a time, also where they write to different tables', async () => {
  const turns: string[] = [];
  const write = (name: string) =>
    db.transaction('rw', name, async () => {
      for (let i = 0; i < 3; i++) {
        await db.table(name).count();
        turns.push(name);
      }
    });
  await Promise.all(['sessionNotes', 'stepTemplates'].map(write));
  // Interleaved turns would be out of alphabetical order; three of each name in a row are not.
  expect(turns).toEqual(turns.toSorted());
});
