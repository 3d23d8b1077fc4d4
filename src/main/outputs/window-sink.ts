import { isDeepStrictEqual } from 'node:util'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { DisplayBounds } from '#core/outputs/status.ts'
import type { OutputPage } from './output-page.ts'
import type { OutputWindow } from './sink.ts'

abstract class WindowSink implements OutputWindow {
  protected readonly page: OutputPage
  /** Our own record: the platform calls a minimised window hidden, and it must still go off air. */
  protected shown = false

  constructor(page: OutputPage) {
    this.page = page
  }

  abstract project(bounds: DisplayBounds | null): void

  isDestroyed(): boolean {
    return this.page.window.isDestroyed()
  }

  isVisible(): boolean {
    return this.shown && !this.isDestroyed()
  }

  hide(): void {
    if (this.isDestroyed()) return
    this.shown = false
    this.page.window.hide()
    this.page.wasHidden()
  }

  send(state: OutputRenderState): void {
    this.page.send(state, this.shown)
  }

  destroy(): void {
    this.page.destroy()
  }
}

/** A framed window. Closing it only puts it away until the show has been off air. */
export class OrdinaryWindowSink extends WindowSink {
  #dismissed = false

  constructor(page: OutputPage) {
    super(page)
    page.window.on('close', (event) => {
      if (page.isLeaving()) return
      event.preventDefault()
      this.#dismissed = true
      this.hide()
    })
  }

  project(): void {
    if (this.shown || this.#dismissed || this.isDestroyed()) return
    this.shown = true
    this.page.window.showInactive()
  }

  override send(state: OutputRenderState): void {
    // The manager never hides a hidden window, so only the state tells that the show went off air.
    if (!state.isLive) this.#dismissed = false
    super.send(state)
  }
}

export interface ScreenSinkDeps {
  /** On macOS the native full screen would slide to a space of its own. */
  simpleFullScreen: boolean
  focusOperator: () => void
}

function liesOn(window: DisplayBounds, display: DisplayBounds): boolean {
  const x = window.x + window.width / 2 - display.x
  const y = window.y + window.height / 2 - display.y
  return x >= 0 && x < display.width && y >= 0 && y < display.height
}

/** A borderless window that covers one display. */
export class ScreenSink extends WindowSink {
  readonly #deps: ScreenSinkDeps
  #projected: DisplayBounds | undefined
  /** False where the system does not tell a window its place. */
  #seenOnDisplay = false

  constructor(page: OutputPage, deps: ScreenSinkDeps) {
    super(page)
    this.#deps = deps
  }

  project(bounds: DisplayBounds | null): void {
    if (!bounds || this.isDestroyed() || this.#covers(bounds)) return
    const { window } = this.page
    const wasHidden = !this.shown || !window.isVisible()
    this.#leaveFullScreen()
    window.setBounds(bounds)
    if (wasHidden) window.showInactive()
    // Showing a window, or moving it to a display of another scale, can change its size.
    window.setBounds(bounds)
    if (this.#deps.simpleFullScreen) window.setSimpleFullScreen(true)
    else window.setFullScreen(true)
    this.shown = true
    this.#projected = bounds
    this.#seenOnDisplay = liesOn(window.getBounds(), bounds)
    if (wasHidden) this.#deps.focusOperator()
  }

  override hide(): void {
    if (!this.isDestroyed()) this.#leaveFullScreen()
    super.hide()
  }

  /** Some systems report other bounds than were set; leaving full screen for that would flash on every slide. */
  #covers(bounds: DisplayBounds): boolean {
    const { window } = this.page
    if (!this.shown || !window.isVisible()) return false
    if (!(this.#deps.simpleFullScreen ? window.isSimpleFullScreen() : window.isFullScreen())) return false
    const reported = window.getBounds()
    if (!isDeepStrictEqual(bounds, this.#projected) && !isDeepStrictEqual(bounds, reported)) return false
    // A display that drops out for an instant returns as it was, but the system has moved the window off it.
    if (this.#seenOnDisplay && !liesOn(reported, bounds)) return false
    this.#projected = bounds
    return true
  }

  #leaveFullScreen(): void {
    const { window } = this.page
    if (this.#deps.simpleFullScreen && window.isSimpleFullScreen()) window.setSimpleFullScreen(false)
    if (window.isFullScreen()) window.setFullScreen(false)
  }
}
