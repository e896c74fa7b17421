import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import pkg from './package.json' with { type: 'json' }
import { chunkGroups } from './scripts/chunk-groups.ts'
import { licenses } from './scripts/licenses.ts'
import { precompress } from './scripts/precompress.ts'
import { translations } from './scripts/translations.ts'
import { launchOptions } from './scripts/launch-options.ts'

// The web page and the phone app are two builds: `vite build` and `vite build --mode phone`.
export default defineConfig(({ mode }) => ({
  // The server hosts the web build under its own path; the phone build loads its files relative to its page.
  base: mode === 'phone' ? './' : '/static/occupant/',
  publicDir: 'static',
  // Only Vue Test Utils needs the Options API.
  plugins: [
    vue({ features: { optionsAPI: mode === 'test' } }),
    translations(),
    licenses(),
    mode === 'production' && precompress(),
  ],
  server: { watch: { ignored: ['**/dist/**', '**/shots/**'] } },
  build: {
    outDir: mode === 'phone' ? 'dist/phone' : 'dist/web',
    target: ['es2022', 'safari15.4'],
    sourcemap: true,
    manifest: 'manifest.json',
    modulePreload: { polyfill: false },
    // Images stay separate, cacheable files; only the smallest are inlined.
    assetsInlineLimit: 512,
    rolldownOptions: {
      checks: {
        // The home page is deliberately imported both statically (for the first chunk) and dynamically (by its route).
        ineffectiveDynamicImport: false,
        // On a busy machine, compressing is reported as a slow plugin.
        bundlerTimings: false,
      },
      output: {
        codeSplitting: { groups: chunkGroups },
      },
    },
  },
  test: {
    // An end-to-end test keeps about two cores busy. With a worker per core, tests come close to their timeouts.
    maxWorkers: '50%',
    projects: [
      // Logic, and views without layout.
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['src/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
          environment: 'jsdom',
          // Loads jsdom once per worker and still isolates the test files: five times faster.
          pool: 'vmForks',
          // A page is compiled when a test first opens it, which is slow on a busy machine.
          testTimeout: 20_000,
        },
      },
      // The demo building and the tools.
      {
        extends: true,
        test: { name: 'demo', include: ['demo/**/*.test.ts', 'scripts/**/*.test.ts'], testTimeout: 20_000 },
      },
      // Single components that need layout, focus or pointers, inside Chromium.
      {
        extends: true,
        // Pre-bundles all dependencies: if Vite discovers one late, it reloads the running test.
        optimizeDeps: { include: Object.keys(pkg.dependencies).filter(name => !name.startsWith('@fontsource')) },
        test: {
          name: 'component',
          include: ['src/**/*.browser.test.ts'],
          browser: {
            enabled: true,
            headless: true,
            // Must fit Playwright's page of 1280 x 720: a taller frame is shown scaled and shifts raw touches.
            viewport: { width: 414, height: 700 },
            screenshotFailures: false,
            provider: playwright({ launchOptions }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      // The built app against the demo building, driven from Node.
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['tests/**/*.test.ts'],
          globalSetup: 'tests/build.mjs',
          environment: 'node',
          // Generous limits for a busy machine. They do not slow down passing tests.
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
    ],
  },
}))
