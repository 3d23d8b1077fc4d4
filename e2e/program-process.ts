import { type ChildProcess, spawn } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { DialogOptions, Report } from '../host/driver.ts'
import { CACHE, ROOT } from '../scripts/lib/paths.ts'

export interface ProcessOptions {
  userDataDir: string
  /** Switches for the browser and arguments for the program. */
  args?: string[]
  env?: NodeJS.ProcessEnv
  /** The user's home folder. By default one without the libraries of other programs, which would be offered. */
  home?: string
  /** The folder of another Electron application than ours. */
  appDir?: string
}

const EMPTY_HOME = join(CACHE, 'home')
const WAIT_MS = 30_000
const POLL_MS = 20

/** The built program on the host, headless, as a process: its log, its errors, its dialogs and its end. */
export class ProgramProcess {
  /** Standard output and standard error so far. */
  log = ''
  /** The options of every file dialog that was opened. */
  readonly dialogs: DialogOptions[] = []
  /** What was handed to the system's browser. */
  readonly openedUrls: string[] = []
  /** With the exit code; null when it was killed. */
  readonly exited: Promise<number | null>
  readonly userDataDir: string
  readonly pid: number
  readonly #child: ChildProcess
  readonly #errors: string[] = []
  readonly #expected: (string | RegExp)[] = []
  readonly #answers: string[][] = []
  #hasEnded = false

  constructor({ userDataDir, args = [], env, appDir = ROOT, home = EMPTY_HOME }: ProcessOptions) {
    mkdirSync(home, { recursive: true })
    const appData = join(home, '.config')
    const folders = { HOME: home, USERPROFILE: home, APPDATA: appData, XDG_CONFIG_HOME: appData }
    this.userDataDir = userDataDir
    this.#child = spawn(
      process.execPath,
      [join(ROOT, 'host', 'main.ts'), appDir, '--headless', '--no-sandbox', ...args],
      {
        env: {
          ...process.env,
          ...folders,
          LC_ALL: 'en_US.UTF-8',
          ORVANTA_USER_DATA_DIR: userDataDir,
          ...env,
        },
        stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
        // A process group of its own, like a command in a terminal.
        detached: true,
      },
    )
    this.pid = this.#child.pid ?? Number.NaN
    for (const stream of [this.#child.stdout, this.#child.stderr]) {
      stream?.setEncoding('utf8').on('data', (text: string) => (this.log += text))
    }
    this.#child.on('message', (report: Report) => this.#receive(report))
    this.exited = new Promise((resolve) => {
      this.#child.on('close', (code) => {
        this.#hasEnded = true
        resolve(code)
      })
    })
  }

  /** What the next file dialog answers. A dialog without an answer is cancelled. */
  answerDialog(...paths: string[]): void {
    this.#answers.push(paths)
  }

  /** Errors that hold this text, or match it, are part of the test. */
  allowError(pattern: string | RegExp): void {
    this.#expected.push(pattern)
  }

  /** What the main process or a page logged as an error, or threw, without `allowError`. */
  unexpectedErrors(): string[] {
    const matches = (text: string, pattern: string | RegExp) =>
      typeof pattern === 'string' ? text.includes(pattern) : pattern.test(text)
    return this.#errors.filter((text) => !this.#expected.some((pattern) => matches(text, pattern)))
  }

  /** Quits in order, as a user does, and answers the exit code. A program that hangs is killed. */
  async quit(): Promise<number | null> {
    // A second signal would cut the quit short.
    if (!this.#child.killed) this.#child.kill('SIGTERM')
    const deadline = setTimeout(() => {
      this.#errors.push('The program did not quit')
      void this.kill()
    }, WAIT_MS)
    return this.exited.finally(() => clearTimeout(deadline))
  }

  /** Like a power cut. */
  async kill(): Promise<void> {
    this.#child.kill('SIGKILL')
    await this.exited
  }

  /** Polls until `find` has something. Fails with the log when the program ends first, or after a long time. */
  async waitFor<T>(what: string, find: () => T | undefined | Promise<T | undefined>): Promise<T> {
    for (
      const deadline = Date.now() + WAIT_MS;
      !this.#hasEnded && Date.now() < deadline;
      await sleep(POLL_MS)
    ) {
      const found = await find()
      if (found !== undefined) return found
    }
    throw new Error(
      `${this.#hasEnded ? 'The program ended' : 'Time ran out'} while waiting for ${what}\n${this.log}`,
    )
  }

  #receive(report: Report): void {
    switch (report.type) {
      case 'error':
        return void this.#errors.push(report.text)
      case 'external':
        return void this.openedUrls.push(report.url)
      case 'dialog':
        this.dialogs.push(report.options)
        return void this.#child.send(this.#answers.shift() ?? [])
    }
  }
}
