// Makes the installable program for this system in dist/. Arguments go to electron-builder.
import { copyFileSync, existsSync, globSync } from 'node:fs'
import { join } from 'node:path'
import { CHANNEL } from '../packaging/config.ts'
import { buildIfStale } from './build.ts'
import { BUILDER, installBuilder, PACKAGING } from './lib/builder.ts'
import { ROOT } from './lib/paths.ts'
import { runToEnd } from './lib/run-to-end.mjs'

const DIST = join(ROOT, 'dist')

async function run(...args: string[]): Promise<void> {
  const status = await runToEnd([process.execPath, ...args], { cwd: ROOT })
  if (status !== 0) process.exit(status)
}

if (!(await installBuilder())) {
  console.error('The installer builder was not installed: run the command again.')
  process.exit(1)
}
// Only macOS has the tool that makes it.
if (process.platform === 'darwin' && !existsSync(join(ROOT, 'build', 'icon.icns')))
  await run(join(ROOT, 'scripts', 'render-icons.ts'))
await buildIfStale()
await run(BUILDER, '--config', join(PACKAGING, 'config.ts'), '--publish', 'never', ...process.argv.slice(2))

// The beta channel reads a feed file of its own name, and gets every stable release too.
if (CHANNEL === 'stable') {
  for (const feed of globSync('stable*.yml', { cwd: DIST }))
    copyFileSync(join(DIST, feed), join(DIST, feed.replace('stable', 'beta')))
}
