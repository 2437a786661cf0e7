import { startTransition, useEffect, useState } from 'react';
import { usePrinting } from './usePrinting';

/**
 * How many parts of a page are drawn: those that fill the window at once, each further one in the next free moment, and for
 * paper all of them.
 */
export function useDrawnParts(count: number, atOnce: number): number {
  const [drawn, setDrawn] = useState(atOnce);
  const printing = usePrinting();
  useEffect(() => {
    if (drawn < count) startTransition(() => setDrawn(drawn + 1));
    // Those of another session come anew.
    else if (drawn > count) setDrawn(Math.max(count, atOnce));
  }, [drawn, count, atOnce]);
  return printing ? count : drawn;
}
