/*
 * Keeps a slot for every configured output and brings its window in line with the config, the
 * displays and the air state. Changes to outputs, displays or windows lead to `update`, which
 * places the outputs, drops or opens windows, shows or hides them, and then either switches the
 * air state or broadcasts and reports. Switching runs `update` again from inside, and that nested
 * run does the broadcast. Window events come back through `#openSink`, where a failure leads to
 * `update` too.
 */
import { applyLook } from '#core/outputs/apply-look.ts'
import type { OutputConfig } from '#core/outputs/config.ts'
import { placeOutputs, type TargetCheck } from '#core/outputs/placement.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { DisplayInfo, OutputsSnapshot, OutputStatus } from '#core/outputs/status.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { CustomFont } from '#core/themes/custom-font.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { OutputSlot } from './output-slot.ts'
import type { OutputWindow, OutputWindowEvents } from './sink.ts'

export interface OutputManagerDeps {
  /**
   * Events fired before this returns are ignored, as the slot does not hold the window yet.
   */
  createWindow: (output: OutputConfig, events: OutputWindowEvents) => OutputWindow
  displays: () => DisplayInfo[]
  operatorDisplayId: () => number | null
  isLive: () => boolean
  baseState: () => PresentationState
  themes: () => readonly PresentationTheme[]
  /** This and `resumeLive` change the presentation, which calls `update` again before they return. */
  goOffAir: () => void
  /** Brings back exactly what `goOffAir` took away. */
  resumeLive: () => void
  changed: (snapshot: OutputsSnapshot) => void
  now: () => number
  targetIssue?: TargetCheck
  customFonts?: () => CustomFont[]
  ndiAvailable?: () => boolean | null
  browserBaseUrls?: () => string[]
}

/** Feeds every configured output from the one presentation, through unplugged displays and crashed pages. */
export class OutputManager {
  readonly #deps: OutputManagerDeps
  #slots: OutputSlot[] = []
  /**
   * As found by the last `#place`, so that showing and reporting use the displays that placement
   * used.
   */
  #displays: DisplayInfo[] = []
  #operatorDisplayId: number | null = null
  /** The show went off air for want of an output, and returns as soon as one can be shown. */
  #suspended = false
  #lastReport = ''
  #disposed = false

  constructor(deps: OutputManagerDeps) {
    this.#deps = deps
  }

  get configs(): readonly OutputConfig[] {
    return this.#slots.map(({ config }) => config)
  }

  setOutputs(list: readonly OutputConfig[]): void {
    const previous = this.#slots
    // `#slots` still holds the old list while this runs, so an output whose id stays keeps its
    // slot. The clone cuts the configs off from the caller's objects.
    this.#slots = structuredClone(list).map((config) => {
      const slot = this.#slot(config.id)
      slot?.reconfigure(config)
      return slot ?? new OutputSlot(config)
    })
    for (const slot of previous) if (!this.#slots.includes(slot)) slot.dropSink()
    this.update()
  }

  /**
   * Places anew, so the answer fits the displays of this moment; no window is opened for it.
   */
  canGoLive(): boolean {
    this.#place()
    return this.#reachesAudience()
  }

  /** The operator has decided about the air state: a returning display no longer does. */
  clearSuspended(): void {
    this.#suspended = false
  }

  displaysChanged(): void {
    this.update()
  }

  /** `base` is a state that the caller has just resolved. */
  update(base?: PresentationState): void {
    // A late call would otherwise open windows again after `dispose`.
    if (this.#disposed) return
    this.#place()
    for (const slot of this.#slots) {
      if (!slot.wantsSink) slot.dropSink()
      else if (!slot.sink) this.#openSink(slot)
    }
    const isLive = this.#deps.isLive()
    for (const slot of this.#slots) slot.showOrHide(isLive, this.#displays)

    // One rule decides both ways, so that going off air and returning can never call each other without end.
    const reachesAudience = this.#reachesAudience()
    // With nothing enabled but stage monitors there is no audience to lose, and the show stays
    // live.
    const audience = this.#slots.filter((slot) => slot.config.enabled && !slot.isStage)
    if (isLive && !reachesAudience && audience.length > 0) {
      // If the one audience output can no longer be shown but has not given up, the show is
      // suspended and `resumeLive` follows as soon as `canShow` is true again. If every audience
      // output has given up, nothing brings the show back by itself.
      this.#suspended = audience.some((slot) => !slot.givenUp)
      this.#deps.goOffAir()
    } else if (!isLive && reachesAudience && this.#suspended) {
      // Cleared first, since `resumeLive` runs `update` again before it returns.
      this.#suspended = false
      this.#deps.resumeLive()
    } else {
      // Not done in the branches above: the nested `update` has taken care of it there, and `base`
      // was resolved before the switch.
      this.broadcast(base)
      this.#report()
    }
  }

  /**
   * `broadcast` passes `base` and `themes` in, so that they are resolved once for all outputs; a
   * single page that has just loaded relies on the defaults.
   */
  stateFor(
    output: OutputConfig,
    base = this.#deps.baseState(),
    themes = this.#deps.themes(),
  ): OutputRenderState {
    const state = applyLook(base, output, themes)
    const fonts = this.#deps.customFonts?.() ?? []
    if (fonts.length > 0) state.output.fonts = fonts
    return state
  }

  /**
   * A window that is still loading is passed over: its `loaded` event sends it the state of that
   * later moment.
   */
  broadcast(base?: PresentationState): void {
    const receivers = this.#slots.filter((slot) => slot.loaded && slot.openSink)
    if (receivers.length === 0) return
    const state = base ?? this.#deps.baseState()
    const themes = this.#deps.themes()
    for (const { sink, config } of receivers) sink?.send(this.stateFor(config, state, themes))
  }

  status(): OutputStatus[] {
    return this.#slots.map((slot) => slot.status())
  }

  snapshot(): OutputsSnapshot {
    this.#place()
    // `#describe` hands out the slots' own configs, hence the clone.
    return structuredClone(this.#describe())
  }

  dispose(): void {
    // Raised first, so that an `update` set off by a closing window does nothing.
    this.#disposed = true
    for (const slot of this.#slots) slot.dropSink()
  }

  windowFor(id: string): OutputWindow | undefined {
    return this.#slot(id)?.sink
  }

  #slot(id: string): OutputSlot | undefined {
    return this.#slots.find(({ config }) => config.id === id)
  }

  #place(): void {
    this.#displays = this.#deps.displays()
    this.#operatorDisplayId = this.#deps.operatorDisplayId()
    const placed = placeOutputs(this.configs, this.#displays, this.#operatorDisplayId, this.#deps.targetIssue)
    // An output without a result keeps its former placement.
    for (const slot of this.#slots) slot.placement = placed.get(slot.config.id) ?? slot.placement
  }

  /** A stage monitor alone neither lets the show go live nor keeps it live. */
  #reachesAudience(): boolean {
    return this.#slots.some((slot) => !slot.isStage && slot.canShow)
  }

  #openSink(slot: OutputSlot): void {
    let sink: OutputWindow | undefined
    // Lets an event through only while its window is the slot's current one: a late `closed` from
    // a replaced window must not count as a failure of its successor.
    const whileCurrent = (react: () => void) => () => {
      if (sink && sink === slot.sink) react()
    }
    // A crash and a close are treated alike: the slot notes the failure with its time, and
    // `update` opens a new window if the slot still wants one and has none.
    const recover = whileCurrent(() => {
      slot.sinkFailed(this.#deps.now())
      this.update()
    })
    const loaded = whileCurrent(() => {
      slot.loaded = true
      slot.openSink?.send(this.stateFor(slot.config))
    })
    sink = this.#deps.createWindow(slot.config, { loaded, crashed: recover, closed: recover })
    slot.sink = sink
  }

  #describe(): OutputsSnapshot {
    return {
      outputs: [...this.configs],
      status: this.status(),
      displays: this.#displays,
      operatorDisplayId: this.#operatorDisplayId,
      canGoLive: this.#reachesAudience(),
      ndiAvailable: this.#deps.ndiAvailable?.() ?? null,
      browserBaseUrls: this.#deps.browserBaseUrls?.() ?? [],
    }
  }

  #report(): void {
    const snapshot = this.#describe()
    const text = JSON.stringify(snapshot)
    // An `update` often alters nothing that is reported; comparing the text keeps `changed` quiet
    // then.
    if (text === this.#lastReport) return
    this.#lastReport = text
    this.#deps.changed(structuredClone(snapshot))
  }
}
