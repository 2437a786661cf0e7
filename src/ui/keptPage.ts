import { createContext, use, useLayoutEffect, useSyncExternalStore } from 'react';
import { type KeptPart, keepPart, keptParts, watchKeptParts } from '../lib/keptParts';

/** The address of the page around. */
export const PagePath = createContext('');

/** Around each of several views that a page shows in turn. */
export const PageView = createContext<string | undefined>(undefined);

/**
 * As long as it is needed, the page outlasts a visit of other pages, and nothing reloads the document. Whatever holds
 * something that is stored nowhere says so here, a clock also how it stands.
 */
export function useKeptPage(isNeeded: boolean, clock?: KeptPart['clock']): void {
  const path = use(PagePath);
  const view = use(PageView);
  useLayoutEffect(() => (isNeeded ? keepPart({ path, view, clock }) : undefined), [path, view, isNeeded, clock]);
}

/** Whether something is typed in this view, or in one within it, that is stored nowhere. */
export function useHoldsTyped(view: string): boolean {
  const path = use(PagePath);
  const holds = () => keptParts().some((part) => part.path === path && part.view?.startsWith(view));
  return useSyncExternalStore(watchKeptParts, holds);
}

/** Whether somebody times something on this page, or has not saved it yet. */
export function useHoldsTimes(): boolean {
  const path = use(PagePath);
  return useSyncExternalStore(watchKeptParts, () => keptParts().some((part) => part.path === path && part.clock));
}
