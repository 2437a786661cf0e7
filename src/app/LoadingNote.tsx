import { useEffect, useState, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { latestAwaited, watchAwaited } from '../lib/awaited';
import { Toast } from '../ui/toasts';

/** What comes sooner needs no word. */
const PATIENCE_MS = 500;

/** Says that what somebody has asked for is still on its way, or what else `waits`. Another instance forgets what was asked before it. */
export function LoadingNote({ waits, onClose }: { waits: boolean; onClose: () => void }) {
  const { t } = useTranslation('common');
  const latest = useSyncExternalStore(watchAwaited, latestAwaited);
  const [earlier] = useState(latest);
  const isWaiting = waits || (latest !== undefined && latest !== earlier);
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(setShown, PATIENCE_MS, true);
    return () => {
      clearTimeout(timer);
      setShown(false);
    };
  }, [isWaiting]);
  const close = () => {
    setShown(false);
    onClose();
  };
  return isShown && <Toast message={t('misc.loading')} stays onClose={close} />;
}
