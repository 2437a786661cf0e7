import { useEffect, useState } from 'react';
import { loadOrReload } from '../lib/loadOrReload';
import { TAB_KEYS } from '../lib/storage';

type FurtherParts = typeof import('./furtherParts');

/** The first page has the line and the processor to itself for this long. */
const HEAD_START_MS = 1000;
const RETRY_MS = 3000;

let arrived: FurtherParts | undefined;

export async function loadFurtherParts(): Promise<FurtherParts> {
  arrived = await import('./furtherParts');
  return arrived;
}

async function tryTwice(): Promise<FurtherParts> {
  try {
    return await loadFurtherParts();
  } catch {
    await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    return loadFurtherParts();
  }
}

/** For whoever can wait. Firefox never fetches again what failed once, as long as the document stands: then that is loaded anew. */
export const awaitFurtherParts = () => loadOrReload(TAB_KEYS.reloadedForParts, tryTwice);

/** What stands around the pages and comes with the further parts; undefined until they are there. `needed` asks for them at once. */
export function useFurtherParts(needed: boolean): FurtherParts | undefined {
  const [parts, setParts] = useState(arrived);
  useEffect(() => {
    if (parts) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const loadAfter = (ms: number) => {
      timer = setTimeout(() => void awaitFurtherParts().then(setParts, () => timer && loadAfter(RETRY_MS)), ms);
    };
    loadAfter(needed ? 0 : HEAD_START_MS);
    return () => {
      clearTimeout(timer);
      timer = undefined;
    };
  }, [parts, needed]);
  return parts;
}
