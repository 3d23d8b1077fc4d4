import type { BrowserWindow } from 'electron'
import { following, offAirState } from '#core/outputs/off-air.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { OutputWindowEvents } from './sink.ts'

export const UNRESPONSIVE_GRACE_MS = 3000

/** The output page in its window, on a screen or offscreen: watches over it and hands it its states. */
export class OutputPage {
  readonly window: BrowserWindow
  readonly #quitting: () => boolean
  /** What the page shows; null while it is fresh. */
  #last: OutputRenderState | null = null
  #silenced = false
  #hangTimer: NodeJS.Timeout | undefined

  constructor(window: BrowserWindow, outputId: string, events: OutputWindowEvents, quitting: () => boolean) {
    this.window = window
    this.#quitting = quitting
    const crashed = (what: string, ...details: unknown[]) => {
      if (this.isLeaving()) return
      console.error(`[output ${outputId}] ${what}`, ...details)
      events.crashed()
    }

    window.on('page-title-updated', (event) => event.preventDefault())
    window.webContents.on('did-finish-load', () => {
      this.#last = null
      if (!window.isDestroyed()) events.loaded()
    })
    window.webContents.on('render-process-gone', (_event, { reason }) => {
      if (reason !== 'clean-exit') crashed('renderer gone:', reason)
    })
    window.on('unresponsive', () => {
      this.#hangTimer ??= setTimeout(() => {
        this.#stopHangTimer()
        crashed('renderer unresponsive, recreating')
      }, UNRESPONSIVE_GRACE_MS)
    })
    window.on('responsive', () => this.#stopHangTimer())
    window.on('closed', () => {
      this.#stopHangTimer()
      if (!this.isLeaving()) events.closed()
    })
  }

  /** Whatever happens to the page from now on is no failure. */
  isLeaving(): boolean {
    return this.#silenced || this.#quitting()
  }

  /** A hidden page would play on, and the hall would hear a video that nobody sees. A stage page plays nothing. */
  send(state: OutputRenderState, shown: boolean): void {
    if (this.window.isDestroyed()) return
    this.#last = following(this.#last, shown || state.output.kind === 'stage' ? state : offAirState(state))
    // No check for "still loading": the state is replayed from inside the load's own notification.
    this.window.webContents.send('slide-update', this.#last)
  }

  wasHidden(): void {
    if (this.#last) this.send(this.#last, false)
  }

  destroy(): void {
    this.#silenced = true
    this.#stopHangTimer()
    if (!this.window.isDestroyed()) this.window.destroy()
  }

  #stopHangTimer(): void {
    clearTimeout(this.#hangTimer)
    this.#hangTimer = undefined
  }
}
