import type { Lap } from './types';

const NAME = 'quorvanta-held-up-laps';

const placeOf = ({ run, cycle, stepId }: Lap) => `/${encodeURIComponent(run)}/${cycle}/${stepId}`;

/**
 * Laps that are held up on their way into their steps. They lie in files beside the database, so that they wait for none of its
 * writes. A second database wouldn't do: Chromium, killed while it writes to two, may throw away both.
 */
export const heldUpLaps = {
  async put(lap: Lap): Promise<void> {
    await (await caches.open(NAME)).put(placeOf(lap), new Response(JSON.stringify(lap)));
  },
  async delete(lap: Lap): Promise<void> {
    await (await caches.open(NAME)).delete(placeOf(lap));
  },
  /** In the order in which they were put there. */
  async read(): Promise<Lap[]> {
    const files = await caches.open(NAME);
    const found = await Promise.all((await files.keys()).map((place) => files.match(place)));
    return Promise.all(found.flatMap((file) => file?.json() ?? []));
  },
  /** Browsers have such files only where the connection is safe. */
  async clear(): Promise<void> {
    if ('caches' in globalThis) await caches.delete(NAME);
  },
};
