// @vitest-environment jsdom
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { useFollowing } from './useFollowing';

function Figure({ source }: { source: number }) {
  const [value, setValue] = useFollowing(source);
  return (
    <button type="button" onClick={() => setValue(50)}>
      {value}
    </button>
  );
}

test('a figure set by hand gives way for good when the one it follows changes', () => {
  const page = document.createElement('div');
  const root = createRoot(page);
  const shownFor = (source: number) => {
    // flushSync makes React update the page before it returns; without it the text read in the
    // next line could still be the old one.
    flushSync(() => root.render(<Figure source={source} />));
    return page.textContent;
  };
  shownFor(100);
  flushSync(() => page.querySelector('button')?.click());
  // The first 100 repeats the source under which 50 was set, so 50 stays. After 120 it is gone,
  // also when 100 returns.
  expect([100, 120, 100].map(shownFor)).toEqual(['50', '120', '100']);
  root.unmount();
});
