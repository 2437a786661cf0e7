import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import { createServer } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { pipeline } from 'node:stream';
import { fileURLToPath } from 'node:url';
import { createGzip } from 'node:zlib';

const TYPES = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.webmanifest': 'application/manifest+json',
};

/**
 * The file that answers an address: the page for every path without a file, nothing for a file that is gone.
 * @param {string} folder
 * @param {string} address
 * @param {string} base
 */
async function fileFor(folder, address, base) {
  const path = decodeURIComponent(new URL(address, 'http://localhost').pathname);
  if (!`${path}/`.startsWith(base)) return null;
  const file = join(folder, normalize(`/${path.slice(base.length)}`));
  const found = await stat(file).catch(() => null);
  if (found?.isFile()) return file;
  return extname(path) ? null : join(folder, 'index.html');
}

/**
 * Serves a built application, compressed where a line is to be spared. Resolves to its address once it answers; port 0 takes
 * any free one.
 * @param {{ folder?: string, port?: number, base?: string, compressed?: boolean }} [options]
 * @returns {Promise<{ address: string, close: () => void }>}
 */
export function serve({ folder = 'dist', port = 4173, base: given = process.env.BASE_PATH ?? '/', compressed = false } = {}) {
  const base = given.replace(/\/?$/, '/');
  const server = createServer(async (request, response) => {
    const file = await fileFor(folder, request.url ?? '/', base).catch(() => null);
    if (!file) {
      response.writeHead(404).end();
      return;
    }
    const type = TYPES[/** @type {keyof typeof TYPES} */ (extname(file))] ?? 'application/octet-stream';
    const named = file.includes(`${join(folder, 'assets')}`);
    const packs = compressed && extname(file) !== '.png';
    response.writeHead(200, {
      'Content-Type': type,
      ...(packs && { 'Content-Encoding': 'gzip' }),
      'Cache-Control': named ? 'public, max-age=31536000, immutable' : 'no-cache',
    });
    // Closes the file also when the browser leaves in the middle of it.
    pipeline([createReadStream(file), ...(packs ? [createGzip()] : []), response], () => {});
  });
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, 'localhost', () => {
      const { port: taken } = /** @type {import('node:net').AddressInfo} */ (server.address());
      resolve({ address: `http://localhost:${taken}${base}`, close: () => server.close() });
    });
  });
}

// node scripts/serve.mjs [port] [folder]
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const [port, folder] = process.argv.slice(2);
  const { address } = await serve({ port: port ? Number(port) : undefined, folder });
  console.log(address);
}
