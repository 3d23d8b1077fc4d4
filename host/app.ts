/*
 * Provides Electron's app object on top of Node and a Chromium that runs as a separate browser. It
 * holds the paths, the set of open windows and the quitting state, which the windows read as well.
 * A quit asks the listeners, then the windows, and goes on to exit once all agree; exit closes the
 * browsers, announces the end and stops the process. Reading the manifest happens on import, so a
 * missing or broken package.json fails at once.
 */
import { EventEmitter } from 'node:events'
import { readFileSync } from 'node:fs'
import { homedir, tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import type * as Electron from 'electron'
import { Chromium } from './chromium.ts'
import { allows, createEvent, ignore, type PartOf, strict } from './contract.ts'
import { claimInstance } from './single-instance.ts'
import { switchValue } from './switches.ts'

interface Manifest {
  name: string
  productName?: string
  version: string
  main: string
}

const appPath = resolve(process.argv[2] ?? '.')
export const manifest = JSON.parse(readFileSync(join(appPath, 'package.json'), 'utf8')) as Manifest

/** For tests: the program then counts as installed, with this as its folder of resources. */
const resourcesPath = switchValue('--host-resources')
if (resourcesPath) Object.assign(process, { resourcesPath })

function appDataDir(): string {
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support')
  // Uses || and not ??, so a variable that is set but empty is passed over too.
  return process.env.APPDATA || process.env.XDG_CONFIG_HOME || join(homedir(), '.config')
}

class App extends EventEmitter implements PartOf<Electron.App> {
  readonly isPackaged = Boolean(resourcesPath)
  readonly dock = undefined
  readonly setAboutPanelOptions = ignore
  /** Each answers whether it agreed to close, once it has. */
  readonly windows = new Set<{ tryClose(): Promise<boolean> }>()
  /**
   * Listens from construction on and stays resolved, so whenReady also works for callers that come
   * after the event.
   */
  readonly #ready = new Promise<void>((ready) => this.once('ready', () => ready()))
  readonly #paths = new Map([
    ['appData', appDataDir()],
    ['home', homedir()],
    ['documents', join(homedir(), 'Documents')],
    ['temp', tmpdir()],
  ])
  #name = manifest.productName ?? manifest.name
  #isQuitting = false

  setName = (name: string) => void (this.#name = name)
  getVersion = () => manifest.version
  getAppPath = () => appPath
  getLocale = () => new Intl.DateTimeFormat().resolvedOptions().locale
  whenReady = () => this.#ready
  setAsDefaultProtocolClient = () => false
  setPath = (name: string, path: string) => void this.#paths.set(name, resolve(path))

  getPath(name: string): string {
    const path = this.#paths.get(name)
    if (path) return path
    // Worked out at each call until setPath fixes it, so setName or a new appData path changes the
    // result. Both belong before the first use of hostDir, or the lock and the profiles end up in
    // another folder.
    if (name === 'userData') return join(this.getPath('appData'), this.#name)
    throw new Error(`Failed to get '${name}' path`)
  }

  /** Where the host keeps its lock and the browser's profiles. */
  get hostDir(): string {
    return join(this.getPath('userData'), 'host')
  }

  requestSingleInstanceLock(): boolean {
    return claimInstance(this.hostDir, ({ argv, cwd }) => {
      // A second launch may come during startup. Its event is held back until the program is
      // ready.
      void this.#ready.then(() => this.emit('second-instance', createEvent(), argv, cwd))
    })
  }

  get isQuitting(): boolean {
    return this.#isQuitting
  }

  quit(): void {
    if (this.#isQuitting || !allows(this, 'before-quit')) return
    this.#isQuitting = true
    void Promise.all([...this.windows].map((window) => window.tryClose())).then((closed) => {
      // One refusal calls off the quit and resets the flag, so that it can be tried again. Without
      // windows the list is empty and counts as agreement.
      if (closed.every(Boolean) && allows(this, 'will-quit')) this.exit()
      else this.#isQuitting = false
    })
  }

  exit(code?: number): void {
    // Also set when exit is called directly, so that windows which lose their browser now do not
    // start a quit of their own.
    this.#isQuitting = true
    if (code !== undefined) process.exitCode = code
    // The browser gets the time to write its profile: the pages' local storage is in it.
    void Promise.all([...Chromium.running].map((chromium) => chromium.close())).then(() => {
      try {
        // A listener that throws cannot keep the process alive, because the exit is in the finally
        // block.
        this.emit('quit', createEvent(), Number(process.exitCode ?? 0))
      } finally {
        process.exit()
      }
    })
  }
}

export const app = strict('app', new App())
