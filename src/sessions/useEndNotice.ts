import { useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import { useToast } from '../ui/toasts';

/** It may outlast the page whose clock stands, but not the beginning of the next run. */
let withdraw = () => {};

export const withdrawEndNotice = () => withdraw();

/** Tells why the clock of a session stands, until somebody has read it: who measures looks at the work, not at the screen. */
export function useEndNotice() {
  const { t } = useTranslation('recording');
  const { toast } = useToast();
  return useCallback(
    (process: string) => {
      const text = t('stopwatchComp.endedElsewhere');
      withdraw();
      withdraw = toast(process ? labelled(process, text) : text, 'error', true);
    },
    [t, toast],
  );
}
