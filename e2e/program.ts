import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { type Browser, type CDPSession, chromium, type Page } from 'playwright'
import { ignore } from '../host/contract.ts'
import { type ProcessOptions, ProgramProcess } from './program-process.ts'

export interface Screen {
  label: string
  x: number
  y: number
  width: number
  height: number
}

export const OPERATOR_SCREEN: Screen = { label: 'Operator', x: 0, y: 0, width: 1600, height: 900 }
export const PROJECTOR: Screen = { label: 'Projector', x: 1600, y: 0, width: 1920, height: 1080 }

export interface LaunchOptions extends Partial<ProcessOptions> {
  /** The first is the primary one. */
  screens?: Screen[]
  /** The driver slows every page that it is attached to. For so long it leaves the program alone. */
  attachAfterMs?: number
}

const ACTION_TIMEOUT_MS = 15_000

const screenInfo = ({ label, x, y, width, height }: Screen) =>
  `{${x},${y} ${width}x${height} label='${label}'}`

export const temporaryDir = (): string => mkdtempSync(join(tmpdir(), 'orvanta-'))

/** A killed program's browser may still be writing its profile. */
export const removeDir = (dir: string): void => rmSync(dir, { recursive: true, force: true, maxRetries: 20 })

/** The running program as a user meets it: its pages, its windows and the screens around it. */
export class Program extends ProgramProcess {
  /** Starts the built program and waits for its operator page. `await using` or `close` ends it. */
  static async launch(options: LaunchOptions = {}): Promise<Program> {
    const program = new Program(options)
    try {
      await sleep(options.attachAfterMs)
      await program.#connect()
      return program
    } catch (error) {
      await program.close()
      throw error
    }
  }

  operator!: Page
  /** For whatever else the DevTools protocol can do to the browser. */
  devtools!: CDPSession
  #browser: Browser | undefined
  readonly #options: LaunchOptions
  readonly #crashed = new WeakSet<Page>()

  private constructor(options: LaunchOptions) {
    const { screens = [OPERATOR_SCREEN, PROJECTOR], args = [], userDataDir = temporaryDir() } = options
    const switches = [
      '--remote-debugging-port=0',
      '--use-fake-device-for-media-stream',
      '--mute-audio',
      `--screen-info=${screens.map(screenInfo).join('')}`,
    ]
    super({ ...options, userDataDir, args: [...switches, ...args] })
    this.#options = options
    // The answer to every request that is still on its way when a test ends.
    this.allowError('The application is quitting')
  }

  /** The pages that are open and have not crashed. */
  pages(): Page[] {
    return (
      this.#browser
        ?.contexts()[0]
        ?.pages()
        .filter((page) => !this.#crashed.has(page)) ?? []
    )
  }

  /** Waits for a page to be there and loaded. */
  page(what: string, matches: (url: URL) => boolean): Promise<Page> {
    return this.waitFor(what, async () => {
      const page = this.pages().find((candidate) => matches(new URL(candidate.url() || 'about:blank')))
      return page?.waitForLoadState().then(() => page, ignore as () => undefined)
    })
  }

  /** The page of a screen or window output; without an id, of whichever there is. */
  output(id?: string): Promise<Page> {
    return this.page(
      id ? `the page of output "${id}"` : 'an output page',
      ({ pathname, searchParams }) =>
        pathname.endsWith('/output.html') && (!id || searchParams.get('output') === id),
    )
  }

  /** Where a page's window is. A hidden window has the state "minimized". */
  async windowOf(page: Page) {
    const { windowId, bounds } = await this.#ask(page, (session) =>
      session.send('Browser.getWindowForTarget'),
    )
    const { left: x = 0, top: y = 0, width = 0, height = 0, windowState: state } = bounds
    return { windowId, x, y, width, height, state }
  }

  /** Drags the operator window onto a screen. */
  async moveOperatorTo({ x, y }: Pick<Screen, 'x' | 'y'>): Promise<void> {
    const { windowId } = await this.windowOf(this.operator)
    await this.devtools.send('Browser.setWindowBounds', { windowId, bounds: { left: x, top: y } })
  }

  /** As with a real cable, the program notices a moment later. The screen gets a new display id. */
  async plug({ label, x, y, width, height }: Screen): Promise<void> {
    await this.devtools.send('Emulation.addScreen', { label, left: x, top: y, width, height })
  }

  async unplug({ label }: Pick<Screen, 'label'>): Promise<void> {
    const { screenInfos } = await this.devtools.send('Emulation.getScreenInfos')
    const screen = screenInfos.find((info) => info.label === label)
    if (!screen) throw new Error(`No screen is labelled "${label}"`)
    await this.devtools.send('Emulation.removeScreen', { screenId: screen.id })
  }

  /** Ends the page's renderer process. The `Page` is of no use afterwards. */
  async crash(page: Page): Promise<void> {
    const session = await page.context().newCDPSession(page)
    this.#crashed.add(page)
    const gone = new Promise((resolve) => page.once('crash', resolve).once('close', resolve))
    session.send('Page.crash').catch(ignore)
    await gone
  }

  /** The way to a page that was reloaded after a crash. Every earlier `Page` is of no use afterwards. */
  async reconnect(): Promise<void> {
    await this.#browser?.close()
    await this.#connect()
  }

  /** Starts the program again on the same user data directory, and answers that process's exit code. */
  launchSecondInstance(...args: string[]): Promise<number | null> {
    return new ProgramProcess({ ...this.#options, userDataDir: this.userDataDir, args }).exited
  }

  /** Quits, and removes the user data directory unless it was given. */
  async close(): Promise<void> {
    await this.quit()
    await this.#browser?.close()
    if (!this.#options.userDataDir) removeDir(this.userDataDir)
  }

  [Symbol.asyncDispose] = () => this.close()

  async #connect(): Promise<void> {
    const address = await this.waitFor(
      'the browser',
      () => /DevTools listening on (\S+)\n/.exec(this.log)?.[1],
    )
    this.#browser = await chromium.connectOverCDP(address)
    this.#browser.contexts()[0]?.setDefaultTimeout(ACTION_TIMEOUT_MS)
    this.devtools = await this.#browser.newBrowserCDPSession()
    this.operator = await this.page('the operator page', ({ pathname }) => pathname.endsWith('/index.html'))
  }

  async #ask<T>(page: Page, question: (session: CDPSession) => Promise<T>): Promise<T> {
    const session = await page.context().newCDPSession(page)
    return question(session).finally(() => void session.detach().catch(ignore))
  }
}
