import { type ComponentType, createElement, use } from 'react';
import { awaited } from '../lib/awaited';
import { loadOrReload, NotLoadedError } from '../lib/loadOrReload';
import { TAB_KEYS } from '../lib/storage';

type LoadPart<P> = () => Promise<ComponentType<P>>;

const arrivals = new Map<unknown, Promise<unknown>>();
const failed = new Map<unknown, unknown>();

/** A page, or a part of one, whose module is fetched when it is first shown. It suspends until then. */
export function FetchedPart<P extends object>({ load, ...props }: { load: LoadPart<P> } & P) {
  const arrival = (arrivals.get(load) ?? loadPart(load)) as Promise<ComponentType<object>>;
  arrivals.set(load, arrival);
  return createElement(use(arrival), props);
}

/** Lets the parts that could not be fetched be asked for again. */
export function forgetFailedParts(): void {
  for (const [load, error] of failed) {
    arrivals.delete(load);
    if (error instanceof NotLoadedError) error.allowReload();
  }
  failed.clear();
}

async function loadPart<P>(load: LoadPart<P>): Promise<ComponentType<P>> {
  try {
    return await awaited(loadOrReload(TAB_KEYS.reloadedForPage, load));
  } catch (error) {
    failed.set(load, error);
    throw error;
  }
}
