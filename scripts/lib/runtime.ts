import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import manifest from '../../package.json' with { type: 'json' }
import { asksForHeadless, hasDisplay } from '../../host/switches.ts'
import { ensureBrowser } from './browser.ts'
import { CACHE, MODULES, ROOT } from './paths.ts'

export type Command = [file: string, ...args: string[]]

const ELECTRON = join(MODULES, 'electron')
const NO_ELECTRON = join(CACHE, `no-electron-${manifest.devDependencies.electron}`)
const REACH_TIMEOUT_MS = 3000
const DOWNLOAD_TIMEOUT_MS = 300_000

/** A shell splits an unquoted `--screen-info={1600x900 label=Operator}` at its blanks. */
export function rejoinScreenInfo(args: string[]): string[] {
  const joined: string[] = []
  for (const arg of args) {
    const last = joined.at(-1) ?? ''
    const goesOn = last.startsWith('--screen-info={') && (!last.endsWith('}') || arg.startsWith('{'))
    joined.push(goesOn ? `${joined.pop()} ${arg}` : arg)
  }
  return joined
}

function installedElectron(): string | undefined {
  const pointer = join(ELECTRON, 'path.txt')
  const binary = existsSync(pointer) && join(ELECTRON, 'dist', readFileSync(pointer, 'utf8'))
  return binary && existsSync(binary) ? binary : undefined
}

/** A closed network often swallows a request instead of refusing it, and the installer would wait for minutes. */
async function canReachReleases(): Promise<boolean> {
  const url = process.env.ELECTRON_MIRROR || 'https://github.com/electron/electron/releases'
  return fetch(url, { method: 'HEAD', signal: AbortSignal.timeout(REACH_TIMEOUT_MS) }).then(
    () => true,
    () => false,
  )
}

async function obtainElectron(): Promise<string | undefined> {
  if (installedElectron() || existsSync(NO_ELECTRON)) return installedElectron()
  if (await canReachReleases()) {
    console.log('Downloading Electron…')
    spawnSync(process.execPath, [join(ELECTRON, 'install.js')], {
      stdio: 'ignore',
      timeout: DOWNLOAD_TIMEOUT_MS,
    })
  }
  if (installedElectron()) return installedElectron()

  console.log('Electron cannot be downloaded: running on the installed browser. Delete .cache to try again.')
  mkdirSync(CACHE, { recursive: true })
  writeFileSync(NO_ELECTRON, '')
}

/** Electron where it can be had and has a display to open its windows on, else the host. */
export async function runtimeCommand(typedArgs: string[]): Promise<Command> {
  const args = rejoinScreenInfo(typedArgs)
  const electron = hasDisplay() && !asksForHeadless(args) && (await obtainElectron())
  // Chromium refuses to run as root with its sandbox.
  if (electron) return [electron, ROOT, ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []), ...args]
  ensureBrowser()
  return [process.execPath, join(ROOT, 'host', 'main.ts'), ROOT, ...args]
}
