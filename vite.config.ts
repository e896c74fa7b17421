import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import pkg from './package.json' with { type: 'json' }
import { translations } from './scripts/translations.ts'

/** The top folder under `src` names a feature's shared chunk. */
const featureOf = (file: string) => /.*\/src\/([\w-]+)\//.exec(file)?.[1] ?? 'shared'

// The web page and the phone app are two builds: `vite build` and `vite build --mode phone`.
export default defineConfig(({ mode }) => ({
  // The server keeps the web build's files in a folder of its own; the phone's page lies beside its files.
  base: mode === 'phone' ? './' : '/static/occupant/',
  publicDir: 'static',
  plugins: [vue(), translations()],
  server: { watch: { ignored: ['**/dist/**', '**/shots/**'] } },
  build: {
    outDir: mode === 'phone' ? 'dist/phone' : 'dist/web',
    target: ['es2022', 'safari15.4'],
    sourcemap: true,
    manifest: 'manifest.json',
    // Pictures stay files that can be cached; only the tiniest move into the code.
    assetsInlineLimit: 512,
    rolldownOptions: {
      // The home page is opened like every other page, though its code is there from the start.
      checks: { ineffectiveDynamicImport: false },
      output: {
        codeSplitting: {
          groups: [
            { name: 'vendor', test: /node_modules\/(@vue|vue|pinia|@uirouter)\// },
            // One chunk for everything that the first screen needs.
            { name: 'index', tags: ['$initial'] },
            // A group takes its imports along, so the lower layers go first: no page then loads another feature.
            { name: 'shared', test: /src\/(base|data|kit)\//, minShareCount: 2 },
            { name: featureOf, debugName: 'feature', test: /src\//, minShareCount: 2 },
          ],
        },
      },
    },
  },
  test: {
    projects: [
      // Logic, and views without layout.
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['src/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
          environment: 'jsdom',
          // Files share what the DOM takes to load, and nothing else: five times as quick.
          pool: 'vmForks',
          // A page that a test opens is compiled first, which takes its time on a busy machine.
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
        // Every dependency that a component test reaches: one found late reloads the running test.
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
            provider: playwright({ launchOptions: { executablePath: process.env.CHROMIUM } }),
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
          // On a busy machine everything comes late; whoever waits for what is there waits no longer for this.
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
    ],
  },
}))
