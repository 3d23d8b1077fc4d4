import { type PlaylistItem, parsePlaylist } from '#core/running-order/playlist.ts'
import { sameValue } from '#core/same-value.ts'
import { type Advance, dueAdvance } from '#core/show/auto-advance.ts'
import { followPages } from '#core/show/follow-pages.ts'
import { type Intent, stampIntent } from '#core/show/intent.ts'
import { commitSnapshot, type ReduceResult } from '#core/show/machine.ts'
import type { PropDef } from '#core/show/prop.ts'
import { reconcile } from '#core/show/reconcile.ts'
import { reduce, resumeOnAir } from '#core/show/reduce.ts'
import { resolveSlide } from '#core/show/refs.ts'
import { fromRunningOrder, resolveState, type StateSources } from '#core/show/resolve-state.ts'
import { initialSnapshot, type PresentationSnapshot } from '#core/show/snapshot.ts'
import type { PresentationState, VideoOnBlack } from '#core/show/state.ts'
import { normalizeTransition } from '#core/show/transition.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'

export interface ControllerDeps {
  themes: () => { themes: readonly PresentationTheme[]; activeThemeId: string | null }
  videoOnBlack: () => VideoOnBlack
  crossItems?: () => boolean | undefined
  props?: () => readonly PropDef[]
  now?: () => number
  /** Runs `task` once after `ms`; what it returns cancels that. */
  schedule?: (ms: number, task: () => void) => () => void
}

export type StateListener = (state: PresentationState) => void

function systemSchedule(ms: number, task: () => void): () => void {
  const timeout = setTimeout(task, ms)
  return () => clearTimeout(timeout)
}

/** The one owner of the show: it holds the running order and the snapshot, and tells every receiver of a change. */
export class PresentationController {
  readonly #deps: ControllerDeps
  readonly #listeners = new Set<StateListener>()
  #snapshot: PresentationSnapshot
  #items: readonly PlaylistItem[] = []
  #pending: { advance: Advance; cancel: () => void } | null = null
  #resumesBlack = false
  #disposed = false

  constructor(deps: ControllerDeps, transition?: unknown) {
    this.#deps = deps
    this.#snapshot = initialSnapshot(normalizeTransition(transition))
  }

  /**
   * When a listener changes the show, those after it get the newer state first and the older one after it:
   * see `skipOlderStates`.
   */
  onChange(listener: StateListener): () => void {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Ends auto-advance for good. Intents still work. */
  dispose(): void {
    this.#disposed = true
    this.#scheduleAuto()
  }

  get snapshotState(): PresentationSnapshot {
    return this.#snapshot
  }

  /** With the standby item. */
  get items(): readonly PlaylistItem[] {
    return this.#items
  }

  /** Whether an output might still ask for the file. A hash is too long to occur in a text by accident. */
  isMediaInUse(hash: string): boolean {
    return [this.#snapshot, ...this.#items].some((record) => JSON.stringify(record).includes(hash))
  }

  dispatch(intent: Intent): ReduceResult {
    const sources = this.#sources()
    return this.#apply(reduce(this.#snapshot, stampIntent(intent, sources.now), sources), sources)
  }

  /** For the loss of the last output: off air, in a way that `resumeLive` can undo. */
  goOffAir(): ReduceResult {
    if (this.#snapshot.isLive) this.#resumesBlack = this.#snapshot.isBlack
    return this.dispatch({ type: 'offAir' })
  }

  /** For an output that has come back: live again, black if `goOffAir` found it so, and nothing else moves. */
  resumeLive(): ReduceResult {
    return this.#apply(resumeOnAir(this.#snapshot, this.#resumesBlack), this.#sources())
  }

  /** Throws on a malformed running order, and the previous one stays. */
  setPlaylist(raw: unknown): void {
    const items = parsePlaylist(raw)
    const keyBefore = this.#derivedKey()
    const followed = followPages(this.#snapshot, { playlist: this.#items }, { playlist: items })
    this.#items = items
    const sources = this.#sources()
    const { state } = reconcile(followed, sources, sources.now)
    if (this.#apply(commitSnapshot(this.#snapshot, state), sources).changed) return
    if (sameValue(keyBefore, this.#derivedKey())) this.#scheduleAuto()
    else this.#emit(sources)
  }

  /** Call it after the props library has changed. */
  refreshProps(): void {
    if (this.#snapshot.layers.props) this.#emit(this.#sources())
  }

  /** Call it after the themes or a setting have changed. It broadcasts exactly once. */
  refresh(): void {
    const sources = this.#sources()
    this.#snapshot = reconcile(this.#snapshot, sources, sources.now).state
    this.#emit(sources)
  }

  state(): PresentationState {
    return resolveState(this.#snapshot, this.#sources())
  }

  /** Read once for an operation, so that the rules and the broadcast see the same library and the same time. */
  #sources(): StateSources {
    const deps = this.#deps
    return {
      ...deps.themes(),
      playlist: this.#items,
      crossItems: deps.crossItems?.() === true,
      props: () => deps.props?.() ?? [],
      videoOnBlack: deps.videoOnBlack(),
      now: deps.now?.() ?? Date.now(),
    }
  }

  #derivedKey(): unknown {
    const order = { playlist: this.#items }
    return [resolveSlide(order, this.#snapshot.program), fromRunningOrder(this.#snapshot, order)]
  }

  #apply(result: ReduceResult, sources: StateSources): ReduceResult {
    if (!result.changed) return result
    this.#snapshot = result.state
    this.#emit(sources)
    return result
  }

  #emit(sources: StateSources): void {
    this.#scheduleAuto()
    const state = resolveState(this.#snapshot, sources)
    for (const listener of this.#listeners) {
      try {
        listener(state)
      } catch (error) {
        console.error('[presentation] listener failed', error)
      }
    }
  }

  /** Runs after every change, so an advance that is still pending when its time comes is still the right one. */
  #scheduleAuto(): void {
    const advance = this.#disposed ? null : dueAdvance(this.#snapshot, { playlist: this.#items })
    if (sameValue(advance, this.#pending?.advance)) return
    this.#pending?.cancel()
    this.#pending = null
    if (!advance) return
    const cancel = (this.#deps.schedule ?? systemSchedule)(advance.seconds * 1000, () => {
      if (this.#pending?.advance !== advance) return
      this.#pending = null
      this.dispatch({ type: advance.intent })
    })
    this.#pending = { advance, cancel }
  }
}
