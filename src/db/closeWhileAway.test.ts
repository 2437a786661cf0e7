// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { despiteLeaving } from '../lib/leaving';
import { followSteps } from './followSteps';
import { db, QuorvantaDb } from './schema';

/**
 * A browser sets persisted on these two events when it keeps the page instead of discarding it.
 */
const tell = (event: 'pagehide' | 'pageshow') => window.dispatchEvent(new PageTransitionEvent(event, { persisted: true }));

test('a page that is left while it reads and writes lets the next one in, and goes on when somebody comes back', async () => {
  const next = new QuorvantaDb();
  const addStep = (page: QuorvantaDb, nr: number) =>
    page.transaction('rw', page.steps, async () => {
      // The reads before the write keep the transaction busy over several requests, so that
      // pagehide meets it unfinished.
      for (let i = 0; i < 5; i++) await page.steps.count();
      await page.steps.add({ sessionId: 1, nr, name: '', measurements: [] });
    });
  const shown = vi.fn();
  const failed = vi.fn();
  await db.open();
  const written = despiteLeaving(() => addStep(db, 1));
  const stop = followSteps(1, (steps) => shown(steps.map(({ nr }) => nr)), failed);
  await Promise.resolve();

  tell('pagehide');
  // Begun while the page is away, so it must not reach the database before pageshow.
  const writtenLast = despiteLeaving(() => addStep(db, 2));
  await addStep(next, 3);
  // That one is step 3: the transaction for step 1 was aborted and step 2 still waits.
  expect(await next.steps.count()).toBe(1);
  expect(shown).not.toHaveBeenCalled();

  tell('pageshow');
  await Promise.all([written, writtenLast]);
  // The order comes from nr, although step 3 was written first.
  await vi.waitFor(() => expect(shown).toHaveBeenLastCalledWith([1, 2, 3]));
  expect(failed).not.toHaveBeenCalled();
  stop();
});
