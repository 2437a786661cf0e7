import { use, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { keptParts, watchKeptParts } from '../lib/keptParts';
import { PagePath } from './keptPage';

/** On the button that shows a view of this page: its clock runs, or stands still where it is paused. */
export function ClockMark({ view }: { view: string }) {
  const { t } = useTranslation(['recording', 'common']);
  const path = use(PagePath);
  const clock = useSyncExternalStore(watchKeptParts, () => {
    const clocks = keptParts().filter((part) => part.path === path && part.view === view);
    return (['running', 'paused'] as const).find((state) => clocks.some((part) => part.clock === state));
  });
  if (!clock) return null;
  return (
    <span
      role="img"
      aria-label={t(clock === 'running' ? 'stopwatch.recording' : 'common:appShell.paused')}
      className={`size-2 flex-none rounded-full bg-accent ${clock === 'running' ? 'animate-pulse' : ''}`}
    />
  );
}
