import { atMost } from './atMost';
import { keptParts } from './keptParts';
import { despiteLeaving } from './leaving';
import { readText, removeKey, type TabKey, writeText } from './storage';

/** A part of the application could not be fetched. */
export class NotLoadedError extends Error {
  /** It has gone with an update: the page has to be loaded anew, by its user, as soon as nothing is lost with it. */
  isOutdated = false;

  constructor(
    cause: unknown,
    private readonly reloadedFor: TabKey,
  ) {
    super(cause instanceof Error ? cause.message : String(cause), { cause });
  }

  /** For whoever tells a person of it. Firefox never fetches again what failed once: what they ask for then may reload again. */
  allowReload() {
    removeKey(this.reloadedFor);
  }

  /** The key of what its user can do, in the common texts. */
  get remedy() {
    return this.isOutdated ? 'errorBoundary.reloadPage' : 'errorBoundary.retry';
  }
}

const cutShort = new Set<() => void>();

/** Runs before a reload that comes by itself, until the returned function is called: to tell then what that has cut short. */
export function onOwnReload(run: () => void): () => void {
  cutShort.add(run);
  return () => void cutShort.delete(run);
}

/** Some requests are never answered. */
const ANSWER_MS = 60_000;
const silence = () => new Promise<never>((_, reject) => setTimeout(reject, ANSWER_MS, new Error('Not answered')));

/**
 * After an update the files of the build that is still open may be gone; the document of the new build knows the new
 * ones. So the first failure reloads the document, unless something would be lost with it. A second one in a row is the
 * caller's, and so is the first one where no reload can be noted.
 */
export async function loadOrReload<T>(reloadedFor: TabKey, load: () => Promise<T>): Promise<T> {
  try {
    const part = await despiteLeaving(() => Promise.race([load(), silence()]));
    removeKey(reloadedFor);
    return part;
  } catch (cause) {
    const error = new NotLoadedError(cause, reloadedFor);
    error.isOutdated = !readText(reloadedFor) && (await isDocumentReachable());
    if (error.isOutdated) await atMost(RENEWAL_MS, renewFiles());
    // Asked last: a clock may have been started meanwhile.
    if (error.isOutdated && keptParts().length === 0 && writeText(reloadedFor, '1')) {
      for (const tell of cutShort) tell();
      window.location.reload();
      return new Promise(() => {});
    }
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

const RENEWAL_MS = 10_000;

/** Where a server has answered with a page for a file that it lacked, the browser may keep that for a year. */
async function renewFiles(): Promise<void> {
  const own = performance.getEntriesByType('resource').filter(({ name }) => name.startsWith(window.location.origin));
  await Promise.allSettled(own.map(async ({ name }) => (await fetch(name, { cache: 'no-cache' })).blob()));
}
