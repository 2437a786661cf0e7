import type { Noted } from './types';

const NAME = 'quorvanta-held-up-laps';

/** No two that are noted share it. */
export const nameOf = (noted: Noted) =>
  'run' in noted ? `/${encodeURIComponent(noted.run)}/${noted.cycle}/${noted.stepId}` : `/${noted.id}`;

/**
 * Laps that are held up on their way into their steps, and steps into their session. They lie in files beside the database, so
 * that they wait for none of its writes. A second database wouldn't do: Chromium, killed while it writes to two, may throw away
 * both.
 */
export const heldUpLaps = {
  async put(noted: Noted): Promise<void> {
    await (await caches.open(NAME)).put(nameOf(noted), new Response(JSON.stringify(noted)));
  },
  async delete(noted: Noted): Promise<void> {
    await (await caches.open(NAME)).delete(nameOf(noted));
  },
  /** In the order in which they were put there. */
  async read(): Promise<unknown[]> {
    const files = await caches.open(NAME);
    const found = await Promise.all((await files.keys()).map((place) => files.match(place)));
    return Promise.all(found.flatMap((file) => file?.json() ?? []));
  },
  /** Where the connection isn't safe browsers have no such files, and some refuse them: then there are none. */
  async clear(): Promise<void> {
    const areThere = async () => caches.has(NAME);
    if (await areThere().catch(() => false)) await caches.delete(NAME);
  },
};
