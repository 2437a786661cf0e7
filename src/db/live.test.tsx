// @vitest-environment jsdom
import { render, renderHook, waitFor } from '@testing-library/react';
import { Component, type ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { useDbQuery, useSteps } from './live';
import { db } from './schema';

test('another session never shows the steps of the one before, not even for one frame', async () => {
  for (const [sessionId, name] of [
    [1, 'one'],
    [2, 'two'],
  ] as const)
    await db.steps.add({ sessionId, nr: 1, name, measurements: [] });
  const seen: string[] = [];
  // Each render is noted in `seen`, also those in between, which `result.current` would no longer
  // show.
  const { rerender, result } = renderHook(
    ({ id }) => {
      const steps = useSteps(id);
      seen.push(`${id}: ${steps.map(({ name }) => name)}`);
      return steps;
    },
    { initialProps: { id: 1 } },
  );
  await waitFor(() => expect(result.current).toHaveLength(1));
  rerender({ id: 2 });
  await waitFor(() => expect(result.current).toHaveLength(1));
  expect(seen).toContain('2: two');
  // Right after the change the last answer still belongs to session 1. `useDbQuery` compares its
  // dependencies and gives the empty list instead, so that render is noted without a name.
  expect(seen).not.toContain('2: one');

  await db.steps.where({ sessionId: 2 }).modify({ name: 'new' });
  await waitFor(() => expect(result.current[0]?.name).toBe('new'));
});

/**
 * An error boundary: it catches what a component below it throws while rendering and shows a text
 * in its place.
 */
class Guard extends Component<{ children: ReactNode }> {
  override state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  override render = () => (this.state.failed ? 'failed' : this.props.children);
}

const broken = () => Promise.reject(new Error('no database'));
/**
 * Were the failure swallowed, this would go on showing "0 records", like a table without content.
 */
const BrokenScreen = () => `${useDbQuery(broken, [], []).length} records`;

test('a query that fails fails its screen instead of looking empty', async () => {
  const { container } = render(
    <Guard>
      <BrokenScreen />
    </Guard>,
    { onCaughtError: () => {} },
  );
  await waitFor(() => expect(container.textContent).toBe('failed'));
});

test('a list stands and goes on after a record that the disk had no room for', async () => {
  const { result } = renderHook(() => useDbQuery(() => db.stepTemplates.toArray(), [], []));
  const add = (name: string) => db.stepTemplates.add({ name, steps: [], createdAt: 1 });
  await add('first');
  await waitFor(() => expect(result.current).toHaveLength(1));

  // Kept before the spy takes its place, since the mock still has to make a real request.
  const realAdd = IDBObjectStore.prototype.add;
  // Takes effect for one call, the record `lost`. Its request is made, but the transaction is
  // aborted at once, so the write fails as a whole, as on a full disk. The next `add` is the real
  // one again.
  vi.spyOn(IDBObjectStore.prototype, 'add').mockImplementationOnce(function (this: IDBObjectStore, record: unknown) {
    const request = realAdd.call(this, record);
    this.transaction.abort();
    return request;
  });
  await expect(add('lost')).rejects.toThrow();
  await add('second');
  // The query has to hear of a write that follows a failed one, and the lost record must not
  // appear in the list.
  await waitFor(() => expect(result.current.map(({ name }) => name)).toEqual(['first', 'second']));
});
