import { join } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { ensureBrowser, OFFLINE_SWITCHES } from './scripts/lib/browser.ts'
import { CACHE } from './scripts/lib/paths.ts'

const SOURCES = '{core,render,song-formats,src,host,scripts}'
const BROWSER_TESTS = `${SOURCES}/**/*.browser.test.{ts,tsx}`

/** No test measures time, so these only end one that hangs. A busy computer is ten times slower than an idle one. */
const PATIENCE = { testTimeout: 90_000, expect: { poll: { timeout: 15_000 } } }

// The three groups run one after another: pages that wait for the processor miss their animations.
export default defineConfig({
  test: {
    // Every OAuth server of the cloud tests warns that it keeps its data in memory.
    onConsoleLog: (log) => !log.includes('development-only in-memory adapter'),
    projects: [
      {
        test: {
          name: 'node',
          include: [`${SOURCES}/**/*.test.ts`],
          exclude: [BROWSER_TESTS],
          ...PATIENCE,
          sequence: { groupOrder: 0 },
        },
      },
      {
        plugins: [react(), tailwindcss()],
        cacheDir: join(CACHE, 'vitest'),
        // With a cache from before a package's first import, Vite would find it late and reload the running tests.
        optimizeDeps: { force: true },
        test: {
          name: 'browser',
          include: [BROWSER_TESTS],
          ...PATIENCE,
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 1280, height: 800 },
            instances: [{ browser: 'chromium' }],
            provider: playwright({
              launchOptions: {
                executablePath: ensureBrowser(),
                args: [
                  ...OFFLINE_SWITCHES,
                  '--autoplay-policy=no-user-gesture-required',
                  '--use-fake-device-for-media-stream',
                  '--use-fake-ui-for-media-stream',
                ],
              },
            }),
          },
        },
      },
      {
        test: {
          name: 'e2e',
          include: ['e2e/**/*.test.ts'],
          ...PATIENCE,
          testTimeout: 240_000,
          hookTimeout: 60_000,
          maxWorkers: 2,
          sequence: { groupOrder: 2 },
        },
      },
    ],
  },
})
