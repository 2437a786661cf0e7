import { useCallback, useEffect, useMemo, useState } from 'react';
import type { Step } from '../db/types';

/**
 * The steps as they will be once all changes are stored. The database may take seconds for a large session, and a run that
 * begins meanwhile would time steps that are soon gone, or not those that it is soon to have.
 */
export function useExpectedSteps(stored: readonly Step[]) {
  const [leaving, setLeaving] = useState<readonly number[]>([]);
  const [coming, setComing] = useState<readonly Step[]>([]);
  const steps = useMemo(() => {
    const all = [...stored, ...coming.filter(({ id }) => !stored.some((step) => step.id === id))];
    return all.filter(({ id }) => !leaving.includes(id));
  }, [stored, coming, leaving]);

  // Whoever is gone may come back under the same id, and whoever has come may go.
  useEffect(() => {
    const isStored = (id: number) => stored.some((step) => step.id === id);
    setLeaving((ids) => (ids.every(isStored) ? ids : ids.filter(isStored)));
    setComing((others) => (others.some(({ id }) => isStored(id)) ? others.filter(({ id }) => !isStored(id)) : others));
  }, [stored]);
  const letStay = useCallback((those: readonly Step[]) => {
    setLeaving((ids) => ids.filter((id) => !those.some((step) => step.id === id)));
  }, []);
  /** Shows at once what `store` does. */
  const change = useCallback(
    async (taken: readonly Step[], added: readonly Step[], store: () => Promise<void>) => {
      const isOther = (step: Step) => !taken.includes(step) && !added.includes(step);
      setLeaving((ids) => [...ids, ...taken.map(({ id }) => id)]);
      setComing((others) => [...others.filter(isOther), ...added]);
      try {
        await store();
      } catch (error) {
        letStay(taken);
        setComing((others) => others.filter(isOther));
        throw error;
      }
    },
    [letStay],
  );
  return { steps, change, letStay };
}
