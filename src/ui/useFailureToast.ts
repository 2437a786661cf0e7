import { useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import { useToast } from './toasts';

/** Tells that something has failed, by the label of the button that asks for it: a key of `common`, or one with its namespace. */
export function useFailureReport() {
  const { t } = useTranslation('common');
  const { toast } = useToast();
  return useCallback((label = 'actions.save') => toast(labelled(t('misc.error'), t(label)), 'error'), [t, toast]);
}

/** The same for what always fails by one name, to be handed on as it is. */
export function useFailureToast(label?: string) {
  const report = useFailureReport();
  return useCallback(() => report(label), [report, label]);
}
