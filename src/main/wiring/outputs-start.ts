import { defaultOutput, type OutputConfig } from '#core/outputs/config.ts'
import type { Desk } from './desk.ts'
import { runIntent } from './run-intent.ts'

/** The outputs wait for the operator page's first running order, so that it paints first, but no longer than this. */
const OUTPUTS_START_FALLBACK_MS = 2000

export class OutputsStart {
  readonly #desk: Desk
  readonly #started = Promise.withResolvers<void>()
  readonly outputsStarted = this.#started.promise
  #hasBegun = false
  #hasRunningOrder = false

  constructor(desk: Desk) {
    this.#desk = desk
  }

  get hasBegun(): boolean {
    return this.#hasBegun
  }

  /** A new library gets one audience output on the first free display. */
  storedOutputs(): OutputConfig[] {
    const { life, mainT } = this.#desk
    return life.running().repo.ensureOutputs(() => defaultOutput(mainT()('outputs.defaultName')))
  }

  awaitRunningOrder(): void {
    setTimeout(() => this.#startOutputs(), OUTPUTS_START_FALLBACK_MS)
  }

  /** On a slow computer the outputs have given up waiting for the first one, but the standby screen has not. */
  published(): void {
    if (this.#hasRunningOrder) return
    this.#hasRunningOrder = true
    setImmediate(() => {
      if (this.#desk.life.quit.quitting()) return
      this.#startOutputs()
      this.#standbyOnLaunch()
    })
  }

  #startOutputs(): void {
    const { life } = this.#desk
    if (this.#hasBegun || life.quit.quitting()) return
    this.#hasBegun = true
    try {
      life.running().updater.start()
      life.running().outputs.setOutputs(this.storedOutputs())
    } catch (error) {
      console.error('[outputs] start failed', error)
    }
    this.#started.resolve()
  }

  #standbyOnLaunch(): void {
    const services = this.#desk.life.running()
    const { repo, controller } = services
    if (!repo.getAppSettings().standbyOnLaunch || controller.snapshotState.isLive) return
    if (!controller.items.some((item) => item.standby)) return
    const result = runIntent(services, { type: 'standby' })
    if (!result.ok) console.warn('[standby] not on air at launch:', result.error)
  }
}
