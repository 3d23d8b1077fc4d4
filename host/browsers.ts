import { accessSync, constants, mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { app } from './app.ts'
import { Chromium } from './chromium.ts'
import { OFFSCREEN_SWITCHES, WINDOW_SWITCHES } from './switches.ts'

let forWindows: Promise<Chromium> | undefined
let forOffscreen: Promise<Chromium> | undefined

/** Electron becomes ready without a place for its profile, too, and the program can then say what is wrong. */
function profileDir(name: string): string {
  try {
    const dir = join(app.hostDir, name)
    mkdirSync(dir, { recursive: true })
    accessSync(dir, constants.W_OK)
    return dir
  } catch {
    const dir = mkdtempSync(join(app.getPath('temp'), `host-${name}-`))
    process.once('exit', () => rmSync(dir, { recursive: true, force: true, maxRetries: 5 }))
    return dir
  }
}

export const windowBrowser = (): Promise<Chromium> =>
  (forWindows ??= Chromium.start(profileDir('profile'), WINDOW_SWITCHES))

/** Headless and silent, because only there does a page draw without a window. Started anew after it died. */
export const offscreenBrowser = (): Promise<Chromium> =>
  (forOffscreen ??= Chromium.start(profileDir('offscreen-profile'), OFFSCREEN_SWITCHES).then((chromium) => {
    void chromium.exited.then(() => (forOffscreen = undefined))
    return chromium
  }))
