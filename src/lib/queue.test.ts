// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { createQueue } from './queue';

test('back on a page that was left, a task whose answer never comes fails and holds up no other one', async () => {
  const inOrder = createQueue();
  const forgotten = inOrder(() => new Promise(() => {}));
  const next = inOrder(async () => 'done');
  // The first task never settles and the second is chained behind it, so only this return to a
  // kept page can end the wait.
  window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  await expect(forgotten).rejects.toThrow();
  expect(await next).toBe('done');
});
