import { readdir } from 'node:fs/promises';
import { relative, resolve, sep } from 'node:path';

const WORKER = 'sw.js';

/**
 * Refuses a build whose offline list is not exactly what the build consists of: a file that is missing there works
 * until the network is gone.
 * @param {() => string} folder where the build is written
 * @returns {import('workbox-build').ManifestTransform}
 */
export function listsEveryFile(folder) {
  return async (manifest) => {
    const root = resolve(folder());
    const entries = await readdir(root, { recursive: true, withFileTypes: true });
    const built = entries
      .filter((entry) => entry.isFile())
      .map((entry) => relative(root, resolve(entry.parentPath, entry.name)).split(sep).join('/'));
    const listed = new Set(manifest.map(({ url }) => url));
    const missing = built.filter((file) => file !== WORKER && !listed.has(file));
    const unknown = [...listed].filter((file) => !built.includes(file));
    if (missing.length + unknown.length > 0)
      throw new Error(`The offline list is wrong. Not in it: ${missing.join(', ')}. Not in the build: ${unknown.join(', ')}.`);
    return { manifest, warnings: [] };
  };
}
