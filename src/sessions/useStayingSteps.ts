import { useCallback, useEffect, useMemo, useState } from 'react';
import type { Step } from '../db/types';

/**
 * The steps without those that are being taken out. They go from the screen at once: the database may take seconds for a
 * large session, and a run that begins meanwhile would time steps that are soon gone, and lose their laps with them.
 */
export function useStayingSteps(stored: Step[]) {
  const [leaving, setLeaving] = useState<readonly number[]>([]);
  const steps = useMemo(() => stored.filter(({ id }) => !leaving.includes(id)), [stored, leaving]);

  // Whoever is gone may come back under the same id.
  useEffect(() => {
    setLeaving((ids) => {
      const present = ids.filter((id) => stored.some((step) => step.id === id));
      return present.length < ids.length ? present : ids;
    });
  }, [stored]);
  const letStay = useCallback((those: readonly Step[]) => {
    setLeaving((ids) => ids.filter((id) => !those.some((step) => step.id === id)));
  }, []);
  const takeOut = useCallback(
    async (those: readonly Step[], remove: () => Promise<void>) => {
      setLeaving((ids) => [...ids, ...those.map(({ id }) => id)]);
      try {
        await remove();
      } catch (error) {
        letStay(those);
        throw error;
      }
    },
    [letStay],
  );
  return { steps, takeOut, letStay };
}
