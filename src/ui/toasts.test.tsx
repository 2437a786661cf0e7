// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ToastProvider, useToast } from './toasts';
import { useBusyAction } from './useBusyAction';
import { useRestoreOffers } from './useRestoreOffers';

let toast: ReturnType<typeof useToast>['toast'];
let offer: ReturnType<typeof useRestoreOffers>['offer'];
let attempt: () => Promise<boolean>;
const action = vi.fn();
function Screen() {
  attempt = useBusyAction(action).run;
  toast = useToast().toast;
  const restoring = useRestoreOffers();
  offer = restoring.offer;
  return restoring.offers;
}
const shown = () => [...screen.getByRole('status').children].map((child) => child.textContent);
const inApp = (page: React.ReactNode) => <ToastProvider>{page}</ToastProvider>;
let app: ReturnType<typeof render>;

beforeEach(() => {
  vi.useFakeTimers();
  app = render(inApp(<Screen />));
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('two toasts in one millisecond are two, and each goes after its own time', () => {
  act(() => {
    toast('one');
    toast('two');
  });
  act(() => vi.advanceTimersByTime(1000));
  act(() => toast('three'));
  act(() => screen.getAllByRole('button')[0]?.click());
  expect(shown()).toEqual(['two', 'three']);
  act(() => vi.advanceTimersByTime(2500));
  expect(shown()).toEqual(['three']);
  act(() => vi.advanceTimersByTime(1000));
  expect(shown()).toEqual([]);
});

test('a message that stays is there for whoever comes back later, until it is closed', () => {
  act(() => void toast('over', 'error', true));
  act(() => vi.advanceTimersByTime(3_600_000));
  expect(shown()).toEqual(['over']);
  act(() => screen.getByRole('button').click());
  expect(shown()).toEqual([]);
});

test('what has gone can be brought back for ten seconds, and is offered again where that failed', async () => {
  const restore = vi.fn().mockRejectedValueOnce(new Error('full')).mockResolvedValue(undefined);
  act(() => offer('Drill', restore));
  fireEvent.click(screen.getByText('Drill'));
  act(() => vi.advanceTimersByTime(9900));
  await act(async () => screen.getByRole('button', { name: 'actions.restore' }).click());
  expect(shown().toSorted()).toEqual(['Drillactions.restore', 'misc.error: actions.restore']);
  await act(async () => screen.getByRole('button', { name: 'actions.restore' }).click());
  expect(restore).toHaveBeenCalledTimes(2);
  act(() => offer('Saw', restore));
  act(() => vi.advanceTimersByTime(10_000));
  expect(shown()).toEqual([]);
});

test('what has failed is told until the next attempt', async () => {
  action.mockRejectedValueOnce(new Error('full')).mockResolvedValue(undefined);
  await act(() => attempt());
  expect(shown()).toEqual(['misc.error: actions.save']);
  await act(() => attempt());
  expect(shown()).toEqual([]);
});

test('an offer goes with the page that made it', () => {
  act(() => offer('Drill', () => {}));
  app.rerender(inApp(<p>another page</p>));
  expect(shown()).toEqual([]);
});
