/*
 * Runs the tests against a single address, which is the base URL of the pages, what the web server
 * is awaited at and, through its port, the name of the results folder.
 */
import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.mjs';

/** TEST_URL names a server that runs already; without it the tests serve the build in dist/ themselves. */
const url = process.env.TEST_URL ?? 'http://localhost:4179/';

/**
 * With the default address the results go to test-results/4179; an address that names no port
 * gives an empty string there, so the folder becomes test-results/run.
 */
export default defineConfig({
  testDir: 'tests',
  outputDir: `test-results/${new URL(url).port || 'run'}`,
  fullyParallel: true,
  workers: process.env.CI ? 4 : 2,
  forbidOnly: Boolean(process.env.CI),
  timeout: 120_000,
  expect: { timeout: 20_000 },
  reporter: [['list'], ...(process.env.TEST_REPORT ? ([['json', { outputFile: process.env.TEST_REPORT }]] as const) : [])],
  use: {
    baseURL: url,
    locale: 'de-DE',
    timezoneId: 'Europe/Berlin',
    serviceWorkers: 'block',
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findChromium() },
  },
  webServer: process.env.TEST_URL ? undefined : { command: 'node scripts/serve.mjs 4179', url, reuseExistingServer: false },
});
