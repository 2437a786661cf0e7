// Installs what is missing, builds the application and serves it. PORT names another port.
import { execFileSync } from 'node:child_process';
import { connect } from 'node:net';
import { fileURLToPath } from 'node:url';
import { installPackages } from './install.mjs';
import { serve } from './serve.mjs';

/**
 * Whether a program answers at this port, under whichever address browsers take for localhost.
 * @param {number} port
 */
function isTaken(port) {
  const answers = ['127.0.0.1', '::1'].map(
    (host) =>
      new Promise((resolve, reject) => {
        const socket = connect({ port, host }, () => resolve(socket.destroy())).on('error', reject);
      }),
  );
  return Promise.any(answers).then(
    () => true,
    () => false,
  );
}

async function choosePort() {
  const { PORT } = process.env;
  let port = Number(PORT || 4173);
  if (!Number.isInteger(port) || port < 1 || port > 65_535) throw new Error(`PORT is no number of a port: ${PORT}`);
  if (PORT && (await isTaken(port))) throw new Error(`Port ${port} is taken. Name another one in PORT.`);
  while (await isTaken(port)) port++;
  return port;
}

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
try {
  const port = await choosePort();
  installPackages();
  execFileSync('npx', ['vite', 'build', '--logLevel', 'error'], { stdio: 'inherit' });
  const { address } = await serve({ port });
  console.log(`\nQuorvanta runs at ${address}\nCtrl+C ends it.`);
} catch (error) {
  console.error(/** @type {Error} */ (error).message);
  process.exitCode = 1;
}
