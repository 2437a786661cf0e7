import { expect, test } from 'vitest';
import { db } from '../db/schema';
import { DEMO_CALC_STATE } from '../figures/calcState';
import { linkSession } from './edits';
import { deleteSnapshot, listSnapshots, loadSnapshot, saveSnapshot } from './scenarios';

test('scenarios are kept newest first, read whole and deleted, and the audit trail knows', async () => {
  const linked = linkSession(5)(DEMO_CALC_STATE);
  await saveSnapshot('  <b>Two words</b> ', linked);
  await new Promise((resolve) => setTimeout(resolve, 2));
  await saveSnapshot('x'.repeat(120), DEMO_CALC_STATE);
  const [newest, oldest] = await listSnapshots();
  expect(newest?.name).toHaveLength(100);
  expect(oldest?.name).toBe('Two words');
  expect(await loadSnapshot(oldest?.id ?? 0)).toEqual(linked);

  await deleteSnapshot(oldest?.id ?? 0);
  expect(await loadSnapshot(oldest?.id ?? 0)).toBeNull();
  const trail = await db.auditLog.where('entityType').equals('snapshot').toArray();
  expect(trail.map(({ action }) => action)).toEqual(['create', 'create', 'delete']);
  expect(trail[2]?.before).toMatchObject({ name: 'Two words' });
});
