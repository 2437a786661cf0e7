import { startTransition, useEffect, useState } from 'react';

/** As many cards as fill a window. */
const AT_ONCE = 2;

/** How many of the cards have their contents: those that fill the window at once, each further one in the next free moment. */
export function useDrawnCards(count: number): number {
  const [drawn, setDrawn] = useState(AT_ONCE);
  useEffect(() => {
    if (drawn < count) startTransition(() => setDrawn(drawn + 1));
    // The cards of another session come anew.
    else if (drawn > count) setDrawn(Math.max(count, AT_ONCE));
  }, [drawn, count]);
  return drawn;
}
