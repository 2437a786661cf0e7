import { type ComponentType, createElement, use } from 'react';
import { loadOrReload } from '../lib/loadOrReload';
import { TAB_KEYS } from '../lib/storage';

type LoadPage = () => Promise<ComponentType>;

const arrivals = new Map<LoadPage, Promise<ComponentType>>();
const failed = new Set<LoadPage>();

/** A page whose module is fetched when it is first shown. */
export function PageModule({ load }: { load: LoadPage }) {
  const arrival = arrivals.get(load) ?? loadPage(load);
  arrivals.set(load, arrival);
  return createElement(use(arrival));
}

/** Lets the pages that could not be fetched be asked for again. */
export function forgetFailedPages(): void {
  for (const load of failed) arrivals.delete(load);
  failed.clear();
}

async function loadPage(load: LoadPage): Promise<ComponentType> {
  try {
    return await loadOrReload(TAB_KEYS.reloadedForPage, load);
  } catch (error) {
    failed.add(load);
    throw error;
  }
}
