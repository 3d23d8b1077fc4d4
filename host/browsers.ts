import { join } from 'node:path'
import { app } from './app.ts'
import { Chromium } from './chromium.ts'
import { OFFSCREEN_SWITCHES, WINDOW_SWITCHES } from './switches.ts'

let forWindows: Promise<Chromium> | undefined
let forOffscreen: Promise<Chromium> | undefined

export const windowBrowser = (): Promise<Chromium> =>
  (forWindows ??= Chromium.start(join(app.hostDir, 'profile'), WINDOW_SWITCHES))

/** Headless and silent, because only there does a page draw without a window. Started anew after it died. */
export const offscreenBrowser = (): Promise<Chromium> =>
  (forOffscreen ??= Chromium.start(join(app.hostDir, 'offscreen-profile'), OFFSCREEN_SWITCHES).then(
    (chromium) => {
      void chromium.exited.then(() => (forOffscreen = undefined))
      return chromium
    },
  ))
