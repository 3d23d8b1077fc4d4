/*
 * Holds what one output is set to, where it is placed and what carries it, and derives from these
 * whether it should have a sink and whether that sink may show. The sink is made elsewhere and put
 * into the slot, which can drop it again. A failure drops the sink and is counted; too many within
 * a minute set `givenUp`, which turns both answers to no until `reconfigure` clears it.
 */
import { MINUTE_MS } from '#core/day.ts'
import { targetOf, type OutputConfig } from '#core/outputs/config.ts'
import type { Placement } from '#core/outputs/placement.ts'
import type { DisplayInfo, OutputStatus } from '#core/outputs/status.ts'
import type { OutputWindow } from './sink.ts'

export const MAX_RECOVERIES_PER_MINUTE = 5

/** The values a sink is made from: a sender cannot change its size or name, a window its size, a feed its key. */
function sinkSignature(output: OutputConfig): string {
  const target = targetOf(output)
  // A value that does not matter to the target is null, so a new resolution leaves a display
  // output's window open.
  return JSON.stringify([
    target,
    target === 'window' || target === 'ndi' ? output.resolution : null,
    target === 'ndi' ? [output.ndi, output.name] : null,
    target === 'browser' ? output.browser : null,
  ])
}

/** One configured output with its place, its sink and its record of failures. */
export class OutputSlot {
  config: OutputConfig
  placement: Placement = { displayId: null, issue: null }
  sink: OutputWindow | undefined
  loaded = false
  givenUp = false
  #recoveries: number[] = []

  constructor(config: OutputConfig) {
    this.config = config
  }

  /**
   * A sink that was destroyed from elsewhere counts as none, even while the field still holds it.
   */
  get openSink(): OutputWindow | undefined {
    return this.sink?.isDestroyed() ? undefined : this.sink
  }

  get isStage(): boolean {
    return this.config.kind === 'stage'
  }

  /**
   * Other placement issues keep the sink, merely hidden, because `canShow` is stricter.
   */
  get wantsSink(): boolean {
    return this.config.enabled && !this.givenUp && this.placement.issue !== 'ndi-unavailable'
  }

  get canShow(): boolean {
    return !this.givenUp && this.placement.issue === null
  }

  /** Every save, even an unchanged one, gives a failing output a fresh start. */
  reconfigure(config: OutputConfig): void {
    // Compares with the old config, so it must run before the assignment below.
    if (sinkSignature(config) !== sinkSignature(this.config)) this.dropSink()
    this.config = config
    this.givenUp = false
    this.#recoveries = []
  }

  showOrHide(isLive: boolean, displays: readonly DisplayInfo[]): void {
    const sink = this.openSink
    if (this.canShow && (isLive || this.isStage)) {
      // Null when the placed display is not in the list or none is set.
      sink?.project(displays.find(({ id }) => id === this.placement.displayId)?.bounds ?? null)
    } else if (sink?.isVisible()) {
      sink.hide()
    }
  }

  dropSink(): void {
    // Taken before the field is cleared, so whatever runs during `destroy` already finds the slot
    // empty.
    const sink = this.openSink
    this.sink = undefined
    this.loaded = false
    sink?.destroy()
  }

  sinkFailed(now: number): void {
    this.dropSink()
    this.#recoveries = this.#recoveries.filter((time) => now - time <= MINUTE_MS)
    // With failures at 0, 10, 20, 30 and 40 seconds the list is full, and a sixth at 50 gives up.
    if (this.#recoveries.length < MAX_RECOVERIES_PER_MINUTE) {
      this.#recoveries.push(now)
      return
    }
    console.error(`[output ${this.config.id}] too many crashes; output disabled until reconfigured`)
    this.givenUp = true
  }

  status(): OutputStatus {
    const sink = this.openSink
    return {
      id: this.config.id,
      displayId: this.placement.displayId ?? this.config.displayId,
      issue: this.givenUp ? 'crashed' : this.placement.issue,
      onAir: this.canShow && sink?.isVisible() === true,
      connections: sink?.connections?.() ?? null,
    }
  }
}
