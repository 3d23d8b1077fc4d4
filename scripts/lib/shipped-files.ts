import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'
import { THEME_FONTS } from '#core/themes/theme-fonts.ts'
import { MODULES } from './paths.ts'

const PDF_DATA_FOLDERS = ['cmaps', 'standard_fonts', 'wasm', 'iccs']
const PLAIN_NAME_RE = /^[\w.-]+$/

function themeFontLicences(): string {
  const packages = THEME_FONTS.map(({ slug }) => `@fontsource-variable/${slug}`).toSorted()
  const sections = packages.map((name) => {
    const licence = readFileSync(join(MODULES, name, 'LICENSE'), 'utf8').trim()
    return `${name}\n${'='.repeat(name.length)}\n\n${licence}\n`
  })
  return sections.join('\n')
}

/** By path beside the pages. */
function listFiles(): Map<string, () => string | Buffer> {
  const files = new Map<string, () => string | Buffer>([['licenses/theme-fonts.txt', themeFontLicences]])
  for (const folder of PDF_DATA_FOLDERS) {
    const source = join(MODULES, 'pdfjs-dist', folder)
    for (const name of readdirSync(source).filter((entry) => PLAIN_NAME_RE.test(entry))) {
      files.set(`pdf/${folder}/${name}`, () => readFileSync(join(source, name)))
    }
  }
  return files
}

/** Files that no page imports but that lie beside the pages, in a build and on the development server alike. */
export function shippedFiles(): Plugin {
  return {
    name: 'shipped-files',
    generateBundle() {
      for (const [fileName, read] of listFiles()) this.emitFile({ type: 'asset', fileName, source: read() })
    },
    configureServer(server) {
      const files = listFiles()
      server.middlewares.use((request, response, next) => {
        const read = files.get(request.url?.slice(1) ?? '')
        if (read) response.end(read())
        else next()
      })
    },
  }
}
