import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { findChromium } from './chromium.mjs';

/**
 * @param {string} command
 * @param {string[]} args
 */
function succeeds(command, ...args) {
  try {
    execFileSync(command, args, { stdio: 'inherit' });
    return true;
  } catch {
    return false;
  }
}

/** Makes sure that the browser tests find a Chromium: the system's, or the test kit's own. */
export async function installBrowser() {
  const { chromium } = await import('@playwright/test');
  const found = () => findChromium() ?? (existsSync(chromium.executablePath()) ? chromium.executablePath() : undefined);
  if (found()) return;
  if (process.getuid?.() === 0 && succeeds('apt-get', 'update') && succeeds('apt-get', 'install', '-y', 'chromium') && found())
    return;
  if (succeeds('npx', 'playwright', 'install', 'chromium') && found()) return;
  throw new Error('The browser tests need a Chromium. Install one and name it in CHROMIUM_PATH, or put it on PATH.');
}
