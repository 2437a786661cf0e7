import { useEffect, useState } from 'react';

type FurtherParts = typeof import('./furtherParts');

/** The first page has the line and the processor to itself for this long. */
const HEAD_START_MS = 1000;

let arrived: FurtherParts | undefined;

export async function loadFurtherParts(): Promise<FurtherParts> {
  arrived = await import('./furtherParts');
  return arrived;
}

/** What stands around the pages and comes with the further parts; undefined until they are there. `needed` asks for them at once. */
export function useFurtherParts(needed: boolean): FurtherParts | undefined {
  const [parts, setParts] = useState(arrived);
  useEffect(() => {
    if (parts) return;
    const timer = setTimeout(() => void loadFurtherParts().then(setParts, () => {}), needed ? 0 : HEAD_START_MS);
    return () => clearTimeout(timer);
  }, [parts, needed]);
  return parts;
}
