import { readText, removeKey, type TabKey, writeText } from './storage';

/** A part of the application could not be fetched. */
export class NotLoadedError extends Error {}

/**
 * After an update the files of the build that is still open may be gone; the document of the new build knows the new
 * ones. So the first failure reloads the document, and only a second one in a row is the caller's, or the first one where
 * no reload can be noted, or none may be made.
 */
export async function loadOrReload<T>(reloadedFor: TabKey, load: () => Promise<T>, mayReload = () => true): Promise<T> {
  try {
    const part = await load();
    removeKey(reloadedFor);
    return part;
  } catch (error) {
    if (mayReload() && !readText(reloadedFor) && (await isDocumentReachable()) && writeText(reloadedFor, '1')) {
      window.location.reload();
      return new Promise(() => {});
    }
    throw new NotLoadedError(error instanceof Error ? error.message : String(error), { cause: error });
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
