import { setTimeout as sleep } from 'node:timers/promises'
import { isDeepStrictEqual } from 'node:util'
import type * as Electron from 'electron'
import type { Tab } from './chromium.ts'
import { ignore } from './contract.ts'
import { isHeadless } from './switches.ts'

export interface Place {
  /** The size is that of the page: a browser's frame comes on top. */
  bounds: Electron.Rectangle
  isVisible: boolean
  isMinimized: boolean
  isFullScreen: boolean
}

const MOVE_ATTEMPTS = 5
const SETTLE_MS = 50

/** A minimised window is the nearest that a browser has to a hidden one. */
function stateOf({ isVisible, isMinimized, isFullScreen }: Place) {
  if (!isVisible || isMinimized) return 'minimized'
  return isFullScreen ? 'fullscreen' : 'normal'
}

/** Electron moves a window at once, a browser later: `place` changes at once, and the browser's window follows. */
export class Placement {
  static #focused: Placement | undefined

  place: Place
  #tab: Tab | undefined
  /** Where the browser's window is known to be. */
  #applied: Place | undefined
  #frame = { width: 0, height: 0 }
  #work = Promise.resolve()

  constructor(place: Place) {
    this.place = place
    if (place.isVisible) Placement.#focused = this
  }

  attach(tab: Tab): Promise<void> {
    this.#tab = tab
    this.#applied = undefined
    this.change({})
    return this.#work
  }

  change(changes: Partial<Place>): void {
    this.place = { ...this.place, ...changes }
    this.#enqueue((tab) => this.#apply(tab))
  }

  focus(): void {
    Placement.#focused = this
    this.#enqueue(async ({ browser, targetId }) => {
      if (stateOf(this.place) !== 'minimized') await browser.send('Target.activateTarget', { targetId })
    })
  }

  /** Takes over what the user or the window manager did to the window. */
  refresh(onMove: () => void): void {
    if (!this.place.isVisible) return
    this.#enqueue(async (tab) => {
      const { windowState, left: x, top: y, width, height } = await this.#read(tab)
      const before = this.place
      if (!isDeepStrictEqual(before, this.#applied)) return
      const isFullScreen = windowState === 'fullscreen'
      const frame = isFullScreen ? { width: 0, height: 0 } : this.#frame
      const bounds = { x, y, width: width - frame.width, height: height - frame.height }
      this.place = this.#applied =
        windowState === 'minimized'
          ? { ...before, isMinimized: true }
          : { ...before, bounds, isFullScreen, isMinimized: false }
      if (!isDeepStrictEqual(before.bounds, this.place.bounds)) setImmediate(onMove)
    })
  }

  /** A step fails only when its window has gone, which the window learns by itself. */
  #enqueue(step: (tab: Tab) => Promise<void>): void {
    this.#work = this.#work.then(() => this.#tab && step(this.#tab)).catch(ignore)
  }

  async #read({ browser, windowId }: Tab) {
    const { bounds } = await browser.send('Browser.getWindowBounds', { windowId })
    return bounds as Required<typeof bounds>
  }

  /** A window manager takes its time, and while it restores a window it may undo a move. */
  async #moveAsNormalWindow(tab: Tab, { x: left, y: top, width, height }: Electron.Rectangle): Promise<void> {
    const { browser, windowId } = tab
    for (let attempt = 0; attempt < MOVE_ATTEMPTS; attempt++) {
      await browser.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } })
      await browser
        .send('Browser.setWindowBounds', { windowId, bounds: { left, top, width, height } })
        .catch(ignore)
      if (isHeadless) return
      await sleep(SETTLE_MS)
      const now = await this.#read(tab)
      if (now.windowState === 'normal' && now.left === left && now.top === top) return
    }
  }

  async #apply(tab: Tab): Promise<void> {
    const { place } = this
    if (isDeepStrictEqual(place, this.#applied)) return
    const { browser, windowId } = tab
    const { width, height } = place.bounds
    const windowState = stateOf(place)

    // Only a normal window can be moved or change its state; in full screen it fills the screen that it is on.
    await this.#moveAsNormalWindow(tab, place.bounds)
    if (windowState === 'normal') {
      await browser.send('Browser.setContentsSize', { windowId, width, height })
      const outer = await this.#read(tab)
      this.#frame = { width: outer.width - width, height: outer.height - height }
    } else {
      await browser.send('Browser.setWindowBounds', { windowId, bounds: { windowState } })
    }
    this.#applied = place
    // A browser's window takes the keyboard whenever it changes its state.
    Placement.#focused?.focus()
  }
}
