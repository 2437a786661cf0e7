// Installs what is missing, builds the application and serves it. PORT names another port.
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { installPackages } from './install.mjs';
import { serve } from './serve.mjs';

const PORTS_TO_TRY = 20;

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
installPackages();
execFileSync('npx', ['vite', 'build', '--logLevel', 'error'], { stdio: 'inherit' });

/** @param {number} port */
async function serveFrom(port, tries = process.env.PORT ? 1 : PORTS_TO_TRY) {
  try {
    return (await serve({ port })).address;
  } catch (error) {
    if (tries > 1 && /** @type {NodeJS.ErrnoException} */ (error).code === 'EADDRINUSE') return serveFrom(port + 1, tries - 1);
    throw error;
  }
}

console.log(`\nQuorvanta runs at ${await serveFrom(Number(process.env.PORT ?? 4173))}\nCtrl+C ends it.`);
