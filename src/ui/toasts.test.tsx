// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ToastProvider, useToast } from './toasts';

let toast: ReturnType<typeof useToast>['toast'];
function Screen() {
  toast = useToast().toast;
  return null;
}
const shown = () => [...screen.getByRole('status').children].map((child) => child.textContent);

beforeEach(() => {
  vi.useFakeTimers();
  render(
    <ToastProvider>
      <Screen />
    </ToastProvider>,
  );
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
