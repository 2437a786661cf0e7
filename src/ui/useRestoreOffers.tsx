import { useCallback, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Toast } from './toasts';
import { useFailureToast } from './useFailureToast';

interface Offer {
  id: number;
  whatWent: string;
  restore: () => unknown;
}

/**
 * Tells what has just gone and offers to bring it back. The screen shows `offers` wherever it may be brought back: they
 * go with it, and their time runs only there. What could not be brought back is offered again. `withdraw` ends them all.
 */
export function useRestoreOffers() {
  const { t } = useTranslation('common');
  const reportFailure = useFailureToast('actions.restore');
  const [open, setOpen] = useState<readonly Offer[]>([]);
  const lastId = useRef(0);
  const offer = useCallback((whatWent: string, restore: () => unknown) => {
    const id = ++lastId.current;
    setOpen((others) => [...others, { id, whatWent, restore }]);
  }, []);

  const bringBack = async ({ whatWent, restore }: Offer) => {
    try {
      await restore();
    } catch {
      reportFailure();
      offer(whatWent, restore);
    }
  };
  const offers = open.map((shown) => (
    <Toast
      key={shown.id}
      message={shown.whatWent}
      action={{ label: t('actions.restore'), run: () => void bringBack(shown) }}
      onClose={() => setOpen((others) => others.filter(({ id }) => id !== shown.id))}
    />
  ));
  const withdraw = useCallback(() => setOpen((others) => (others.length > 0 ? [] : others)), []);
  return { offer, offers, withdraw };
}
