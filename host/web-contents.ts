/*
 * Presents a browser tab, steered by DevTools commands, as Electron's web contents. loadURL
 * records an address and navigates at once if a tab is attached; otherwise attach does it when the
 * tab is ready. Browser events then update the URL and the loading flag and are emitted again
 * under Electron's names, and the promise of loadURL settles by those same events. In the other
 * direction, requests of the page arrive through the link and are passed on to the IPC,
 * permission, window and theme code.
 */
import { EventEmitter } from 'node:events'
import type * as Electron from 'electron'
import type { Tab } from './chromium.ts'
import { createEvent, ignore, type PartOf, strict } from './contract.ts'
import { invoke } from './ipc-main.ts'
import { nativeTheme } from './native-theme.ts'
import { OffscreenPainter } from './offscreen.ts'
import { logPageErrors } from './page-errors.ts'
import { PageLink } from './page-link.ts'
import type { PageRequests } from './page-script.ts'
import { customSchemes, loopbackUrl } from './protocol.ts'
import { requestPermission } from './session.ts'

type WindowOpenHandler = Parameters<Electron.WebContents['setWindowOpenHandler']>[0]

let lastId = 0

/** The page of a window. It exists before its tab does, and lives on in a new tab after a refused close. */
export class WebContents extends EventEmitter implements PartOf<Electron.WebContents> {
  readonly id = ++lastId
  /** Offscreen pages, the only ones that the program mutes, are silent anyway. */
  readonly setAudioMuted = ignore
  readonly replaceMisspelling = ignore
  readonly painter = new OffscreenPainter((area, image) => this.emit('paint', createEvent(), area, image))
  readonly #preferences: Electron.WebPreferences
  #tab: Tab | undefined
  #link: PageLink | undefined
  #url = ''
  /** What the program itself last asked for. */
  #requestedUrl = ''
  #isLoading = false
  #isDestroyed = false
  #windowOpenHandler: WindowOpenHandler | undefined

  constructor(preferences: Electron.WebPreferences) {
    super()
    this.#preferences = preferences
  }

  getURL = () => this.#url
  isLoading = () => this.#isLoading
  isDestroyed = () => this.#isDestroyed
  setWindowOpenHandler = (handler: WindowOpenHandler) => void (this.#windowOpenHandler = handler)
  setFrameRate = (fps: number) => void (this.painter.fps = fps)
  invalidate = () => this.painter.repaint()
  reload = () => void this.#tab?.page.send('Page.reload').catch(ignore)

  loadURL(url: string): Promise<void> {
    this.#requestedUrl = url
    this.#isLoading = true
    this.#navigate()
    // Each listener removes the other, so a settled load leaves none behind. A load that a later
    // one overtakes emits nothing of its own: its promise settles with the next load that finishes
    // or fails.
    const loaded = new Promise<void>((resolve, reject) => {
      const finish = () => {
        this.off('did-fail-load', fail)
        resolve()
      }
      const fail = (_event: unknown, _code: number, reason: string) => {
        this.off('did-finish-load', finish)
        reject(new Error(`${reason} loading '${url}'`))
      }
      this.once('did-finish-load', finish).once('did-fail-load', fail)
    })
    // As in Electron, a caller may leave the failure to the event.
    loaded.catch(ignore)
    return loaded
  }

  send(channel: string, ...args: unknown[]): void {
    if (this.#isDestroyed) throw new TypeError('Object has been destroyed')
    // With no link, before the first attach is done or after a crash, the message is dropped.
    this.#link?.send({ channel, args })
  }

  /** As in Electron, it never settles when the page hangs or goes away meanwhile. */
  async executeJavaScript(expression: string): Promise<unknown> {
    if (this.#isDestroyed) throw new TypeError('Object has been destroyed')
    const answer = await this.#tab?.page
      .send('Runtime.evaluate', { expression, awaitPromise: true, returnByValue: true })
      .catch(ignore)
    // Reached without a tab or after a failed command. A script that throws does get an answer,
    // with exceptionDetails, and rejects below.
    if (!answer) return new Promise(ignore)
    if (answer.exceptionDetails) throw new Error('Script failed to execute')
    return answer.result.value
  }

  async attach(tab: Tab): Promise<void> {
    const link = new PageLink(tab, this.#requests)
    const { page } = tab
    // The listeners go on before Page.enable, so that no event of the tab slips by.
    this.#followNavigation(tab)
    page.on('Inspector.targetCrashed', () => {
      this.#link = undefined
      this.emit('render-process-gone', createEvent(), { reason: 'crashed', exitCode: 1 })
    })
    // The link was cleared at the crash, so that nothing is sent to a dead page; the same one
    // serves the reloaded page.
    page.on('Inspector.targetReloadedAfterCrash', () => (this.#link = link))
    await Promise.all([
      page.send('Page.enable'),
      link.install(this.#preferences.preload),
      logPageErrors(page, this.getURL),
      this.#interceptRequests(tab),
      // The one way to keep a page drawing while its window is hidden.
      page.send('Emulation.setFocusEmulationEnabled', {
        enabled: this.#preferences.backgroundThrottling === false,
      }),
    ])
    // Set only now, so that the first navigation in this tab finds the preload and the
    // interception in place. On a first attach, a loadURL during the wait above just records its
    // address, which #navigate then picks up.
    this.#tab = tab
    this.#link = link
    this.#navigate()
  }

  markDestroyed(): void {
    // The flag comes first, so that listeners of 'destroyed' already see it, and they are removed
    // only after they have heard the event. A loadURL still open at this point never settles.
    this.#isDestroyed = true
    this.painter.stop()
    this.emit('destroyed')
    this.removeAllListeners()
  }

  readonly #requests: PageRequests = {
    invoke: (channel, args) =>
      invoke({ sender: this, senderFrame: { url: this.#url, parent: null } }, channel, args),
    permission: (name, details) => requestPermission(this, name, { ...details, requestingUrl: this.#url }),
    openWindow: (url) => void this.#windowOpenHandler?.({ url } as Electron.HandlerDetails),
    colorScheme: (isDark) => nativeTheme.update(isDark),
  }

  #navigate(): void {
    const url = this.#requestedUrl
    if (!url) return
    this.#tab?.page.send('Page.navigate', { url }).then(({ errorText }) => {
      // An aborted load has given way to a later one.
      if (!errorText || errorText === 'net::ERR_ABORTED') return
      // The code is the same for each failure; only the text tells them apart, as
      // 'ERR_FILE_NOT_FOUND' from 'net::ERR_FILE_NOT_FOUND'.
      this.emit('did-fail-load', createEvent(), -2, errorText.replace('net::', ''), url, true)
    }, ignore)
  }

  #followNavigation(tab: Tab): void {
    const { page, targetId } = tab
    // Neither the blank page that a tab starts with nor the browser's error page is the program's.
    let showsOwnPage = false
    page.on('Page.frameStartedNavigating', ({ frameId, url, navigationType }) => {
      const details = {
        url,
        isMainFrame: frameId === targetId,
        isSameDocument: /sameDocument/i.test(navigationType),
      }
      if (details.isMainFrame && !details.isSameDocument) this.#isLoading = true
      this.emit('did-start-navigation', createEvent(details))
    })
    page.on('Page.frameNavigated', ({ frame }) => {
      if (frame.parentId) return
      showsOwnPage = !/^(about|data|chrome-error):/.test(frame.url)
      if (showsOwnPage) this.#url = frame.url + (frame.urlFragment ?? '')
    })
    page.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      if (frameId === targetId) this.#url = url
    })
    page.on('Page.loadEventFired', () => {
      if (!showsOwnPage) return
      // Else the mouse's back button would lead to the blank page.
      page.send('Page.resetNavigationHistory').catch(ignore)
      this.emit('did-finish-load', createEvent())
    })
    page.on('Page.frameStoppedLoading', ({ frameId }) => {
      // A tab that is not yet attached, or no longer, must not clear the flag: the blank page of a
      // new tab stops loading while the program's address still waits.
      if (frameId === targetId && this.#tab === tab) this.#isLoading = false
    })
  }

  async #interceptRequests({ page, targetId }: Tab): Promise<void> {
    page.on(
      'Fetch.requestPaused',
      ({ requestId, request: { url }, resourceType, frameId, redirectedRequestId }) => {
        // Anything but a document is paused only if it matches a custom scheme below. It is
        // fetched from the loopback server, while the page still sees the original address.
        if (resourceType !== 'Document') {
          loopbackUrl(url)
            .then((served) => page.send('Fetch.continueRequest', { requestId, url: served }))
            .catch(ignore)
          return
        }
        const event = createEvent({ url })
        // A load that the program asked for raises no event; a link to another page raises
        // 'will-navigate'. Listeners run within emit, so their preventDefault is known by the next
        // test.
        if (frameId === targetId && url !== this.#requestedUrl) {
          this.emit(redirectedRequestId ? 'will-redirect' : 'will-navigate', event, url)
        }
        if (event.defaultPrevented)
          page.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' }).catch(ignore)
        else page.send('Fetch.continueRequest', { requestId }).catch(ignore)
      },
    )
    const schemes = customSchemes.map((scheme) => ({ urlPattern: `${scheme}://*` }))
    await page.send('Fetch.enable', { patterns: [{ resourceType: 'Document' }, ...schemes] })
  }
}

strict('webContents', WebContents.prototype)
