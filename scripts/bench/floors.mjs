import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';

const source = (/** @type {string} */ name) => fileURLToPath(new URL(name, import.meta.url));

/**
 * Builds what the application is measured against: bare libraries, alone and on a page, and an empty page with a button.
 * @param {string} folder
 */
export async function buildFloors(folder) {
  await build({
    configFile: false,
    logLevel: 'error',
    build: {
      outDir: folder,
      emptyOutDir: true,
      target: 'es2022',
      rolldownOptions: {
        input: { libraries: source('libraries.js'), spreadsheet: source('spreadsheet.js') },
        preserveEntrySignatures: 'strict',
        output: { entryFileNames: '[name].js' },
      },
    },
  });
  await writeFile(join(folder, 'button.html'), '<!doctype html><button style="width: 100%; height: 300px">0</button>');
  // The page's one route is that of the root.
  const script = `<script>history.replaceState(null, '', '/')</script><script type="module" src="/floor/libraries.js"></script>`;
  await writeFile(join(folder, 'libraries.html'), `<!doctype html><title>Libraries</title><body>${script}`);
}
