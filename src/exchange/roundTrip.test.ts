/*
 * Sends one session with extreme values through a backup and through its own export file, and
 * compares what comes back. The content is first brought into a form without ids, because an
 * import gives new ones. The delivery of files is mocked, so the exported file can be taken from
 * the recorded call.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { RANGES } from '../db/ranges';
import { db } from '../db/schema';
import { COACHING_KPI_KEYS, VALUE_CATEGORIES } from '../db/types';
import { DEMO_CALC_STATE } from '../figures/calcState';
import { recordOf } from '../lib/records';
import { buildBackup, restoreBackup } from './backup';
import { readStoredSession } from './bundle';
import { shareOrDownload } from './deliver';
import { importJsonFile } from './mergeImport';
import { exportSessionJson } from './sessionJson';

vi.mock('./deliver', () => ({ shareOrDownload: vi.fn() }));

const clearAll = () => db.transaction('rw', db.tables, () => Promise.all(db.tables.map((table) => table.clear())));
beforeEach(clearAll);

const stamps = { createdAt: 1, updatedAt: 2 };
const oddText = 'a > b < "c"\\\n\u2028 ＜組＞ 👩‍🏭';

/** With the largest figures and the oddest texts that its fields take. */
async function storeRichSession(): Promise<number> {
  // Takes the upper end of each field's range, which must still pass the checks on the way back
  // in.
  const largest = (keys: readonly (keyof typeof RANGES)[]) => recordOf(keys, (key) => RANGES[key].max);
  const figures = largest(['targetTaktTimeSec', 'annualSalary', 'cyclesPerDay', 'multiplier', 'weeklyHours']);
  const names = { prozess: 'x < 5'.padEnd(100, '組'), mitarbeiter: "O'Neill; =1+1", coach: '' };
  const sessionId = await db.sessions.add({
    ...names,
    ...figures,
    aufnahmedatum: '2026-02-28',
    recordingNames: ['', oddText],
    ...stamps,
  });
  const deltaMs = RANGES.lapSec.max * 1000;
  // Covers a missing lap and fractions that binary numbers cannot hold exactly; they must return
  // without rounding.
  const laps = [{ startMs: 0, endMs: deltaMs, deltaMs }, null, { startMs: 0.1, endMs: 0.30000000000000004, deltaMs: 0.2 }];
  // Every second step is unnamed. Of four steps in a row the first three get a category and the
  // fourth has no such field, as spreading false adds nothing.
  const stepIds = await db.steps.bulkAdd(
    Array.from({ length: 150 }, (_, nr) => ({
      sessionId,
      nr,
      name: nr % 2 ? oddText : '',
      measurements: laps,
      previousRecordings: [[], laps],
      ...(nr % 4 < 3 && { valueCategory: VALUE_CATEGORIES[nr % 4] }),
    })),
    { allKeys: true },
  );
  await db.mudaTags.add({ sessionId, stepId: stepIds[149] ?? 0, type: 'waiting', note: oddText });
  const answers = { targetState: oddText, currentState: 'x'.repeat(2000), obstacles: '', nextExperiment: '', learnings: '' };
  const customKpis = [{ name: 'Drift', value: -1e-7, unit: '°C' }];
  await db.reflections.add({
    sessionId,
    date: '2026-02-28',
    ...answers,
    kpis: largest(COACHING_KPI_KEYS),
    customKpis,
    ...stamps,
  });
  await db.sessionNotes.add({ sessionId, page: 'Analyse', text: oddText, createdAt: 1 });
  await db.calcSnapshots.add({ name: oddText, state: { ...DEMO_CALC_STATE, linkedSessionId: sessionId }, ...stamps });
  return sessionId;
}

/** What the session holds, with the place of a step instead of its id. */
async function contentOf(id: number) {
  const { session, steps, attachments } = (await readStoredSession(id)) ?? expect.unreachable();
  const places = new Map(steps.map((step, place) => [step.id, place]));
  const own = { session, steps, ...attachments };
  // Links become comparable: a step id turns into its place, a session id into whether it means
  // this session. Returning undefined drops the field, which happens to ids and to an updatedAt
  // other than 2.
  const text = JSON.stringify(own, (key, value) => {
    if (key === 'stepId') return places.get(value);
    if (key === 'sessionId' || key === 'linkedSessionId') return value === id;
    return key === 'id' || (key === 'updatedAt' && value !== stamps.updatedAt) ? undefined : value;
  });
  return JSON.parse(text);
}

test('a rich session comes back equal from a backup and from its own file', async () => {
  const id = await storeRichSession();
  const before = await contentOf(id);
  const { session, steps } = (await readStoredSession(id)) ?? expect.unreachable();
  await exportSessionJson(session, steps);
  const [file] = vi.mocked(shareOrDownload).mock.lastCall ?? expect.unreachable();
  const backup = await buildBackup();

  // Emptied first, so that what is found afterwards can only come from the backup.
  await clearAll();
  await restoreBackup(backup);
  // Looked up under the old id, as a restore keeps the numbers.
  expect(await contentOf(id)).toEqual(before);

  expect(await importJsonFile(file)).toBe(1);
  // Keys come in ascending order, so the last one belongs to the session just added.
  const copy = (await db.sessions.toCollection().primaryKeys()).at(-1) ?? 0;
  expect(copy).not.toBe(id);
  // The import stamps the session anew, and contentOf drops that changed time; the expected
  // session must therefore lack it too.
  const { updatedAt: _, ...unstamped } = before.session;
  expect(await contentOf(copy)).toEqual({ ...before, session: unstamped });
});
