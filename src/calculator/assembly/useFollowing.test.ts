// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useFollowing } from './useFollowing';

test('a figure set by hand gives way for good when the one it follows changes', () => {
  const { result, rerender } = renderHook((source: number) => useFollowing(source), { initialProps: 100 });
  const shownFor = (source: number) => {
    rerender(source);
    return result.current[0];
  };
  act(() => result.current[1](50));
  // An unchanged 100 keeps the 50 set by hand, 120 discards it, and the return to 100 must show
  // 100, as the old 50 is not remembered.
  expect([100, 120, 100].map(shownFor)).toEqual([50, 120, 100]);
});
