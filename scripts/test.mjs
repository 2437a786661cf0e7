// Everything that has to hold, in one run: format and lint, types, unit tests, the production build, and the browser tests
// against that build. Ends with the number of passed and failed tests; each check counts as one.
import { spawn } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { installBrowser } from './browser.mjs';
import { installPackages } from './install.mjs';
import { serve } from './serve.mjs';

/** @typedef {{ passed: number, failed: number }} Result */

/**
 * Runs a tool and shows what it printed once it is done, so that tools running side by side don't mix their lines.
 * @param {string} title
 * @param {string[]} args
 * @param {NodeJS.ProcessEnv} [env]
 * @returns {Promise<boolean>}
 */
function run(title, args, env = {}) {
  const started = performance.now();
  const tool = spawn('npx', args, { env: { ...process.env, ...env } });
  /** @type {Buffer[]} */
  const output = [];
  for (const stream of [tool.stdout, tool.stderr]) stream.on('data', (chunk) => output.push(chunk));
  return new Promise((resolve) => {
    tool.on('close', (code) => {
      const seconds = ((performance.now() - started) / 1000).toFixed(1);
      console.log(`\n== ${title}: ${code === 0 ? 'ok' : 'FAILED'} (${seconds} s)\n${Buffer.concat(output)}`);
      resolve(code === 0);
    });
  });
}

/**
 * What a report counted. A tool that failed without a failed test, or left no report, counts as one failure.
 * @param {boolean} ok
 * @param {string} report
 * @param {(report: any) => Result} count
 * @returns {Promise<Result>}
 */
async function counted(ok, report, count) {
  const { passed, failed } = await readFile(report, 'utf8').then(
    (text) => count(JSON.parse(text)),
    () => ({ passed: 0, failed: 0 }),
  );
  return { passed, failed: ok ? failed : Math.max(failed, 1) };
}

/** @param {boolean} ok */
const check = (ok) => ({ passed: Number(ok), failed: Number(!ok) });

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
installPackages();
const noBrowser = await installBrowser().then(
  () => '',
  (error) => `: ${error.message}`,
);

const reports = await mkdtemp(join(tmpdir(), 'quorvanta-test-'));
const unitReport = join(reports, 'unit.json');
const browserReport = join(reports, 'browser.json');

const [lint, types, unit, build] = await Promise.all([
  run('Format and lint', ['biome', 'check', '--error-on-warnings', '.']),
  run('Types', ['tsc', '--noEmit']),
  run('Unit tests', ['vitest', 'run', '--reporter=default', '--reporter=json', `--outputFile.json=${unitReport}`]),
  run('Production build', ['vite', 'build', '--logLevel', 'warn']),
]);

async function browserTests() {
  // A port of its own: a second run on the same machine, or a server left over from one, must not get in the way.
  const { address, close } = await serve({ port: 0 });
  const env = { TEST_REPORT: browserReport, TEST_URL: address };
  return run('Browser tests', ['playwright', 'test', '--workers=50%'], env).finally(close);
}
const browser = build && !noBrowser && (await browserTests());

/** @type {[string, Result][]} */
const results = [
  ['Format and lint', check(lint)],
  ['Types', check(types)],
  ['Production build', check(build)],
  ['Unit tests', await counted(unit, unitReport, (report) => ({ passed: report.numPassedTests, failed: report.numFailedTests }))],
  [
    `Browser tests${noBrowser}`,
    await counted(browser, browserReport, ({ stats }) => ({ passed: stats.expected, failed: stats.unexpected + stats.flaky })),
  ],
];
await rm(reports, { recursive: true });

for (const [title, { failed }] of results) if (failed > 0) console.log(`FAILED: ${title}`);
const sum = (/** @type {keyof Result} */ key) => results.reduce((total, [, result]) => total + result[key], 0);
console.log(`${sum('passed')} passed, ${sum('failed')} failed`);
process.exitCode = sum('failed') > 0 ? 1 : 0;
