// @vitest-environment jsdom
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { useElapsed } from './useElapsed';

afterEach(() => void vi.useRealTimers());

const Clock = ({ startedAt }: { startedAt?: number }) => useElapsed(startedAt) ?? 'stopped';

test('a clock that goes on shows where it stood, from its first picture on', () => {
  vi.useFakeTimers({ toFake: ['performance', 'requestAnimationFrame', 'cancelAnimationFrame'] });
  const page = document.createElement('div');
  const root = createRoot(page);
  flushSync(() => root.render(<Clock />));
  vi.advanceTimersByTime(60_000);
  flushSync(() => root.render(<Clock startedAt={performance.now() - 5000} />));
  expect(page.textContent).toBe('5000');
  root.unmount();
});
