import { type ComponentType, createElement, use } from 'react';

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

const RELOADED = 'quorvanta-reloaded-for-page';

/**
 * After an update the modules of the build that is still open may be gone; the document of the new build knows the new
 * ones. So the first failure reloads the document, and only a second one in a row is the caller's.
 */
async function loadOrReload(load: LoadPage): Promise<ComponentType> {
  try {
    const page = await load();
    sessionStorage.removeItem(RELOADED);
    return page;
  } catch (error) {
    if (!sessionStorage.getItem(RELOADED) && (await isDocumentReachable())) {
      sessionStorage.setItem(RELOADED, '1');
      window.location.reload();
      return new Promise(() => {});
    }
    failed.add(load);
    throw error;
  }
}

/** Without a network and an offline copy a reload would leave nothing at all on the screen. */
async function isDocumentReachable(): Promise<boolean> {
  try {
    return (await fetch(import.meta.env.BASE_URL, { cache: 'no-store' })).ok;
  } catch {
    return false;
  }
}
