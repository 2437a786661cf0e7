// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Step } from '../db/types';
import { useExpectedSteps } from './useExpectedSteps';

const stepsOf = (...ids: number[]): Step[] => ids.map((id) => ({ id, sessionId: 1, nr: id, name: '', measurements: [] }));

test('a step goes and another comes before the database has stored that, and both are as before when it fails', async () => {
  const all = stepsOf(1, 2, 3);
  const { result, rerender } = renderHook(useExpectedSteps, { initialProps: all });
  const shown = () => result.current.steps.map(({ id }) => id);
  let fail: (reason: string) => void = () => {};
  const removal = new Promise<void>((_, reject) => {
    fail = reject;
  });
  const reported = vi.fn();
  act(() => void result.current.change(all.slice(0, 1), stepsOf(4), () => removal).catch(reported));
  expect(shown()).toEqual([2, 3, 4]);
  await act(async () => fail('full disk'));
  expect(reported).toHaveBeenCalledWith('full disk');
  expect(shown()).toEqual([1, 2, 3]);

  await act(async () => result.current.change(all.slice(0, 1), stepsOf(4), async () => {}));
  expect(shown()).toEqual([2, 3, 4]);
  // What the database holds from then on counts.
  for (const stored of [stepsOf(2, 3, 4), stepsOf(1, 2, 3)]) {
    rerender(stored);
    expect(shown()).toEqual(stored.map(({ id }) => id));
  }
});
