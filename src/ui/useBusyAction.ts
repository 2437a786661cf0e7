import { useRef, useState } from 'react';
import { answered } from '../lib/leaving';
import { NotLoadedError } from '../lib/loadOrReload';
import { useFailureReport } from './useFailureToast';

/**
 * Runs an action once at a time: calls that come while it runs do nothing. A failure shows an error toast with the label
 * of what was asked for, "save" where none is given, or says that the page has to be loaded anew. `run` resolves to whether
 * the action succeeded, so that a form closes only when its text is safe.
 */
export function useBusyAction<A extends unknown[]>(
  action: (...args: A) => Promise<unknown>,
  label?: string | ((...args: A) => string),
) {
  const reportFailure = useFailureReport();
  const running = useRef(false);
  const withdrawFailure = useRef(() => {});
  const [busy, setBusy] = useState(false);

  const run = async (...args: A): Promise<boolean> => {
    if (running.current) return false;
    running.current = true;
    withdrawFailure.current();
    setBusy(true);
    try {
      await answered(() => action(...args));
      return true;
    } catch (error) {
      const isOutdated = error instanceof NotLoadedError && error.isOutdated;
      withdrawFailure.current = reportFailure(
        isOutdated ? 'errorBoundary.reloadPage' : typeof label === 'function' ? label(...args) : label,
      );
      return false;
    } finally {
      running.current = false;
      setBusy(false);
    }
  };
  return { run, busy };
}
