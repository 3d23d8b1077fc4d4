import { isDeepStrictEqual } from 'node:util'
import type * as Electron from 'electron'
import type { Tab } from './chromium.ts'
import { ignore } from './contract.ts'

export interface Place {
  /** The size is that of the page: a browser's frame comes on top. */
  bounds: Electron.Rectangle
  isVisible: boolean
  isMinimized: boolean
  isFullScreen: boolean
}

/** A minimised window is the nearest that a browser has to a hidden one. */
function stateOf({ isVisible, isMinimized, isFullScreen }: Place) {
  if (!isVisible || isMinimized) return 'minimized'
  return isFullScreen ? 'fullscreen' : 'normal'
}

/** Electron moves a window at once, a browser later: `place` changes at once, and the browser's window follows. */
export class Placement {
  place: Place
  #tab: Tab | undefined
  /** Where the browser's window is known to be. */
  #applied: Place | undefined
  #frame = { width: 0, height: 0 }
  #work = Promise.resolve()

  constructor(place: Place) {
    this.place = place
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

  async #apply(tab: Tab): Promise<void> {
    const { place } = this
    if (isDeepStrictEqual(place, this.#applied)) return
    const { browser, windowId } = tab
    const { x: left, y: top, width, height } = place.bounds
    const windowState = stateOf(place)

    // Only a normal window can be moved or change its state; in full screen it fills the screen that it is on.
    await browser.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } })
    await browser.send('Browser.setWindowBounds', { windowId, bounds: { left, top, width, height } })
    if (windowState === 'normal') {
      await browser.send('Browser.setContentsSize', { windowId, width, height })
      const outer = await this.#read(tab)
      this.#frame = { width: outer.width - width, height: outer.height - height }
    } else {
      await browser.send('Browser.setWindowBounds', { windowId, bounds: { windowState } })
    }
    this.#applied = place
  }
}
