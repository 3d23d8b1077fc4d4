/*
 * Stands in for an Electron window and its page without opening anything. Methods that would alter
 * the screen write a short text to calls, and states sent to the page collect in states, so tests
 * can compare both. Loading, crashing and closing happen when a test asks for them.
 */
import { EventEmitter } from 'node:events'
import type { BrowserWindow } from 'electron'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { DisplayBounds } from '#core/outputs/status.ts'

/** A platform window that notes every call that would change something on a screen. */
export class FakeWindow extends EventEmitter {
  readonly calls: string[] = []
  readonly states: OutputRenderState[] = []
  bounds: DisplayBounds = { x: 0, y: 0, width: 1280, height: 720 }
  /** The page answers a script when this settles. */
  answer: Promise<unknown> = Promise.resolve()
  #visible = false
  #destroyed = false
  /**
   * Two separate flags, so a test can tell which kind of full screen was entered or left.
   */
  #fullScreen = { native: false, simple: false }

  readonly webContents = Object.assign(new EventEmitter(), {
    send: (_channel: string, state: OutputRenderState) => this.states.push(state),
    executeJavaScript: () => this.answer,
    invalidate: () => this.calls.push('repaint'),
    setAudioMuted: (muted: boolean) => this.calls.push(`muted ${muted}`),
    setFrameRate: (fps: number) => this.calls.push(`${fps} fps`),
  })

  /**
   * The cast hides that most of BrowserWindow is absent; code that starts using another method
   * needs it added here.
   */
  get asPlatformWindow(): BrowserWindow {
    return this as unknown as BrowserWindow
  }

  isDestroyed = () => this.#destroyed
  isVisible = () => this.#visible
  isFullScreen = () => this.#fullScreen.native
  isSimpleFullScreen = () => this.#fullScreen.simple
  getBounds = () => this.bounds
  showInactive = () => this.#setVisible(true)
  hide = () => this.#setVisible(false)
  setFullScreen = (on: boolean) => this.#setFullScreen('native', on)
  setSimpleFullScreen = (on: boolean) => this.#setFullScreen('simple', on)

  setBounds(bounds: DisplayBounds): void {
    this.bounds = bounds
    this.calls.push(`move to ${bounds.x}`)
  }

  /**
   * The flags change before the event, so its listeners already see a destroyed window. No "close"
   * is emitted, so nothing can refuse this.
   */
  destroy(): void {
    this.#destroyed = true
    this.#visible = false
    this.emit('closed')
  }

  /** As the user does it. */
  close(): void {
    let refused = false
    // Listeners run synchronously, so refused is settled when emit returns.
    this.emit('close', { preventDefault: () => (refused = true) })
    if (!refused) this.destroy()
  }

  finishLoading(): void {
    this.webContents.emit('did-finish-load')
  }

  endRenderer(reason = 'crashed'): void {
    this.webContents.emit('render-process-gone', {}, { reason })
  }

  #setVisible(visible: boolean): void {
    this.#visible = visible
    this.calls.push(visible ? 'show' : 'hide')
  }

  #setFullScreen(kind: 'native' | 'simple', on: boolean): void {
    this.#fullScreen[kind] = on
    this.calls.push(`${on ? 'enter' : 'leave'} ${kind}`)
  }
}
