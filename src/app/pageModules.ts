import { type ComponentType, createElement, use } from 'react';
import { readText, removeKey, TAB_KEYS, writeText } from '../lib/storage';

type LoadPage = () => Promise<ComponentType>;

const arrivals = new Map<LoadPage, Promise<ComponentType>>();
const failed = new Set<LoadPage>();

/** A page whose module is fetched when it is first shown. */
export function PageModule({ load }: { load: LoadPage }) {
  const arrival = arrivals.get(load) ?? loadOrReload(load);
  arrivals.set(load, arrival);
  return createElement(use(arrival));
}

/** Lets the pages that could not be fetched be asked for again. */
export function forgetFailedPages(): void {
  for (const load of failed) arrivals.delete(load);
  failed.clear();
}

/**
 * After an update the modules of the build that is still open may be gone; the document of the new build knows the new
 * ones. So the first failure reloads the document, and only a second one in a row is the caller's, or the first one where
 * no reload can be noted.
 */
async function loadOrReload(load: LoadPage): Promise<ComponentType> {
  try {
    const page = await load();
    removeKey(TAB_KEYS.reloadedForPage);
    return page;
  } catch (error) {
    if (!readText(TAB_KEYS.reloadedForPage) && (await isDocumentReachable()) && writeText(TAB_KEYS.reloadedForPage, '1')) {
      window.location.reload();
      return new Promise(() => {});
    }
    failed.add(load);
    throw error;
  }
}

const REACH_MS = 4000;

/** Without a network and an offline copy a reload would leave nothing at all on the screen. */
async function isDocumentReachable(): Promise<boolean> {
  try {
    return (await fetch(import.meta.env.BASE_URL, { cache: 'no-store', signal: AbortSignal.timeout(REACH_MS) })).ok;
  } catch {
    return false;
  }
}
