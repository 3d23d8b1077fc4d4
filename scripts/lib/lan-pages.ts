import { join } from 'node:path'
import react from '@vitejs/plugin-react'
import type { InlineConfig, Plugin } from 'vite'
import { MODULES, OUT, ROOT } from './paths.ts'

export const LAN_PAGES = ['remote', 'stage']
export const LAN_OUT = join(OUT, 'lan')
export const LAN_FONT = join(MODULES, '@fontsource-variable/inter/files/inter-latin-opsz-normal.woff2')

const ENDS_ELEMENT_RE = /<\/(script|style)|<!--/i

/** The main process writes the script and the style into the page as they are. */
const inlinable: Plugin = {
  name: 'inlinable',
  writeBundle(_options, files) {
    for (const file of Object.values(files)) {
      const found = ENDS_ELEMENT_RE.exec(file.type === 'chunk' ? file.code : String(file.source))
      if (found) this.error(`${file.fileName} holds "${found[0]}" and would break the page around it`)
    }
  },
}

/** One build for each page, so that nothing of the remote's commands reaches a stage screen. */
export function lanPageBuild(page: string): InlineConfig {
  return {
    configFile: false,
    root: ROOT,
    logLevel: 'warn',
    plugins: [react(), inlinable],
    build: {
      outDir: LAN_OUT,
      emptyOutDir: false,
      target: ['es2019', 'safari13', 'chrome80'],
      cssCodeSplit: false,
      modulePreload: false,
      reportCompressedSize: false,
      rolldownOptions: {
        input: join(ROOT, 'src', 'lan', page, 'main.tsx'),
        // The LAN server answers this address.
        external: ['/assets/ui-font.woff2'],
        checks: { bundlerTimings: false },
        output: { format: 'iife', entryFileNames: `${page}.js`, assetFileNames: `${page}[extname]` },
      },
    },
  }
}
