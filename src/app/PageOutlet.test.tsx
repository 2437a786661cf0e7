// @vitest-environment jsdom
import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ReactNode, useState } from 'react';
import { createMemoryRouter, RouterProvider } from 'react-router';
import { expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { session } from '../figures/testSteps';
import { keptParts } from '../lib/keptParts';
import { StopwatchProvider, useGlobalStopwatch } from '../recorder/cycleState';
import { useKeptPage } from '../ui/keptPage';
import { ToastProvider } from '../ui/toasts';
import { BackToRecording } from './BackToRecording';
import { PageOutlet } from './PageOutlet';

/** A page with a counter in place of laps, which can be kept. */
function Page({ name }: { name: string }) {
  const [kept, setKept] = useState(false);
  // The count comes from the provider around the outlet, not from this component's state.
  const { currentCycle, setCurrentCycle } = useGlobalStopwatch();
  useKeptPage(kept, 'running');
  return (
    <>
      <button type="button" onClick={() => setCurrentCycle(currentCycle + 1)}>{`${name} ${currentCycle}`}</button>
      <button type="button" onClick={() => setKept(!kept)}>{`keep ${name}`}</button>
    </>
  );
}

function Broken(): ReactNode {
  // Throws while rendering, which is what an error boundary catches.
  throw new Error('This page is broken');
}

/** Shows the first of these pages. */
function show(children: { path: string; element: ReactNode }[]) {
  const shell = (
    <ToastProvider>
      <StopwatchProvider>
        <BackToRecording />
        <PageOutlet context={undefined} />
      </StopwatchProvider>
    </ToastProvider>
  );
  const router = createMemoryRouter([{ element: shell, children }], { initialEntries: [children[0]?.path ?? ''] });
  render(<RouterProvider router={router} />);
  return {
    // Finds the button by its full name, so pressing 'b 1' also checks that the count stands at 1.
    press: (name: string) => fireEvent.click(screen.getByRole('button', { name })),
    visit: (path: string) => act(() => router.navigate(path)),
  };
}
/**
 * The name is the bare translation key. The result is null while there is no link, so that its
 * absence can be tested.
 */
const wayBack = () => screen.queryByRole('link', { name: 'appShell.backToRecording' });

/**
 * Both writes share a transaction, so that whoever watches the database sees them together. If the
 * new session showed first with the old arrival, its name would replace the known one, and the
 * notice would name 'Saw'.
 */
const restoreAnother = () =>
  db.transaction('rw', db.sessions, db.sessionArrivals, async () => {
    await db.sessions.put(session(1, { prozess: 'Saw' }));
    await db.sessionArrivals.put({ sessionId: 1, arrivedAt: 2 });
  });

test.each([
  ['is deleted', () => db.sessions.delete(1), ''],
  ['gives its number to another one from a backup, which is told', restoreAnother, 'Press 1: stopwatchComp.endedElsewhere'],
])('a clock that runs out of sight ends when its session %s', async (_, end, told) => {
  // The number must match the one in `/session/1`, from which the hidden page's session is taken.
  await db.sessions.put(session(1));
  const { press, visit } = show([
    { path: '/session/1', element: <Page name="a" /> },
    { path: '/', element: <Page name="b" /> },
  ]);
  press('keep a');
  await visit('/');
  expect(wayBack()).not.toBeNull();
  await act(async () => void (await end()));
  // The live query reports the change some time after the write, hence the waiting.
  await vi.waitFor(() => expect([wayBack(), keptParts()]).toEqual([null, []]));
  expect(screen.getByRole('status').textContent).toContain(told);
});

test('a page with a clock lives on out of sight, untouched by others and by their failures, until the clock ends', async () => {
  // React logs errors that a boundary catches. This keeps the expected one out of the output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { press, visit } = show([
    { path: '/a', element: <Page name="a" /> },
    { path: '/b', element: <Page name="b" /> },
    { path: '/broken', element: <Broken /> },
  ]);

  press('a 0');
  press('keep a');
  // The page with the clock is itself on show, so nothing leads back to it yet.
  expect(wayBack()).toBeNull();
  await visit('/b');
  expect(keptParts()).toEqual([{ path: '/a', clock: 'running' }]);
  // Page b begins at the 1 that a reached and goes on to 3. The 'a 1' looked for after the return
  // shows that a's count did not move along.
  press('b 1');
  press('b 2');
  await visit('/broken');
  expect(screen.getByRole('alert').textContent).toContain('This page is broken');
  await act(async () => wayBack()?.click());
  screen.getByRole('button', { name: 'a 1' });
  expect(wayBack()).toBeNull();

  // The second press lets go of the page, so leaving it now keeps nothing.
  press('keep a');
  await visit('/b');
  expect(keptParts()).toEqual([]);
  expect(wayBack()).toBeNull();
});
