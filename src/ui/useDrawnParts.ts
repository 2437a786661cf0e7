import { startTransition, useEffect, useState } from 'react';

/** How many parts of a page are drawn: those that fill the window at once, each further one in the next free moment. */
export function useDrawnParts(count: number, atOnce: number): number {
  const [drawn, setDrawn] = useState(atOnce);
  useEffect(() => {
    if (drawn < count) startTransition(() => setDrawn(drawn + 1));
    // Those of another session come anew.
    else if (drawn > count) setDrawn(Math.max(count, atOnce));
  }, [drawn, count, atOnce]);
  return drawn;
}
