import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { VitePWA } from 'vite-plugin-pwa';
import { defineConfig } from 'vitest/config';
import { contentPolicy } from './scripts/contentPolicy.mjs';
import { listsEveryFile } from './scripts/offlineFiles.mjs';
import { preloadApplication } from './scripts/preloadApplication.mjs';
import { watchesStart } from './scripts/watchStart.mjs';

let outDir = 'dist';

export default defineConfig({
  base: process.env.BASE_PATH ?? '/',
  plugins: [
    react(),
    tailwindcss(),
    watchesStart(),
    contentPolicy(),
    preloadApplication(),
    {
      name: 'out-dir',
      configResolved(config) {
        outDir = config.build.outDir;
      },
    },
    VitePWA({
      strategies: 'injectManifest',
      srcDir: 'src',
      filename: 'sw.ts',
      manifest: false,
      injectRegister: false,
      injectManifest: {
        rollupFormat: 'iife',
        globPatterns: ['**/*'],
        maximumFileSizeToCacheInBytes: 50_000_000,
        manifestTransforms: [listsEveryFile(() => outDir)],
      },
    }),
  ],
  // A browser that knows no module preloads loads each file when it is needed.
  build: { target: 'es2022', modulePreload: { polyfill: false } },
  test: { include: ['src/**/*.test.{ts,tsx}'], setupFiles: ['src/testSetup.ts'], testTimeout: 30_000 },
});
