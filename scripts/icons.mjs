// Renders the install icons from public/favicon.svg. Run it after changing the drawing: node scripts/icons.mjs
import { execFileSync } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from './chromium.mjs';

const drawing = await readFile('public/favicon.svg', 'utf8');
// Systems cut the maskable icon to their own shape: its ground fills the square, and the mark keeps to the middle.
const maskable = drawing
  .replace('rx="112"', '')
  .replace('id="mark"', 'id="mark" transform="translate(256 256) scale(0.78) translate(-256 -256)"');

const folder = await mkdtemp(join(tmpdir(), 'quorvanta-icons-'));
const files = [];
const browser = await chromium.launch({ executablePath: findChromium() });
for (const [file, size, svg] of /** @type {const} */ ([
  ['icon-192.png', 192, drawing],
  ['icon-512.png', 512, drawing],
  ['icon-512-maskable.png', 512, maskable],
])) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${svg}`);
  files.push(join(folder, file));
  await page.screenshot({ path: files.at(-1), omitBackground: true });
}
await browser.close();
// Every first visit loads them. The browser stores its own noise with each gradient; 256 colours take a sixth of the room.
execFileSync('npx', ['--yes', 'sharp-cli', '-i', ...files, '-o', 'public', '-f', 'png', '--palette', '--effort', '10']);
await rm(folder, { recursive: true });
