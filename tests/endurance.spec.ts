import { spawn } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { chromium, expect, type Page, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { go, open, shownLaps, stop, tap } from './helpers';

const failure = (page: Page) => page.getByRole('status').filter({ hasText: 'Fehler' });

/** How many laps the recording in progress, or the one archived last, holds step by step. */
function storedLaps(page: Page, sessionId: number, recording: 'current' | 'archived' = 'current'): Promise<number[]> {
  return page.evaluate(
    async ([id, which]) => {
      const opening = indexedDB.open('dada-db');
      await new Promise((resolve) => opening.addEventListener('success', resolve));
      const reading = opening.result.transaction('steps').objectStore('steps').index('sessionId').getAll(id);
      await new Promise((resolve) => reading.addEventListener('success', resolve));
      opening.result.close();
      type Laps = ({ deltaMs: number } | null)[];
      const steps = reading.result as { nr: number; measurements: Laps; previousRecordings?: Laps[] }[];
      const laps = steps
        .sort((a, b) => a.nr - b.nr)
        .map((step) => (which === 'current' ? step.measurements : step.previousRecordings?.at(-1)));
      return laps.map((slots) => slots?.filter((lap) => lap && lap.deltaMs > 0).length ?? 0);
    },
    [sessionId, recording] as const,
  );
}

/** Lets every write fail as it does on a full disk, or lets them through again. */
function setDiskFull(page: Page, full: boolean) {
  return page.evaluate((isFull) => {
    const stores = window as { realWrites?: [IDBObjectStore['put'], Storage['setItem']] };
    stores.realWrites ??= [IDBObjectStore.prototype.put, Storage.prototype.setItem];
    const [put, setItem] = stores.realWrites;
    const refuse = () => {
      throw new DOMException('The disk is full.', 'QuotaExceededError');
    };
    IDBObjectStore.prototype.put = isFull ? refuse : put;
    Storage.prototype.setItem = isFull ? refuse : setItem;
  }, full);
}

/** A browser with a profile on the disk, which can be killed like any other process; that resolves once it is gone. */
async function startBrowser(profile: string): Promise<{ page: Page; kill: () => Promise<unknown> }> {
  const browser = spawn(findChromium() ?? chromium.executablePath(), [
    '--headless=new',
    '--no-sandbox',
    '--remote-debugging-port=0',
    `--user-data-dir=${profile}`,
    // Its own first page takes seconds to load, and the connection waits for that.
    'about:blank',
  ]);
  const address = await new Promise<string>((resolve, reject) => {
    createInterface(browser.stderr).on('line', (line) => {
      const [, found] = /DevTools listening on (ws:.*)/.exec(line) ?? [];
      if (found) resolve(found);
    });
    browser.once('exit', () => reject(new Error('The browser did not start')));
  });
  const [context] = (await chromium.connectOverCDP(address, { timeout: 0 })).contexts();
  if (!context) throw new Error('The browser has no window');
  const gone = new Promise((resolve) => browser.once('exit', resolve));
  const kill = () => {
    browser.kill('SIGKILL');
    return gone;
  };
  return { page: await context.newPage(), kill };
}

test('every lap shown is there after the browser was killed in the middle of a run, and GO archives the full cycles', async ({
  baseURL,
}) => {
  // Two browsers start in it.
  test.slow();
  const profile = await mkdtemp(join(tmpdir(), 'quorvanta-profile-'));
  let browser = await startBrowser(profile);
  try {
    await open(browser.page, `${baseURL}session/1`);
    await go(browser.page);
    await tap(browser.page, 10);
    // The rows show a lap once it is stored.
    await expect(shownLaps(browser.page)).toHaveCount(2);
    await browser.kill();

    browser = await startBrowser(profile);
    await open(browser.page, `${baseURL}session/1`);
    await expect(shownLaps(browser.page)).toHaveCount(8);
    expect(await storedLaps(browser.page, 1)).toEqual([2, 2, 1, 1, 1, 1, 1, 1]);
    await go(browser.page);
    await expect.poll(() => storedLaps(browser.page, 1, 'archived')).toEqual(Array(8).fill(1));
  } finally {
    await browser.kill();
    await rm(profile, { recursive: true, force: true, maxRetries: 5 });
  }
});

test('two windows work on one session, and each keeps what the other does', async ({ page, context }) => {
  await open(page, '/session/1');
  const other = await context.newPage();
  await open(other, '/session/1');

  await go(page);
  await tap(page, 3);
  const name = other.getByLabel('Name für Schritt 1');
  await name.fill('Zange holen');
  await name.blur();
  await tap(page, 6);
  await expect.poll(() => storedLaps(other, 1)).toEqual([2, 1, 1, 1, 1, 1, 1, 1]);
  await expect(page.getByLabel('Name für Schritt 1')).toHaveValue('Zange holen');

  // Steps that vanish or move there take no other one's laps.
  await other.getByRole('button', { name: 'Schritt 1 löschen' }).click();
  await expect(page.getByText('Schritt 1/7')).toBeVisible();
  await tap(page, 1);
  await expect.poll(() => storedLaps(page, 1)).toEqual([2, 1, 1, 1, 1, 1, 1]);

  // The other window begins a run of its own: this one ends, and its user sees that.
  await go(other);
  const ended = (window: Page) => window.getByRole('status').filter({ hasText: 'an anderer Stelle beendet' });
  await expect(ended(page)).toBeVisible();
  await expect(page.getByRole('button', { name: 'GO', exact: true })).toBeVisible();
  await tap(other, 3);
  await expect.poll(() => storedLaps(page, 1)).toEqual([1, 1, 1, 0, 0, 0, 0]);
  await expect(ended(other)).toBeHidden();
  await expect(failure(other)).toBeHidden();
});

test('what was typed into a field is stored although its tab was closed at once', async ({ page, context }) => {
  const salary = (tab: Page) => tab.getByLabel('Jahresbrutto');
  await open(page, '/session/1');
  await salary(page).fill('71234');
  await page.close();
  const next = await context.newPage();
  await open(next, '/session/1');
  await expect(salary(next)).toHaveValue('71234');
});

test('a full disk is reported at once, and the laps are stored when there is room again', async ({ page }) => {
  await open(page, '/session/1');
  await go(page);
  await tap(page, 2);
  await setDiskFull(page, true);
  await tap(page, 1);
  await expect(failure(page)).toBeVisible();
  await tap(page, 7);
  await setDiskFull(page, false);
  await stop(page);
  await expect.poll(() => storedLaps(page, 1)).toEqual([1, 1, 1, 1, 1, 1, 1, 1]);
});

test('without the key-value store every lap is stored all the same', async ({ page }) => {
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError');
    };
    Object.defineProperty(window, 'localStorage', { get: refuse });
  });
  await open(page, '/session/1');
  await page.getByRole('heading', { name: 'Wo arbeitest du?' }).waitFor();
  await page.keyboard.press('Escape');
  await go(page);
  await tap(page, 3);
  await expect.poll(() => storedLaps(page, 1)).toEqual([1, 1, 1, 0, 0, 0, 0, 0]);
  await expect(failure(page)).toBeHidden();
});

test('a clock that is set back in the middle of a run changes no lap', async ({ page }) => {
  await open(page, '/session/1');
  await go(page);
  await tap(page, 2);
  await page.evaluate(() => {
    const now = Date.now;
    Date.now = () => now() - 86_400_000;
  });
  await tap(page, 2);
  await expect.poll(() => storedLaps(page, 1)).toEqual([1, 1, 1, 1, 0, 0, 0, 0]);
});

test('a backup restored while another window records comes back as it was', async ({ page, context }) => {
  await open(page, '/session/1');
  const other = await context.newPage();
  await open(other);
  const download = other.waitForEvent('download');
  await other.getByRole('button', { name: 'Backup' }).click();
  const backup = await readFile(await (await download).path());
  const backedUp = await storedLaps(page, 1);

  await go(page);
  await tap(page, 3);
  other.on('dialog', (question) => question.accept());
  const chooser = other.waitForEvent('filechooser');
  await other.getByRole('button', { name: 'Wiederherstellen' }).click();
  await (await chooser).setFiles({ name: 'backup.json', mimeType: 'application/json', buffer: backup });
  await expect.poll(() => storedLaps(other, 1).catch(() => [])).toEqual(backedUp);

  await expect(page.getByRole('button', { name: 'GO', exact: true })).toBeVisible();
  expect(await storedLaps(page, 1)).toEqual(backedUp);
  await expect(failure(page)).toBeHidden();
});
