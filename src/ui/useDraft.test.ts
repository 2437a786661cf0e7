// @vitest-environment jsdom

import { act, renderHook } from '@testing-library/react';
import type { ChangeEvent } from 'react';
import { expect, test } from 'vitest';
import { useDraft } from './useDraft';

test.each([
  ['its new text until that is read back', ['Mil', 'Mill ', 'Mill', 'Mill', 'Drill', 'Drill']],
  ['no text that another window has replaced', ['Turn', 'Turn', 'Mill', 'Mill']],
])('a field that was left keeps %s', async (_, storedAndShown) => {
  const { result, rerender } = renderHook(({ stored }) => useDraft(stored, async (text) => text.trim()), {
    initialProps: { stored: 'Drill' },
  });
  const type = (value: string) =>
    act(async () => result.current.onChange({ target: { value } } as ChangeEvent<HTMLInputElement>));
  await type('Mil');
  await type('Mill ');
  await act(async () => void result.current.onBlur());
  expect(result.current.value).toBe('Mill ');
  for (let i = 0; i < storedAndShown.length; i += 2) {
    await act(async () => rerender({ stored: storedAndShown[i] ?? '' }));
    expect(result.current.value).toBe(storedAndShown[i + 1]);
  }
});
