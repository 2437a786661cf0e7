import { useEffect } from 'react';

/** Keeps the screen on while a clock runs, where the browser can. It lets go whenever the page is hidden. */
export function useWakeLock(running: boolean) {
  useEffect(() => {
    if (!running) return;
    let lock: Promise<WakeLockSentinel | undefined> | undefined;
    const hold = () => {
      if (!document.hidden) lock = navigator.wakeLock?.request('screen').catch(() => undefined);
    };
    hold();
    document.addEventListener('visibilitychange', hold);
    return () => {
      document.removeEventListener('visibilitychange', hold);
      lock?.then((held) => held?.release());
    };
  }, [running]);
}
