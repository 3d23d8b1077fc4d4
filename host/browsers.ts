import { Chromium } from './chromium.ts'
import { ownDir } from './own-dir.ts'
import { OFFSCREEN_SWITCHES, WINDOW_SWITCHES } from './switches.ts'

let forWindows: Promise<Chromium> | undefined
let forOffscreen: Promise<Chromium> | undefined

export const windowBrowser = (): Promise<Chromium> =>
  (forWindows ??= Chromium.start(ownDir('profile'), WINDOW_SWITCHES))

/** Headless and silent, because only there does a page draw without a window. Started anew after it died. */
export const offscreenBrowser = (): Promise<Chromium> =>
  (forOffscreen ??= Chromium.start(ownDir('offscreen-profile'), OFFSCREEN_SWITCHES).then((chromium) => {
    void chromium.exited.then(() => (forOffscreen = undefined))
    return chromium
  }))
