import { use, useSyncExternalStore } from 'react';
import { keptParts, watchKeptParts } from '../lib/keptParts';
import { PagePath } from './keptPage';

/** On the button that shows a view of this page: its clock runs, or stands still where it is paused. */
export function ClockMark({ view }: { view: string }) {
  const path = use(PagePath);
  const clock = useSyncExternalStore(watchKeptParts, () => {
    const clocks = keptParts().filter((part) => part.path === path && part.view === view);
    return (['running', 'paused'] as const).find((state) => clocks.some((part) => part.clock === state));
  });
  if (!clock) return null;
  return <span className={`size-2 flex-none rounded-full bg-accent ${clock === 'running' ? 'animate-pulse' : ''}`} />;
}
