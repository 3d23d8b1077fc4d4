import type { BrowserWindow } from 'electron'
import { following, offAirState } from '#core/outputs/off-air.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { OutputWindowEvents } from './sink.ts'

export const UNRESPONSIVE_GRACE_MS = 3000

/** A page that has not answered by then counts as unresponsive. */
const ANSWER_DEADLINE_MS = 3000

/** A moment later, because a page draws a state only after it has taken it. */
const SIGN_OF_LIFE = 'new Promise((resolve) => setTimeout(resolve, 100))'

/** The output page in its window, on a screen or offscreen: watches over it and hands it its states. */
export class OutputPage {
  readonly window: BrowserWindow
  readonly #quitting: () => boolean
  readonly #crashed: (what: string, ...details: unknown[]) => void
  /** What the page shows; null while it is fresh. */
  #last: OutputRenderState | null = null
  #silenced = false
  #hasLoaded = false
  #hangTimer: NodeJS.Timeout | undefined
  /** Runs while the page owes an answer. */
  #deadline: NodeJS.Timeout | undefined

  constructor(window: BrowserWindow, outputId: string, events: OutputWindowEvents, quitting: () => boolean) {
    this.window = window
    this.#quitting = quitting
    this.#crashed = (what, ...details) => {
      if (this.isLeaving()) return
      console.error(`[output ${outputId}] ${what}`, ...details)
      events.crashed()
    }

    window.on('page-title-updated', (event) => event.preventDefault())
    window.webContents.on('did-finish-load', () => {
      this.#last = null
      this.#hasLoaded = true
      // The page that was asked is gone, and will never answer.
      this.#stopWatching()
      if (!window.isDestroyed()) events.loaded()
    })
    window.webContents.on('render-process-gone', (_event, { reason }) => {
      if (reason !== 'clean-exit') this.#crashed('renderer gone:', reason)
    })
    window.on('unresponsive', () => this.#startHangTimer())
    window.on('responsive', () => this.#stopHangTimer())
    window.on('closed', () => {
      this.#stopWatching()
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
    if (this.#hasLoaded && !this.#deadline) void this.#askForSignOfLife()
  }

  wasHidden(): void {
    if (this.#last) this.send(this.#last, false)
  }

  destroy(): void {
    this.#silenced = true
    this.#stopWatching()
    if (!this.window.isDestroyed()) this.window.destroy()
  }

  /** The platform calls a page unresponsive only when it ignores a click or a key, and an output gets neither. */
  async #askForSignOfLife(): Promise<void> {
    const asked = this.#last
    const deadline = setTimeout(() => this.#startHangTimer(), ANSWER_DEADLINE_MS)
    this.#deadline = deadline
    await this.window.webContents.executeJavaScript(SIGN_OF_LIFE).catch(() => {})
    if (this.#deadline !== deadline) return
    this.#stopWatching()
    if (this.#last !== asked && !this.window.isDestroyed()) void this.#askForSignOfLife()
  }

  #startHangTimer(): void {
    this.#hangTimer ??= setTimeout(() => {
      this.#stopWatching()
      this.#crashed('renderer unresponsive, recreating')
    }, UNRESPONSIVE_GRACE_MS)
  }

  #stopWatching(): void {
    clearTimeout(this.#deadline)
    this.#deadline = undefined
    this.#stopHangTimer()
  }

  #stopHangTimer(): void {
    clearTimeout(this.#hangTimer)
    this.#hangTimer = undefined
  }
}
