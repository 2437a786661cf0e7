import { createContext, use, useId, useLayoutEffect } from 'react';

/** What keeps a page while others are shown: the parts of it that hold something that is stored nowhere. */
export const KeptParts = createContext<Set<string>>(new Set());

/** As long as it is needed, the page outlasts a visit of other pages, with a clock that runs in it. */
export function useKeptPage(isNeeded: boolean): void {
  const parts = use(KeptParts);
  const part = useId();
  useLayoutEffect(() => {
    if (!isNeeded) return;
    parts.add(part);
    return () => void parts.delete(part);
  }, [parts, part, isNeeded]);
}
