/*
 * Lets a bench run code that needs a real browser page. The module is built with Vite into a cache
 * directory, served from this machine and imported by a page in Chromium, and the rows its default
 * export returns come back here. They cross from the page to this process, so they must be plain
 * data.
 */
import { basename, join } from 'node:path'
import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { ensureBrowser, OFFLINE_SWITCHES } from '../scripts/lib/browser.ts'
import { CACHE, ROOT } from '../scripts/lib/paths.ts'
import type { Row } from './row.ts'

/**
 * Builds a module as the pages are built and runs its default export in an empty 1080p page in Chromium.
 * `file` is its path from the project's root.
 */
export async function rowsInPage(file: string): Promise<Row[]> {
  const outDir = join(CACHE, 'bench', basename(file))
  const config = { configFile: false, root: ROOT, logLevel: 'warn', build: { outDir } } as const
  // `build` here replaces the one in `config` as a whole, so `outDir` is repeated. The fixed file
  // names are what the page below asks for, and the strict entry signature keeps the default
  // export.
  await build({
    ...config,
    build: {
      outDir,
      target: 'esnext',
      cssCodeSplit: false,
      assetsInlineLimit: 0,
      rolldownOptions: {
        input: join(ROOT, file),
        preserveEntrySignatures: 'strict',
        output: { entryFileNames: 'page.js', assetFileNames: '[name][extname]' },
      },
    },
  })

  // Port 0 takes any free port, so the address is known only once the server runs.
  const server = await preview({ ...config, preview: { host: '127.0.0.1', port: 0 } })
  const browser = await chromium.launch({ executablePath: ensureBrowser(), args: OFFLINE_SWITCHES })
  try {
    const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } })
    const url = server.resolvedUrls?.local[0] ?? ''
    const body = '<!doctype html><link rel="stylesheet" href="style.css"><body style="margin: 0">'
    // The build has no HTML file, so the page itself is answered here. Script, styles and fonts
    // still come from the server.
    await page.route(url, (route) => route.fulfill({ contentType: 'text/html', body }))
    await page.goto(url)
    return await page.evaluate<Row[]>("import('/page.js').then((bench) => bench.default())")
  } finally {
    await browser.close()
    await server.close()
  }
}
