/*
 * Gives Electron's BrowserWindow interface to a tab in a Chromium browser. The constructor returns
 * at once and the tab is opened afterwards, so the window's place is kept in a Placement that can
 * be changed before there is a tab. Closing can start from the program, through tryClose, or from
 * the browser, through the tab's close event; both end in destroy, which runs once. The windows
 * register themselves in app.windows, which decides when the program quits.
 */
import { EventEmitter, once } from 'node:events'
import { resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { pathToFileURL } from 'node:url'
import type * as Electron from 'electron'
import { app } from './app.ts'
import { offscreenBrowser, windowBrowser } from './browsers.ts'
import { Chromium, type Tab } from './chromium.ts'
import { allows, createEvent, ignore, type PartOf, strict } from './contract.ts'
import { Placement } from './placement.ts'
import { screen } from './screen.ts'
import { isHeadless } from './switches.ts'
import { WebContents } from './web-contents.ts'

type Options = Electron.BrowserWindowConstructorOptions

/** How long a closing page may take for its last words. */
const UNLOAD_MS = 2000
const CLOSE_AGAIN_MS = 1000
/** Room for the window manager's frame, which a browser does not report. */
const TITLE_BAR_HEIGHT = 40

/** Electron centres a window that is given no place, and cuts it down to the work area whatever its options say. */
function firstBounds({ x, y, width = 800, height = 600 }: Options): Electron.Rectangle {
  // Both coordinates are needed, and then the bounds are taken as they are. Otherwise 800 by 600
  // in a work area of 1920 by 1040 at 0, 0 gives x = 560 and y = 40 + 200 = 240, with 40 for the
  // title bar.
  if (x !== undefined && y !== undefined) return { x, y, width, height }
  const area = screen.getPrimaryDisplay().workArea
  const titleBar = isHeadless ? 0 : TITLE_BAR_HEIGHT
  const size = { width: Math.min(width, area.width), height: Math.min(height, area.height - titleBar) }
  return {
    x: area.x + Math.round((area.width - size.width) / 2),
    y: area.y + titleBar + Math.round((area.height - titleBar - size.height) / 2),
    ...size,
  }
}

/** From "#rrggbb" or "#aarrggbb". */
function rgba(color: string) {
  // Padding with f makes a missing alpha opaque: "#000000" becomes ff000000 and a = 1, while
  // "#80000000" gives 128 / 255, about 0.5.
  const [a = 255, r = 0, g = 0, b = 0] = Buffer.from(color.slice(1).padStart(8, 'f'), 'hex')
  return { r, g, b, a: a / 255 }
}

export class BrowserWindow extends EventEmitter implements PartOf<Electron.BrowserWindow, 'webContents'> {
  static getAllWindows = () => [...app.windows] as BrowserWindow[]

  readonly webContents: WebContents
  readonly setMenuBarVisibility = ignore
  readonly setTitleBarOverlay = ignore
  readonly setAlwaysOnTop = ignore
  readonly setVisibleOnAllWorkspaces = ignore
  readonly #options: Options
  readonly #placement: Placement
  #tab: Tab | undefined
  #isClosing = false

  constructor(options: Options = {}) {
    super()
    this.#options = options
    this.#placement = new Placement({
      bounds: firstBounds(options),
      isVisible: options.show ?? true,
      isMinimized: false,
      isFullScreen: false,
    })
    this.webContents = new WebContents(options.webPreferences ?? {})
    app.windows.add(this)
    // Comes before the tab is opened, so listeners can attach themselves to the contents before a
    // page exists.
    app.emit('web-contents-created', createEvent(), this.webContents)
    this.#open()
  }

  isDestroyed = () => this.webContents.isDestroyed()
  /**
   * Hands out a copy, so that a caller who changes it does not move the window's stored place.
   */
  getBounds = () => ({ ...this.#placement.place.bounds })
  isVisible = () => this.#placement.place.isVisible
  isMinimized = () => this.#placement.place.isMinimized
  isFullScreen = () => this.#placement.place.isFullScreen
  /**
   * Fields are set in the order written, so this has to stay below isFullScreen. The same goes for
   * setSimpleFullScreen.
   */
  isSimpleFullScreen = this.isFullScreen
  setBounds = (bounds: Partial<Electron.Rectangle>) =>
    this.#placement.change({ bounds: { ...this.getBounds(), ...bounds } })
  setContentSize = (width: number, height: number) => this.setBounds({ width, height })
  setFullScreen = (isFullScreen: boolean) => this.#placement.change({ isFullScreen })
  setSimpleFullScreen = this.setFullScreen
  showInactive = () => this.#placement.change({ isVisible: true, isMinimized: false })
  hide = () => this.#placement.change({ isVisible: false })
  restore = () => this.#placement.change({ isMinimized: false })
  focus = () => this.#placement.focus()
  close = () => void this.tryClose()
  loadURL = (url: string) => this.webContents.loadURL(url)

  show(): void {
    this.showInactive()
    this.focus()
  }

  loadFile(file: string, { query }: Electron.LoadFileOptions = {}): Promise<void> {
    const url = pathToFileURL(resolve(app.getAppPath(), file))
    url.search = new URLSearchParams(query).toString()
    return this.loadURL(url.href)
  }

  destroy(): void {
    // The delete fails the second time, so the closed event is sent once even when tryClose and
    // the tab's close event both get here.
    if (!app.windows.delete(this)) return
    this.#closeTab()
    this.webContents.markDestroyed()
    this.emit('closed')
    // An emit without listeners returns false, and then the program quits by itself, as Electron
    // does.
    if (app.windows.size === 0 && !app.isQuitting && !app.emit('window-all-closed')) app.quit()
  }

  async tryClose(): Promise<boolean> {
    // Listeners are asked once. A further call while the window is closing skips the question and
    // just waits.
    if (!this.#isClosing && !allows(this, 'close')) return false
    this.#isClosing = true
    if (this.#tab) {
      this.#tab.page.send('Page.close').catch(ignore)
      // The page's own closing leads through #tabClosed to destroy and its closed event, which
      // wins the race. If it takes longer than 2000 ms, the destroy below closes the tab anyway.
      await Promise.race([once(this, 'closed'), sleep(UNLOAD_MS)])
    }
    this.destroy()
    return true
  }

  refresh(): void {
    this.#placement.refresh(() => this.isDestroyed() || this.emit('move'))
  }

  /** The browser forgets the request when a navigation commits meanwhile, so it is repeated until the tab is gone. */
  #closeTab(): void {
    // The loop ends when #tabClosed clears #tab, or when the browser rejects the request.
    this.#tab?.browser
      .send('Target.closeTarget', { targetId: this.#tab.targetId })
      .then(() => setTimeout(() => this.#closeTab(), CLOSE_AGAIN_MS), ignore)
  }

  #open(): void {
    this.#openTab().catch((error: unknown) => {
      // Closing a window or quitting while the tab is still opening makes it fail as well, and
      // that is no error worth reporting.
      if (this.isDestroyed() || app.isQuitting) return
      console.error('[host] A window could not be opened:', error)
      this.destroy()
    })
  }

  async #openTab(): Promise<void> {
    const { backgroundColor = '#ffffff', webPreferences: { offscreen } = {} } = this.#options
    const chromium = await (offscreen ? offscreenBrowser() : windowBrowser())
    const tab = (this.#tab = await chromium.openTab(backgroundColor))
    // The window may have been destroyed while the browser was starting. At that time destroy had
    // no tab to close, so it is done here.
    if (this.isDestroyed()) return this.#closeTab()
    tab.page.on('close', () => this.#tabClosed(Chromium.running.has(chromium)))

    await tab.page.send('Emulation.setDefaultBackgroundColorOverride', { color: rgba(backgroundColor) })
    await (offscreen
      ? this.webContents.painter.start(tab.page, this.getBounds())
      : this.#placement.attach(tab))
    // Attached last, so the background and the painter or the placement are set up before the
    // contents get the tab.
    await this.webContents.attach(tab)
  }

  /**
   * A browser asks nobody before it closes a window, so a refused close opens it again. The one question that it
   * does ask, "beforeunload", would be answered by any DevTools client that is attached.
   */
  #tabClosed(canReopen: boolean): void {
    this.#tab = undefined
    if (this.isDestroyed()) return
    // A close that was already agreed to is not asked about again. A refused one opens a new tab,
    // unless the whole browser has gone, as then there is nothing to reopen it in.
    if (this.#isClosing || allows(this, 'close') || !canReopen) this.destroy()
    else this.#open()
  }
}

strict('BrowserWindow', BrowserWindow.prototype)
