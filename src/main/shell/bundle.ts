// Where the pieces of the built program lie. The bundler puts all main-process code, chunks and workers too, into one folder.
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { Worker } from 'node:worker_threads'
import type { BrowserWindow, WebPreferences } from 'electron'
import type { RendererLocation } from '../security/trust.ts'
import type { StartWorker } from '../support/run-in-worker.ts'

declare const BUILD_COMMIT: string

export const buildCommit = BUILD_COMMIT

export const RENDERER_DIR = join(__dirname, '..', 'renderer')
export const LAN_DIR = join(__dirname, '..', 'lan')

/** On macOS a window shows the application's own icon. */
export const WINDOW_ICON =
  process.platform === 'darwin'
    ? undefined
    : join(__dirname, process.platform === 'win32' ? 'icon.ico' : 'icon.png')

/** An installed program lies in an archive, with a copy of this folder beside it: not every thread can read archives. */
const WORKER_DIR = __dirname.replace('app.asar', 'app.asar.unpacked')

/** Of the worker built from `<name>.ts`. */
export const workerFile = (name: `${string}-worker`): string => join(WORKER_DIR, `${name}.cjs`)

/** Without a limit of its own, a worker that runs out of memory takes the whole process with it. */
export const startWorker: StartWorker = (name, job) =>
  new Worker(workerFile(name), { workerData: job, resourceLimits: { maxOldGenerationSizeMb: 1024 } })

/** The bridge is the page's only link to the main process. */
export function sandboxedPage(bridge: 'index' | 'output'): WebPreferences {
  return {
    preload: join(__dirname, '..', 'bridge', `${bridge}.cjs`),
    sandbox: true,
    contextIsolation: true,
    nodeIntegration: false,
    webSecurity: true,
  }
}

export function loadPage(
  window: BrowserWindow,
  { devUrl, rendererDir }: RendererLocation,
  page: 'index' | 'output',
  query: Record<string, string> = {},
): Promise<void> {
  const file = `${page}.html`
  // `loadFile` leaves a "%" in the path as it is, and such an address is none of ours.
  const url = devUrl ? new URL(file, devUrl) : pathToFileURL(join(rendererDir, file))
  url.search = new URLSearchParams(query).toString()
  return window.loadURL(url.href)
}
