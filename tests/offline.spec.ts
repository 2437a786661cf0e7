/*
 * Checks that the built application works on without a network and how it moves to a new build.
 * Most tests serve a private copy of a build from a temporary folder, so they can change its files
 * while the browser is using them. takenOver stands between loading and going offline: only a page
 * with a controlling service worker gets answers without a network. Closing the server and
 * deleting the folder sit in a finally block, so a failed check leaves nothing behind.
 */
import { execFile } from 'node:child_process';
import { cp, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, type Page, test } from '@playwright/test';
import { serve } from '../scripts/serve.mjs';
import { go, open, tap } from './helpers';

test.use({ serviceWorkers: 'allow' });

/** Waits until the whole application lies on the device and answers for this page. */
async function takenOver(page: Page) {
  await page.evaluate(async () => {
    await navigator.serviceWorker.ready;
    // An active worker need not control this page yet; until it does, requests go past it.
    while (!navigator.serviceWorker.controller) await new Promise((resolve) => setTimeout(resolve, 50));
  });
}

test('after one visit every address and every language opens without a network', async ({ page, context }) => {
  await open(page);
  await takenOver(page);
  await context.setOffline(true);
  for (const path of ['/', '/session/1', '/calculator', '/coaching', '/analysis', '/times', '/privacy', '/terms']) {
    // goto asks for a whole new document each time, so the worker has to answer for the address
    // itself.
    await page.goto(path);
    await expect(page.locator('#main-content')).toBeVisible();
    await expect(page.getByRole('alert')).toHaveCount(0);
  }
  await page.getByRole('button', { name: 'Language' }).click();
  // Chosen while offline, so its texts must already be on the device.
  await page.getByRole('button', { name: /Magyar/ }).click();
  await expect(page.locator('html')).toHaveAttribute('lang', 'hu');
  await expect(page.getByRole('navigation')).toContainText('Felvételek');
});

test('a new build takes over without touching the open page, and downloads only what changed', async ({ page, context }) => {
  const folder = await mkdtemp(join(tmpdir(), 'quorvanta-build-'));
  await cp(process.env.TEST_FOLDER ?? 'dist', folder, { recursive: true });
  // Port 0 lets the system pick a free one.
  const { address, close } = await serve({ folder, port: 0, base: '/' });
  try {
    await open(page, `${address}times`);
    await takenOver(page);
    await go(page);
    for (const next of ['2/5', '3/5']) {
      await tap(page, 1);
      await expect(page.getByText(`Schritt ${next}`)).toBeVisible();
    }

    // Both later versions start from this text. In the first, $& puts back the matched start of an
    // entry behind the added one.
    const worker = await readFile(join(folder, 'sw.js'), 'utf8');
    // The server lacks a file yet, and answers with the page.
    await writeFile(join(folder, 'sw.js'), worker.replace('{"revision"', '{"revision":null,"url":"late"},$&'));
    const end = await page.evaluate(async () => {
      const { installing } = (await (await navigator.serviceWorker.ready).update()) as ServiceWorkerRegistration;
      while (!['redundant', 'activated'].includes(installing?.state ?? ''))
        await new Promise((resolve) => setTimeout(resolve, 50));
      return installing?.state;
    });
    // A worker whose install fails becomes redundant, and the old one stays in charge.
    expect(end).toBe('redundant');

    const downloaded: string[] = [];
    // Listens on the context, as the worker's own requests do not belong to the page, and only
    // now, so the failed attempt is not counted.
    context.on('request', (request) => downloaded.push(new URL(request.url()).pathname));
    const document = await readFile(join(folder, 'index.html'), 'utf8');
    await writeFile(join(folder, 'index.html'), document.replace('<title>Quorvanta', '<title>Next build'));
    const next = worker.replace(/("?revision"?:\s*)"[0-9a-f]{32}"(,\s*"?url"?:\s*"index\.html")/, `$1"${'0'.repeat(32)}"$2`);
    // replace returns the text unchanged if the pattern misses, and then no update would come.
    expect(next).not.toBe(worker);
    // Written after index.html, so the new worker can't fetch the old page.
    await writeFile(join(folder, 'sw.js'), next);
    await page.evaluate(async () => {
      // Listening starts before the update, or the change could slip by.
      const changed = new Promise((resolve) => navigator.serviceWorker.addEventListener('controllerchange', resolve));
      await (await navigator.serviceWorker.ready).update();
      await changed;
    });

    expect(downloaded.filter((path) => path !== '/sw.js')).toEqual(['/index.html']);
    await expect(page.getByText('Schritt 3/5')).toBeVisible();
    await tap(page, 1);
    await expect(page.getByText('Schritt 4/5')).toBeVisible();
    await page.reload();
    await expect(page).toHaveTitle('Next build');
  } finally {
    close();
    await rm(folder, { recursive: true });
  }
});

for (const [missing, path, heading] of [
  ['common', '', 'Sessions'],
  ['furtherParts', 'analysis', 'Analyse'],
] as const) {
  test(`the page comes although the browser keeps a wrong answer in the place of ${missing}`, async ({ page }) => {
    const built = join(process.env.TEST_FOLDER ?? 'dist', 'assets');
    const files = (await readdir(built)).filter((file) => file.startsWith(`${missing}-`) && file.endsWith('.js'));
    const folder = await mkdtemp(join(tmpdir(), 'quorvanta-build-'));
    await cp(join(built, '..'), folder, { recursive: true });
    for (const file of files) await writeFile(join(folder, 'assets', file), 'Please log in');
    const { address, close } = await serve({ folder, port: 0, base: '/' });
    try {
      const answer = page.waitForEvent('requestfinished', (request) => request.url().includes(`/${missing}-`));
      await page.goto(address + path, { waitUntil: 'commit' });
      await answer;
      // Only once the wrong answer has arrived do the right files return; from then on just the
      // browser's copy is wrong.
      await cp(built, join(folder, 'assets'), { recursive: true });
      await expect(page.getByRole('heading', { name: heading, exact: true })).toBeVisible();
    } finally {
      close();
      await rm(folder, { recursive: true });
    }
  });
}

test('in a sub-folder the home page, too, is reloaded without a network', async ({ page, context }) => {
  const folder = await mkdtemp(join(tmpdir(), 'quorvanta-build-'));
  const options = ['--outDir', folder, '--emptyOutDir', '--logLevel', 'error', '--bypass-lock'];
  // Spreading the environment keeps PATH, without which npx would not be found.
  await promisify(execFile)('npx', ['vite', 'build', ...options], { env: { ...process.env, BASE_PATH: '/lean/' } });
  const { address, close } = await serve({ folder, port: 0, base: '/lean/' });
  try {
    // A worker for /lean/ does not cover /lean, so the address must gain its slash before anything
    // is tried offline.
    await open(page, address.replace(/\/$/, ''));
    await expect(page).toHaveURL(address);
    await page.reload();
    await takenOver(page);
    await context.setOffline(true);
    await page.getByRole('link', { name: 'Analyse' }).click();
    await expect(page).toHaveURL(`${address}analysis`);
    await page.getByRole('link', { name: 'Aufnahmen' }).click();
    await page.reload();
    await expect(page.getByRole('heading', { name: 'Sessions' })).toBeVisible();
  } finally {
    close();
    await rm(folder, { recursive: true });
  }
});
