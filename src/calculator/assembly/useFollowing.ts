import { useState } from 'react';
import { useKeptPage } from '../../ui/keptPage';

/** A figure that follows another one until somebody sets it, and again as soon as the other one changes. */
export function useFollowing<T>(source: T): [T, (value: T) => void] {
  const [own, setOwn] = useState<{ value: T; source: T } | null>(null);
  // Given up for good: the other figure may come back to what it was.
  if (own && !Object.is(own.source, source)) setOwn(null);
  useKeptPage(own !== null && !Object.is(own.value, source));
  return [own ? own.value : source, (next) => setOwn({ value: next, source })];
}
