import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import { answered } from '../lib/leaving';
import { NotLoadedError, onOwnReload } from '../lib/loadOrReload';
import { toastAfterReload } from './toasts';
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
  const { t } = useTranslation('common');
  const reportFailure = useFailureReport();
  const running = useRef(false);
  const withdrawFailure = useRef(() => {});
  const [busy, setBusy] = useState(false);

  const run = async (...args: A): Promise<boolean> => {
    if (running.current) return false;
    running.current = true;
    withdrawFailure.current();
    setBusy(true);
    const name = typeof label === 'function' ? label(...args) : label;
    const tellAfterReload = () => toastAfterReload(labelled(t(name ?? 'actions.save'), t('errorBoundary.retry')), 'error');
    const forget = onOwnReload(tellAfterReload);
    try {
      await answered(() => action(...args));
      return true;
    } catch (error) {
      if (error instanceof NotLoadedError) error.allowReload();
      const isOutdated = error instanceof NotLoadedError && error.isOutdated;
      withdrawFailure.current = reportFailure(isOutdated ? 'errorBoundary.reloadPage' : name);
      return false;
    } finally {
      forget();
      running.current = false;
      setBusy(false);
    }
  };
  return { run, busy };
}
