import { useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { useToast } from './toasts';

/** Tells that a change could not be stored. */
export function useFailureToast() {
  const { t } = useTranslation('common');
  const { toast } = useToast();
  return useCallback(() => toast(t('misc.error'), 'error'), [t, toast]);
}
