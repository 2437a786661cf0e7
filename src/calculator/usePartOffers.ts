import { useEffect } from 'react';
import { useRestoreOffers } from '../ui/useRestoreOffers';

/** Offers back parts of the figures. A reset ends them, in whichever window: they would come back among those of the demo. */
export function usePartOffers(isDemo: boolean) {
  const parts = useRestoreOffers();
  const { withdraw } = parts;
  useEffect(() => {
    if (isDemo) withdraw();
  }, [isDemo, withdraw]);
  return parts;
}
