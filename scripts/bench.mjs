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
  timeBareStores,
  timeLibrary,
  timeStores,
  timeTap,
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
const TAPS = 11;
/** After this long a page has drawn and fetched what comes behind its first picture. */
const REST_MS = 2500;
const FIRST_VISITS = 7;
/** 1.6 Mbit/s, 150 ms a round trip. */
const SLOW_LINE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 200_000 };
const SLOW_PROCESSOR = 4;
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
 * @param {number} rounds
 * @param {() => Promise<number>} measure
 * @param {() => Promise<number>} measureFloor
 * @returns {Promise<Result>}
 */
async function compare(rounds, measure, measureFloor) {
  const values = [];
  const floors = [];
  for (let i = 0; i < rounds; i++) {
    floors.push(await measureFloor());
    values.push(await measure());
  }
  return { value: median(values), floor: median(floors) };
}

/**
 * @param {Page} page
 * @param {Page} floor
 * @param {string} path
 * @param {string[]} selectors
 */
function compareLoads(page, floor, path, selectors) {
  return compare(
    LOADS,
    () => load(page, path, selectors),
    () => load(floor, path, selectors),
  );
}

/**
 * Taps from a page that has come to rest.
 * @param {Page} page
 * @param {string} path
 * @param {string[]} selectors what is tapped, and what is to be seen then
 */
async function tap(page, path, selectors) {
  await load(page, path, selectors.slice(0, 1));
  await page.waitForTimeout(REST_MS);
  return page.evaluate(timeTap, selectors);
}

/** @returns {Promise<{ open: Result, go: Result }>} */
async function measureSession() {
  const large = { ...LARGE, recordings: 9 };
  const small = { ...LARGE, steps: 5, cycles: 5 };
  const [page, floor] = [await device(large), await device(small)];
  const open = (/** @type {Page} */ of) => tap(of, '/', ['ul a[href^="/session/"]', 'main ol li']);
  const go = async (/** @type {Page} */ of, /** @type {typeof large} */ size) => {
    // The last GO has archived what is to be archived again.
    await of.goto('/floor/button.html');
    await of.evaluate(fill, size);
    return tap(of, '/session/1', ['main .btn-go', 'button.recorder-surface']);
  };
  return {
    open: await compare(
      TAPS,
      () => open(page),
      () => open(floor),
    ),
    go: await compare(
      TAPS,
      () => go(page, large),
      () => go(floor, small),
    ),
  };
}

/** @returns {Promise<Result>} */
async function measureFirstVisit() {
  const host = await serve({ folder, port: 0, base: '/', compressed: true });
  const visit = async (/** @type {string} */ path, /** @type {string[]} */ selectors) => {
    const context = await browser.newContext({ ...PHONE, baseURL: host.address });
    const page = await context.newPage();
    await page.addInitScript(prepare);
    const devtools = await context.newCDPSession(page);
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOW_PROCESSOR });
    await devtools.send('Network.enable');
    await devtools.send('Network.emulateNetworkConditions', SLOW_LINE);
    const took = await load(page, path, selectors);
    await context.close();
    return took;
  };
  const result = await compare(
    FIRST_VISITS,
    () => visit('/', HOME),
    () => visit('/floor/libraries.html', ['a']),
  );
  host.close();
  return result;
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

/**
 * Starts the recorder of this page and gives the finger that taps it.
 * @param {Page} page
 * @param {string} path
 */
async function record(page, path) {
  await page.goto(path);
  await page.getByRole('button', { name: 'GO', exact: true }).tap();
  const surface = page.locator('button.recorder-surface');
  await surface.waitFor();
  const { x, y } = /** @type {{ x: number, y: number }} */ (await surface.boundingBox());
  return finger(page, x + 100, y + 50);
}

/** @returns {Promise<{ touch: Result, store: Result }>} */
async function measureLaps() {
  const [page, stopwatch, empty] = [await device(LARGE), await device(LARGE), await bare()];
  const fingers = [await finger(empty, 100, 50), await record(page, '/session/1'), await record(stopwatch, '/times')];
  await empty.evaluate(() => {
    const button = document.querySelector('button');
    button?.addEventListener('pointerup', () => {
      button.textContent = String(Number(button.textContent) + 1);
    });
  });
  await empty.evaluate(timeTouches, 'button');
  await page.evaluate(timeTouches, 'button.recorder-surface');
  await page.evaluate(timeStores);
  await stopwatch.evaluate(timeBareStores);
  for (let i = 0; i < TOUCHES; i++) {
    for (const touch of fingers) {
      await touch();
      // A frame more or less: at even distances all touches could fall shortly before a frame, or all behind one.
      await page.waitForTimeout(200 + Math.random() * 17);
    }
  }
  await page.waitForTimeout(500);
  const times = async (/** @type {Page} */ of, /** @type {'touches' | 'stores'} */ name) =>
    median(await of.evaluate((list) => /** @type {number[]} */ (/** @type {any} */ (window)[list]), name));
  return {
    touch: { value: await times(page, 'touches'), floor: await times(empty, 'touches') },
    store: { value: await times(page, 'stores'), floor: await times(stopwatch, 'stores') },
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
  return compare(WORKBOOKS, takeTurn, async () => {
    await empty.reload();
    return empty.evaluate(timeLibrary, cells);
  });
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
  const { open, go } = await measureSession();
  print([
    ['what', 'floor', 'measured', 'floor takes', 'ratio', 'reach'],
    row('touch to next step shown, 150 steps × 50 cycles stored', 'an empty button on an empty page', 1.5, touch),
    row('lap taken to lap safely stored', 'the same tap on the stopwatch, with a bare database', 1.25, store),
    row('home page ready with 2,000 sessions', 'the same with 20', 1.2, home),
    row('session opened, 150 steps × 50 cycles × 10', 'the same with 5 steps × 5 cycles', 5, open),
    row('GO there to the recorder', 'the same with 5 steps × 5 cycles', 2, go),
    row('analysis page ready, 150 steps × 50 cycles × 10', 'the same with the demo data', 1.5, analysis),
    row('workbook of that session', 'the spreadsheet library writing the same cells', 1.3, await measureWorkbook()),
    row('first visit on a slow phone and line', 'the four libraries alone', 2, await measureFirstVisit()),
    row('scripts and styles until the home page stands', 'the four libraries alone', 1.6, await measureWeight(), 'KB'),
  ]);
} finally {
  await browser.close();
  close();
  await rm(folder, { recursive: true });
}
