import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { asksForHeadless, hasDisplay } from '../../host/switches.ts'
import manifest from '../../package.json' with { type: 'json' }
import { ensureBrowser } from './browser.ts'
import { CACHE, MODULES, ROOT } from './paths.ts'

export type Command = [file: string, ...args: string[]]

const ELECTRON = join(MODULES, 'electron')
const NO_ELECTRON = join(CACHE, `no-electron-${manifest.devDependencies.electron}`)
const REACH_TIMEOUT_MS = 3000
const DOWNLOAD_TIMEOUT_MS = 1_800_000
/** Until then, a start does not wait for a download that has failed. */
const RETRY_AFTER_MS = 6 * 3_600_000

const USER_NAMESPACE_BAN = '/proc/sys/kernel/apparmor_restrict_unprivileged_userns'
const SETUID = 0o4000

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

function failedRecently(): boolean {
  const marker = statSync(NO_ELECTRON, { throwIfNoEntry: false })
  return marker !== undefined && Math.abs(Date.now() - marker.mtimeMs) < RETRY_AFTER_MS
}

async function obtainElectron(): Promise<string | undefined> {
  if (installedElectron() || failedRecently()) return installedElectron()
  if (await canReachReleases()) {
    console.log('Downloading Electron…')
    const { error } = spawnSync(process.execPath, [join(ELECTRON, 'install.js')], {
      stdio: ['ignore', 'inherit', 'inherit'],
      timeout: DOWNLOAD_TIMEOUT_MS,
    })
    if (error) console.error(error.message)
  }
  if (installedElectron()) return installedElectron()
  mkdirSync(CACHE, { recursive: true })
  writeFileSync(NO_ELECTRON, new Date().toISOString())
}

/** What Electron needs on this desktop, beside the switches that the user gave. */
export function electronSwitches(
  args: string[],
  { platform, env, getuid }: Pick<NodeJS.Process, 'platform' | 'env' | 'getuid'> = process,
): string[] {
  // Under Wayland no window can be placed, so the projector's could cover the operator's own screen.
  const needsX11 =
    platform === 'linux' && env.DISPLAY && !args.some((arg) => arg.startsWith('--ozone-platform'))
  // Chromium refuses to run as root with its sandbox.
  return [
    ...(getuid?.() === 0 ? ['--no-sandbox'] : []),
    ...(needsX11 ? ['--ozone-platform=x11'] : []),
    ...args,
  ]
}

/** Where user namespaces are banned (Ubuntu since 24.04), Electron aborts unless its sandbox helper is setuid root. */
export function sandboxObstacle(electron: string, ban = USER_NAMESPACE_BAN): string | undefined {
  if (!existsSync(ban) || readFileSync(ban, 'utf8').trim() !== '1') return undefined
  const helper = join(dirname(electron), 'chrome-sandbox')
  const file = statSync(helper, { throwIfNoEntry: false })
  if (file?.uid === 0 && file.mode & SETUID) return undefined
  const quoted = `'${helper.replaceAll("'", `'\\''`)}'`
  return `On this system Electron cannot start until you have run:\n  sudo chown root ${quoted}\n  sudo chmod 4755 ${quoted}`
}

/** The command for Electron, or the reason why there is none. */
async function electronCommand(args: string[]): Promise<Command | string> {
  if (!hasDisplay() || asksForHeadless(args)) return 'Electron needs a display.'
  const electron = await obtainElectron()
  if (!electron)
    return `Electron could not be downloaded. A later start tries again; the next one if you delete ${NO_ELECTRON}`
  const switches = electronSwitches(args)
  const obstacle = switches.includes('--no-sandbox') ? undefined : sandboxObstacle(electron)
  return obstacle ?? [electron, ROOT, ...switches]
}

/** Electron where it can be had and can open its windows, else the host. */
export async function runtimeCommand(typedArgs: string[]): Promise<Command> {
  const args = rejoinScreenInfo(typedArgs)
  const electron = await electronCommand(args)
  if (typeof electron !== 'string') return electron
  console.log(electron)
  ensureBrowser()
  console.log('Running on the installed browser instead, which cannot do everything: see host/README.md.')
  return [process.execPath, join(ROOT, 'host', 'main.ts'), ROOT, ...args]
}
