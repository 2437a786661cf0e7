import { createContext, type ReactNode, use, useEffect, useId, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { PageView, useHoldsTyped } from './keptPage';
import { Toast } from './toasts';

/** Whether everything around is open. */
const InSight = createContext(true);

interface ReopenableProps {
  open: boolean;
  /** Says what was closed and brings it back. Once this has been passed over, what was typed is gone. */
  offer?: { whatWent: string; reopen: () => void };
  children: ReactNode;
}

/** Around what opens in place. Closed over something typed, it lives on out of sight, and comes back as it was. */
export function Reopenable({ open, offer, children }: ReopenableProps) {
  const { t } = useTranslation('common');
  const isInSight = use(InSight);
  const view = `${use(PageView) ?? ''}${useId()}`;
  const holdsTyped = useHoldsTyped(view);
  // Not before it has closed: what was sent or cancelled lets go of its text only then.
  const [isOffered, setOffered] = useState(false);
  useEffect(() => setOffered(!open), [open]);
  const [isPassedOver, setPassedOver] = useState(false);
  if (open && isPassedOver) setPassedOver(false);

  if (!open && (isPassedOver || !holdsTyped)) return null;
  return (
    <>
      <PageView value={view}>
        <InSight value={isInSight && open}>
          <div hidden={!open} className="contents">
            {children}
          </div>
        </InSight>
      </PageView>
      {!open && isOffered && isInSight && offer && (
        <Toast
          message={offer.whatWent}
          action={{ label: t('actions.restore'), run: offer.reopen }}
          onClose={() => setPassedOver(true)}
        />
      )}
    </>
  );
}
