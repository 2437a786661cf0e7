import i18next from 'i18next';
import { beforeEach, expect, test, vi } from 'vitest';
import { DEMO_SEED } from '../db/demoData';
import { db } from '../db/schema';
import { SUPPORTED_LANGUAGES } from '../i18n/languages';
import { seedDemoData } from './seedDemoData';

beforeEach(async () => {
  await db.transaction('rw', db.tables, async () => {
    for (const table of db.tables) await table.clear();
  });
});

const seed = () => seedDemoData(() => [DEMO_SEED]);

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

const catalogs = import.meta.glob<object>('../locales/*/{session,recording,workflow}.json', { eager: true, import: 'default' });

test('a first start greets with examples in its own language, and none of them lacks a name', async () => {
  await i18next.init({ resources: {}, fallbackLng: false });
  for (const [path, catalog] of Object.entries(catalogs)) {
    const [, , code = '', file = ''] = path.split('/');
    i18next.addResourceBundle(code, file.replace('.json', ''), catalog);
  }
  const named = new Map<string, number>();
  for (const { code } of SUPPORTED_LANGUAGES) {
    await i18next.changeLanguage(code);
    await db.transaction('rw', db.tables, async () => Promise.all(db.tables.map((table) => table.clear())));
    await seedDemoData();
    const names = [
      ...(await db.sessions.toArray()).map(({ prozess }) => prozess),
      ...(await db.steps.toArray()).map(({ name }) => name),
    ];
    const blocks = (await db.flowBlocks.toArray()).map(({ name }) => name);
    named.set(code, [...names, ...blocks].filter((name) => /\p{L}/u.test(name) && !/[.:]\S/.test(name)).length);
    if (code === 'ko') expect([names[1], blocks.at(-1)]).toEqual(['조립 프로세스', '출하']);
  }
  expect([...named].filter(([, count]) => count !== 4 + 25 + 8)).toEqual([['de', 4 + 30 + 8]]);
});
