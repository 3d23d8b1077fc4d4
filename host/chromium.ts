import { type ChildProcess, spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { createInterface } from 'node:readline'
import type { Readable, Writable } from 'node:stream'
import { setTimeout as sleep } from 'node:timers/promises'
import { ignore } from './contract.ts'
import { DevToolsPipe, type Session } from './devtools.ts'
import { findBrowser } from './find-browser.ts'
import { asksForHeadless } from './switches.ts'

/** One window of the browser, with the one page in it. */
export interface Tab {
  browser: Session
  page: Session
  targetId: string
  windowId: number
}

const START_ATTEMPTS = 20
const RETRY_MS = 250
const CLOSE_TIMEOUT_MS = 5000
const LOG_TAIL = 2000

/** The page script puts each use of these to the program first; all others are refused. */
const PERMISSIONS = [
  'videoCapture',
  'audioCapture',
  'midi',
  'midiSysex',
  'clipboardReadWrite',
  'clipboardSanitizedWrite',
] as const

/** One browser process. It ends by itself when its pipe closes, so it never outlives this process. */
export class Chromium {
  static readonly running = new Set<Chromium>()

  static async start(profile: string, switches: string[]): Promise<Chromium> {
    const binary = findBrowser()
    if (!binary) throw new Error('No Chromium, Chrome or Edge is installed')
    for (let attempt = 1; ; attempt++) {
      const chromium = new Chromium(binary, [...switches, `--user-data-dir=${profile}`])
      if (await chromium.#prepare()) return chromium
      // 0 and 21 tell that the browser of a killed run still holds the profile; it is about to go.
      const isProfileBusy = [0, 21].includes((await chromium.exited) ?? -1)
      if (!isProfileBusy || attempt === START_ATTEMPTS)
        throw new Error(`${binary} did not start\n${chromium.#log}`)
      await sleep(RETRY_MS)
    }
  }

  readonly browser: Session
  /** With its exit code; null after a signal. */
  readonly exited: Promise<number | null>
  readonly #binary: string
  readonly #args: string[]
  readonly #process: ChildProcess
  readonly #pipe: DevToolsPipe
  #log = ''

  private constructor(binary: string, args: string[]) {
    this.#binary = binary
    this.#args = args
    // In a process group of its own, so that Ctrl+C reaches only the program, which then quits in order.
    this.#process = spawn(binary, args, {
      detached: true,
      stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    })
    const [, , log, output, input] = this.#process.stdio
    this.#pipe = new DevToolsPipe(input as Readable, output as Writable)
    this.browser = this.#pipe.browser
    Chromium.running.add(this)

    createInterface(log as Readable).on('line', (line) => {
      if (line.startsWith('DevTools listening')) console.warn(line)
      this.#log = `${this.#log}${line}\n`.slice(-LOG_TAIL)
    })
    this.exited = new Promise((resolve) => {
      const ended = (code: number | null) => {
        Chromium.running.delete(this)
        resolve(code)
        // A turn later: the program begins to quit before it sees its windows go.
        setImmediate(() => this.#pipe.closeAll())
      }
      this.#process.on('exit', ended).on('error', (error) => {
        this.#log = error.message
        ended(null)
      })
    })
  }

  async openTab(background: string): Promise<Tab> {
    const { browser } = this
    const targetId = await this.#createWindow(background)
    const { sessionId } = await browser.send('Target.attachToTarget', { targetId, flatten: true })
    const page = this.#pipe.session(sessionId)
    const { windowId } = await browser.send('Browser.getWindowForTarget', { targetId })
    return { browser, page, targetId, windowId }
  }

  async close(): Promise<void> {
    this.browser.send('Browser.close').catch(ignore)
    const deadline = setTimeout(() => this.#process.kill('SIGKILL'), CLOSE_TIMEOUT_MS)
    await this.exited
    clearTimeout(deadline)
  }

  #prepare(): Promise<boolean> {
    return Promise.all([
      this.browser.send('Browser.grantPermissions', { permissions: [...PERMISSIONS] }),
      this.browser.send('Target.setDiscoverTargets', { discover: true, filter: [{ type: 'page' }] }),
    ]).then(
      () => true,
      () => false,
    )
  }

  async #createWindow(background: string): Promise<string> {
    const { browser } = this
    if (asksForHeadless(this.#args)) {
      return (await browser.send('Target.createTarget', { url: 'about:blank', newWindow: true })).targetId
    }

    // Only a second launch, which hands over to the running browser, gets a window without tabs.
    const mark = randomUUID()
    const blank = `data:text/html,${encodeURIComponent(`<body id="${mark}" bgcolor="${background}">`)}`
    const args = this.#args.filter((arg) => /^--(user-data-dir|no-sandbox|ozone-platform)/.test(arg))
    spawn(this.#binary, [...args, `--app=${blank}`], { stdio: 'ignore' })
    return new Promise((resolve) => {
      const look = ({ targetInfo }: { targetInfo: { targetId: string; url: string } }) => {
        if (!targetInfo.url.includes(mark)) return
        browser.off('Target.targetCreated', look).off('Target.targetInfoChanged', look)
        resolve(targetInfo.targetId)
      }
      browser.on('Target.targetCreated', look).on('Target.targetInfoChanged', look)
    })
  }
}
