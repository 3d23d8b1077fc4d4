import { createHash } from 'node:crypto'
import {
  copyFileSync,
  cpSync,
  existsSync,
  globSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { basename, join } from 'node:path'
import type { InlineConfig } from 'vite'
import { buildCommit } from './lib/build-commit.ts'
import { LAN_FONT, LAN_OUT, LAN_PAGES, lanPageBuild } from './lib/lan-pages.ts'
import { OUT, ROOT } from './lib/paths.ts'
import { takeTurns } from './lib/take-turns.mjs'

const BRIDGES = ['index', 'output']
const WINDOW_ICONS = ['icon.png', 'icon.ico']
const INPUTS = [
  '{core,render,song-formats,src,build,scripts}/**/*.*',
  '{package.json,package-lock.json,tsconfig.json,vite.config.ts}',
]
const STAMP = join(OUT, '.built-from')

/** CommonJS, because a sandboxed bridge can be nothing else and the test runtime answers `require` only. */
function commonJs(folder: string, input: Record<string, string>, commit: string): InlineConfig {
  return {
    configFile: false,
    root: ROOT,
    logLevel: 'warn',
    define: { BUILD_COMMIT: JSON.stringify(commit), 'process.env.NODE_ENV': '"production"' },
    json: { stringify: true, namedExports: false },
    ssr: { noExternal: true, external: ['electron'] },
    build: {
      ssr: true,
      outDir: join(OUT, folder),
      emptyOutDir: false,
      target: 'node24',
      rolldownOptions: {
        input,
        output: { format: 'cjs', entryFileNames: '[name].cjs', chunkFileNames: '[name]-[hash].cjs' },
      },
    },
  }
}

/** The main process, and every `*-worker.ts` under it as a file of its own beside it. */
function mainEntries(): Record<string, string> {
  const files = ['src/main/index.ts', ...globSync('src/main/**/*-worker.ts', { cwd: ROOT })]
  return Object.fromEntries(files.map((file) => [basename(file, '.ts'), join(ROOT, file)]))
}

function fingerprint(commit: string): string {
  const hash = createHash('sha256').update(commit)
  for (const file of globSync(INPUTS, { cwd: ROOT, exclude: ['**/*.test.*'] }).toSorted()) {
    const { size, mtimeMs } = statSync(join(ROOT, file))
    hash.update(`${file} ${size} ${mtimeMs}\n`)
  }
  return hash.digest('hex')
}

async function bringUpToDate(): Promise<void> {
  const commit = buildCommit(process.env, ROOT)
  const sources = fingerprint(commit)
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === sources) return

  console.log('Building…')
  const { build } = await import('vite')
  rmSync(OUT, { recursive: true, force: true })
  // The bundler leaves its mode in the environment, where the tests and the development server would find it.
  const { NODE_ENV } = process.env
  process.env.NODE_ENV = 'production'
  await Promise.all([
    build({ configFile: join(ROOT, 'vite.config.ts'), logLevel: 'warn' }),
    build(commonJs('main', mainEntries(), commit)),
    // One build each: built together they would share a chunk, which a sandboxed bridge cannot load.
    ...BRIDGES.map((name) =>
      build(commonJs('bridge', { [name]: join(ROOT, `src/bridge/${name}.ts`) }, commit)),
    ),
    ...LAN_PAGES.map((page) => build(lanPageBuild(page))),
  ])
  if (NODE_ENV === undefined) delete process.env.NODE_ENV
  else process.env.NODE_ENV = NODE_ENV

  for (const icon of WINDOW_ICONS) copyFileSync(join(ROOT, 'build', icon), join(OUT, 'main', icon))
  cpSync(join(ROOT, 'src', 'i18n', 'messages'), join(OUT, 'main', 'messages'), { recursive: true })
  copyFileSync(LAN_FONT, join(LAN_OUT, 'ui-font.woff2'))
  writeFileSync(STAMP, sources)
}

export const buildIfStale = (): Promise<void> => takeTurns(ROOT, bringUpToDate)

if (import.meta.main) await buildIfStale()
