import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  base: process.env.BASE_PATH ?? '/',
  plugins: [react(), tailwindcss()],
  build: { target: 'es2022' },
  test: { include: ['src/**/*.test.{ts,tsx}'], setupFiles: ['src/testSetup.ts'] },
});
