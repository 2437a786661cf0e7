import { beforeEach, expect, test, vi } from 'vitest';
import { DEMO_SEED } from '../db/demoData';
import { db } from '../db/schema';
import { seedDemoData } from './seedDemoData';

beforeEach(async () => {
  await db.transaction('rw', db.tables, async () => {
    for (const table of db.tables) await table.clear();
  });
});

const seed = () => seedDemoData(DEMO_SEED);

test('a first start fills the empty database once, whatever starts beside it', async () => {
  await Promise.all([seed(), seed()]);
  await seed();
  const sessions = await db.sessions.orderBy('createdAt').reverse().toArray();
  expect(sessions.map(({ prozess }) => prozess)).toEqual([
    'Erstmusterprüfung Schweißbaugruppe SK-7',
    'Kommissionierung Kleinteile Lager A',
    'Montage Magnetventil Typ B4',
    'Rüstvorgang CNC-Fräsmaschine F200',
  ]);
  expect(await db.steps.count()).toBe(30);
  expect(await db.workflows.count()).toBe(1);
  expect(await db.auditLog.where('action').equals('create').count()).toBe(4);
  const setUp = await db.steps.where({ sessionId: sessions[3]?.id, nr: 3 }).first();
  expect(setUp?.measurements[1]).toEqual({ startMs: 1739964000000, endMs: 1739964190000, deltaMs: 190000 });
});

test('a failure midway leaves nothing behind', async () => {
  vi.spyOn(db.workflows, 'add').mockRejectedValueOnce(new Error('full'));
  await expect(seed()).rejects.toThrow('full');
  expect(await db.sessions.count()).toBe(0);
  expect(await db.auditLog.count()).toBe(0);
});
