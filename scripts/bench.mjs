// How fast the built application is, each figure against a floor measured in the same run: times alone would tell more
// about the machine than about the application. Both sides take turns, and their medians are compared.
import { execFileSync } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import { chromium } from '@playwright/test';
import { buildFloors } from './bench/floors.mjs';
import {
  catchDownloads,
  fill,
  prepare,
  readCells,
  timeBareStore,
  timeLibrary,
  timeStores,
  timeTouches,
  timeWorkbook,
} from './bench/inPage.mjs';
import { installBrowser } from './browser.mjs';
import { findChromium } from './chromium.mjs';
import { serve } from './serve.mjs';

/** @typedef {import('@playwright/test').Page} Page */
/** @typedef {{ value: number, floor: number }} Result */

const TOUCHES = 60;
/** A tap of a finger rests on the glass for about a tenth of a second. */
const TOUCH_MS = 100;
const LOADS = 15;
const WORKBOOKS = 15;
const LARGE = { sessions: 1, steps: 150, cycles: 50, recordings: 0 };

const PHONE = {
  viewport: { width: 390, height: 844 },
  hasTouch: true,
  isMobile: true,
  serviceWorkers: /** @type {const} */ ('block'),
};

/** @param {number[]} values */
function median(values) {
  return [...values].sort((a, b) => a - b)[values.length >> 1] ?? Number.NaN;
}

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
await installBrowser();
const folder = await mkdtemp(join(tmpdir(), 'quorvanta-bench-'));
execFileSync('npx', ['vite', 'build', '--outDir', folder, '--logLevel', 'error', '--bypass-lock'], {
  stdio: ['ignore', 'ignore', 'inherit'],
});
await buildFloors(join(folder, 'floor'));
const { address, close } = await serve({ folder, port: 0, base: '/' });
const browser = await chromium.launch({ executablePath: findChromium() });

/**
 * A page on a device of its own that holds these sessions, or the demo data.
 * @param {Parameters<typeof fill>[0]} [size]
 */
async function device(size) {
  const page = await (await browser.newContext({ ...PHONE, baseURL: address })).newPage();
  await page.addInitScript(prepare);
  await page.goto('/');
  await page.locator('ul a[href^="/session/"]').first().waitFor();
  if (size) await page.evaluate(fill, size);
  return page;
}

/** A page with nothing but a button. */
async function bare() {
  const page = await (await browser.newContext({ ...PHONE, baseURL: address })).newPage();
  await page.goto('/floor/button.html');
  return page;
}

/**
 * How long a page takes from the first byte until all of this is drawn.
 * @param {Page} page
 * @param {string} path
 * @param {string[]} selectors
 */
async function load(page, path, selectors) {
  await page.goto(path, { waitUntil: 'commit' });
  return page.evaluate((all) => /** @type {any} */ (window).ready(all), selectors);
}

/**
 * @param {Page} page
 * @param {Page} floor
 * @param {string} path
 * @param {string[]} selectors
 * @returns {Promise<Result>}
 */
async function compareLoads(page, floor, path, selectors) {
  const values = [];
  const floors = [];
  for (let i = 0; i < LOADS; i++) {
    floors.push(await load(floor, path, selectors));
    values.push(await load(page, path, selectors));
  }
  return { value: median(values), floor: median(floors) };
}

/**
 * Gives what touches the page at this place, as long as a finger does.
 * @param {Page} page
 * @param {number} x
 * @param {number} y
 */
async function finger(page, x, y) {
  const devtools = await page.context().newCDPSession(page);
  return async () => {
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
    await page.waitForTimeout(TOUCH_MS);
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };
}

/** @returns {Promise<{ touch: Result, store: Result }>} */
async function measureLaps() {
  const page = await device(LARGE);
  const [empty, idle] = [await bare(), await bare()];
  await empty.evaluate(timeTouches, 'button');
  await empty.evaluate(() => {
    const button = document.querySelector('button');
    button?.addEventListener('pointerup', () => {
      button.textContent = String(Number(button.textContent) + 1);
    });
  });

  await page.goto('/session/1');
  await page.getByRole('button', { name: 'GO', exact: true }).tap();
  const surface = page.locator('button.recorder-surface');
  await surface.waitFor();
  await page.evaluate(timeTouches, 'button.recorder-surface');
  await page.evaluate(timeStores);
  const { x, y } = /** @type {{ x: number, y: number }} */ (await surface.boundingBox());
  const fingers = [await finger(empty, x + 100, y + 50), await finger(page, x + 100, y + 50)];
  const stores = () =>
    page.evaluate(() => /** @type {{ times: number[], step: unknown }} */ (/** @type {any} */ (window).stores));
  const bareStores = [];
  for (let i = 0; i < TOUCHES; i++) {
    for (const touch of fingers) {
      await touch();
      // A frame more or less: at even distances all touches could fall shortly before a frame, or all behind one.
      await page.waitForTimeout(200 + Math.random() * 17);
    }
    bareStores.push(await idle.evaluate(timeBareStore, (await stores()).step));
  }
  await page.waitForTimeout(500);
  const touches = (/** @type {Page} */ of) => of.evaluate(() => /** @type {number[]} */ (/** @type {any} */ (window).touches));
  return {
    touch: { value: median(await touches(page)), floor: median(await touches(empty)) },
    store: { value: median((await stores()).times), floor: median(bareStores) },
  };
}

/** @returns {Promise<Result>} */
async function measureWorkbook() {
  const page = await device({ ...LARGE, recordings: 9 });
  const empty = await bare();
  await page.goto('/session/1');
  await page.evaluate(catchDownloads);
  const takeTurn = async () => {
    await page.getByRole('button', { name: 'Aufnahme exportieren' }).tap();
    const took = await page.evaluate(timeWorkbook);
    await page
      .getByRole('dialog')
      .filter({ has: page.locator('button.btn-primary') })
      .waitFor({ state: 'detached' });
    return took;
  };
  await takeTurn();
  const cells = await page.evaluate(readCells);
  const values = [];
  const floors = [];
  for (let i = 0; i < WORKBOOKS; i++) {
    values.push(await takeTurn());
    await empty.reload();
    floors.push(await empty.evaluate(timeLibrary, cells));
  }
  return { value: median(values), floor: median(floors) };
}

/** @returns {Promise<Result>} */
async function measureWeight() {
  const page = await (await browser.newContext({ ...PHONE, baseURL: address })).newPage();
  await page.addInitScript(prepare);
  const compressed = async (/** @type {string} */ file) => gzipSync(await readFile(join(folder, file)), { level: 9 }).length;
  /** @type {string[]} */
  const files = [];
  page.on('request', (request) => {
    if (['script', 'stylesheet'].includes(request.resourceType())) files.push(new URL(request.url()).pathname);
  });
  await load(page, '/', HOME);
  const sizes = await Promise.all(files.map(compressed));
  return { value: sizes.reduce((sum, size) => sum + size, 0) / 1024, floor: (await compressed('floor/libraries.js')) / 1024 };
}

const HOME = ['ul a[href^="/session/"]', 'main section a[href^="/session/"]'];
const ANALYSIS = ['main section [role=img]'];

/**
 * @param {string} what
 * @param {string} floor
 * @param {number} reach
 * @param {Result} result
 * @param {string} [unit]
 */
function row(what, floor, reach, { value, floor: least }, unit = 'ms') {
  const ratio = value / least;
  const measured = `${value.toFixed(1)} ${unit}`;
  return [what, floor, measured, `${least.toFixed(1)} ${unit}`, ratio.toFixed(2), `${reach}${ratio > reach ? ' missed' : ''}`];
}

/** @param {string[][]} rows */
function print(rows) {
  const widths = rows[0]?.map((_, column) => Math.max(...rows.map((cells) => cells[column]?.length ?? 0))) ?? [];
  for (const cells of rows) console.log(cells.map((cell, column) => cell.padEnd(widths[column] ?? 0)).join('  '));
}

try {
  const { touch, store } = await measureLaps();
  const many = await device({ ...LARGE, sessions: 2000, steps: 3, cycles: 3 });
  const few = await device({ ...LARGE, sessions: 20, steps: 3, cycles: 3 });
  const home = await compareLoads(many, few, '/', HOME);
  const analysis = await compareLoads(await device({ ...LARGE, recordings: 9 }), await device(), '/analysis', ANALYSIS);
  print([
    ['what', 'floor', 'measured', 'floor takes', 'ratio', 'reach'],
    row('touch to next step shown, 150 steps × 50 cycles stored', 'an empty button on an empty page', 2, touch),
    row('lap taken to lap safely stored', 'an idle page putting the same bytes into a bare database', 2, store),
    row('home page ready with 2,000 sessions', 'the same with 20', 1.5, home),
    row('analysis page ready, 150 steps × 50 cycles × 10', 'the same with the demo data', 3, analysis),
    row('workbook of that session', 'the spreadsheet library writing the same cells', 1.3, await measureWorkbook()),
    row('scripts and styles until the home page stands', 'the four libraries alone', 2, await measureWeight(), 'KB'),
  ]);
} finally {
  await browser.close();
  close();
  await rm(folder, { recursive: true });
}
