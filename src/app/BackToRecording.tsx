import { IconStopwatch } from '@tabler/icons-react';
import { useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useLocation } from 'react-router';
import { keptParts, watchKeptParts } from '../lib/keptParts';
import { useWakeLock } from '../recorder/useWakeLock';

/** The way back to a clock that runs or is paused out of sight. The screen stays on as long as one runs, wherever it is. */
export function BackToRecording() {
  const { t } = useTranslation('common');
  const { pathname } = useLocation();
  const parts = useSyncExternalStore(watchKeptParts, keptParts);
  useWakeLock(parts.some(({ clock }) => clock === 'running'));
  const clock = parts.findLast((part) => part.path !== pathname && (part.clock === 'running' || part.clock === 'paused'));
  if (!clock) return null;
  return (
    <Link
      to={clock.path}
      className="flex min-h-11 items-center justify-center gap-2 bg-fill-primary px-4 py-2 font-semibold text-white"
    >
      <IconStopwatch size={20} aria-hidden className={`flex-none ${clock.clock === 'running' ? 'animate-pulse' : ''}`} />
      {t('appShell.backToRecording')}
    </Link>
  );
}
