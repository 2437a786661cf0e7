import { type ComponentType, createElement, use } from 'react';
import { loadOrReload } from '../lib/loadOrReload';
import { TAB_KEYS } from '../lib/storage';

type LoadPart<P> = () => Promise<ComponentType<P>>;

const arrivals = new Map<unknown, Promise<unknown>>();
const failed = new Set<unknown>();

/** A page, or a part of one, whose module is fetched when it is first shown. It suspends until then. */
export function FetchedPart<P extends object>({ load, ...props }: { load: LoadPart<P> } & P) {
  const arrival = (arrivals.get(load) ?? loadPart(load)) as Promise<ComponentType<object>>;
  arrivals.set(load, arrival);
  return createElement(use(arrival), props);
}

/** Lets the parts that could not be fetched be asked for again. */
export function forgetFailedParts(): void {
  for (const load of failed) arrivals.delete(load);
  failed.clear();
}

async function loadPart<P>(load: LoadPart<P>): Promise<ComponentType<P>> {
  try {
    return await loadOrReload(TAB_KEYS.reloadedForPage, load);
  } catch (error) {
    failed.add(load);
    throw error;
  }
}
