import { setTimeout as sleep } from 'node:timers/promises'
import { app, BrowserWindow, type BrowserWindowConstructorOptions, Menu, nativeTheme } from 'electron'
import type { EventChannel, Events } from '#bridge/channels.ts'
import type { UiTheme } from '#core/settings/settings.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { Translator } from '#i18n/index.ts'
import type { RendererLocation } from '../security/trust.ts'
import { loadPage, sandboxedPage, WINDOW_ICON } from './bundle.ts'
import { editMenuTemplate } from './menu.ts'

/** Sends an event to the operator window; it is lost while none is open. */
export type Notify = <C extends EventChannel>(channel: C, ...payload: Events[C]) => void

export interface OperatorWindowDeps {
  location: RendererLocation
  mainT: () => Translator
  quitting: () => boolean
  uiTheme: () => UiTheme
  state: () => PresentationState
  opened: () => void
  moved: () => void
}

const IS_MAC = process.platform === 'darwin'

/** The height of the page's header, over which the native window controls are drawn. */
const TITLE_BAR_HEIGHT = 44

/** A page that crashes while it loads must not take the processor from the show. */
const CRASH_RELOAD_GAP_MS = 5000

/** The page's own signal to save what it keeps back until it is left, such as the name in the field with the focus. */
const LEAVE_PAGE = "dispatchEvent(new Event('beforeunload'))"
/** A page that hangs must not hold up a quit. */
const LEAVE_LIMIT_MS = 1000

/** `color` must equal the page's `--color-frame`, or the window flashes when the page first paints. */
const FRAME_COLORS = {
  dark: { color: '#090a0e', symbolColor: '#ffffff' },
  light: { color: '#dcdee6', symbolColor: '#1b1e2e' },
}

/** The one window with the full API. On macOS it can be closed and opened again while the show goes on. */
export class OperatorWindow {
  readonly #deps: OperatorWindowDeps
  #window: BrowserWindow | null = null
  #rendererReady = false
  #heldSettingsSection: string | null = null

  constructor(deps: OperatorWindowDeps) {
    this.#deps = deps
  }

  get window(): BrowserWindow | null {
    return this.#window?.isDestroyed() ? null : this.#window
  }

  /** The page that is loaded now has said that it listens. */
  get rendererReady(): boolean {
    return this.#rendererReady
  }

  readonly notify: Notify = (channel, ...payload) => this.window?.webContents.send(channel, ...payload)

  /** Opens the window unless it is open. */
  open(): void {
    if (!this.window && !this.#deps.quitting()) this.#createMainWindow()
  }

  bringToFront(): void {
    if (this.window?.isMinimized()) this.window.restore()
    this.window?.focus()
  }

  pageListens(): void {
    this.#rendererReady = true
    if (this.#heldSettingsSection) this.openSettings(this.#heldSettingsSection)
  }

  openSettings(section: string): void {
    this.open()
    this.window?.show()
    const tooEarly = !this.#rendererReady && this.window?.webContents.isLoading()
    this.#heldSettingsSection = tooEarly ? section : null
    if (!tooEarly) this.notify('open-settings', section)
  }

  /** For a quit, which closes the library before the window. The page's last saves have arrived when it settles. */
  readonly leavePage = async (): Promise<void> => {
    await Promise.race([this.window?.webContents.executeJavaScript(LEAVE_PAGE), sleep(LEAVE_LIMIT_MS)])
  }

  readonly refreshTitleBarOverlay = (): void => {
    if (!IS_MAC && !this.#deps.quitting()) this.window?.setTitleBarOverlay(this.#titleBarOverlay())
  }

  #operatorUiIsDark(): boolean {
    const theme = this.#deps.uiTheme()
    return theme === 'system' ? nativeTheme.shouldUseDarkColors : theme === 'dark'
  }

  #titleBarOverlay() {
    return { ...FRAME_COLORS[this.#operatorUiIsDark() ? 'dark' : 'light'], height: TITLE_BAR_HEIGHT }
  }

  /** The show stays on air meanwhile. An installed application has no Reload, so nobody else would bring the page back. */
  #reloadAfterCrashes(window: BrowserWindow): void {
    let nextReloadAt = 0
    window.webContents.on('render-process-gone', (_event, { reason }) => {
      const isLeaving = () => window.isDestroyed() || this.#deps.quitting()
      if (reason === 'clean-exit' || isLeaving()) return
      console.error('[shell] operator page gone:', reason)
      this.#rendererReady = false
      const delay = Math.max(0, nextReloadAt - performance.now())
      nextReloadAt = performance.now() + delay + CRASH_RELOAD_GAP_MS
      setTimeout(() => isLeaving() || window.webContents.reload(), delay)
    })
  }

  #createMainWindow(): void {
    const { location, mainT, quitting, state, opened, moved } = this.#deps
    const overlay = this.#titleBarOverlay()
    const titleBar: BrowserWindowConstructorOptions = IS_MAC
      ? { titleBarStyle: 'hiddenInset', trafficLightPosition: { x: 14, y: 14 } }
      : { titleBarStyle: 'hidden', titleBarOverlay: overlay, autoHideMenuBar: false }
    const window = new BrowserWindow({
      width: 1280,
      height: 800,
      minWidth: 1024,
      minHeight: 600,
      backgroundColor: overlay.color,
      ...(WINDOW_ICON && { icon: WINDOW_ICON }),
      ...titleBar,
      webPreferences: sandboxedPage('index'),
    })
    this.#window = window
    this.#rendererReady = false
    // The menu stays for its keyboard shortcuts.
    if (!IS_MAC) window.setMenuBarVisibility(false)

    const contents = window.webContents
    contents.on('did-finish-load', () => quitting() || this.notify('presentation-state', state()))
    contents.on('did-start-navigation', ({ isMainFrame, isSameDocument }) => {
      if (isMainFrame && !isSameDocument) this.#rendererReady = false
    })
    this.#reloadAfterCrashes(window)
    contents.on('context-menu', (_event, params) => {
      if (quitting()) return
      const items = editMenuTemplate(mainT(), params, (word) => contents.replaceMisspelling(word))
      if (items.length > 0) Menu.buildFromTemplate(items).popup({ window })
    })
    window.on('move', moved)
    window.on('closed', () => {
      this.#window = null
      this.#rendererReady = false
      // The hidden output windows would keep the application running.
      if (!IS_MAC) app.quit()
    })

    opened()
    loadPage(window, location, 'index').catch((error: unknown) => {
      if (!window.isDestroyed() && !quitting()) console.error('[shell] the operator page did not load', error)
    })
  }
}
