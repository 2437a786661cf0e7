import { expect, test } from 'vitest';
import { db } from '../db/schema';
import type { Session } from '../db/types';
import { renameRecording } from './renameRecording';

test('two recordings named in two windows at once keep both names', async () => {
  const id = await db.sessions.add({ prozess: 'Press', createdAt: 1 } as Session);
  await Promise.all([renameRecording(id, 0, 'Early shift'), renameRecording(id, 1, 'Late shift')]);
  expect((await db.sessions.get(id))?.recordingNames).toEqual(['Early shift', 'Late shift']);
});
