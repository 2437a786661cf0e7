import { useState } from 'react';

/** A figure that follows another one until somebody sets it, and again as soon as the other one changes. */
export function useFollowing<T>(source: T): [T, (value: T) => void] {
  const [own, setOwn] = useState<{ value: T; source: T } | null>(null);
  const value = own && Object.is(own.source, source) ? own.value : source;
  return [value, (next) => setOwn({ value: next, source })];
}
