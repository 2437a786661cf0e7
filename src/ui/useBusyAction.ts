import { useRef, useState } from 'react';
import { useFailureToast } from './useFailureToast';

/**
 * Runs an action once at a time: calls that come while it runs do nothing. A failure shows an error toast.
 * `run` resolves to whether the action succeeded, so that a form closes only when its text is safe.
 */
export function useBusyAction<A extends unknown[]>(action: (...args: A) => Promise<unknown>) {
  const reportFailure = useFailureToast();
  const running = useRef(false);
  const [busy, setBusy] = useState(false);

  const run = async (...args: A): Promise<boolean> => {
    if (running.current) return false;
    running.current = true;
    setBusy(true);
    try {
      await action(...args);
      return true;
    } catch {
      reportFailure();
      return false;
    } finally {
      running.current = false;
      setBusy(false);
    }
  };
  return { run, busy };
}
