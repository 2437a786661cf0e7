// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Step } from '../db/types';
import { useStayingSteps } from './useStayingSteps';

const stepsOf = (...ids: number[]): Step[] => ids.map((id) => ({ id, sessionId: 1, nr: id, name: '', measurements: [] }));

test('a step goes from the list before the database has it out, and is back when that fails or it is restored', async () => {
  const all = stepsOf(1, 2, 3);
  const { result, rerender } = renderHook(useStayingSteps, { initialProps: all });
  const shown = () => result.current.steps.map(({ id }) => id);
  let fail: (reason: string) => void = () => {};
  const removal = new Promise<void>((_, reject) => {
    fail = reject;
  });
  const reported = vi.fn();
  act(() => void result.current.takeOut(all.slice(0, 1), () => removal).catch(reported));
  expect(shown()).toEqual([2, 3]);
  await act(async () => fail('full disk'));
  expect(reported).toHaveBeenCalledWith('full disk');
  expect(shown()).toEqual([1, 2, 3]);

  await act(async () => result.current.takeOut(all.slice(0, 1), async () => {}));
  expect(shown()).toEqual([2, 3]);
  rerender(stepsOf(2, 3));
  rerender(stepsOf(1, 2, 3));
  expect(shown()).toEqual([1, 2, 3]);
});
