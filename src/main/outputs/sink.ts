import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { DisplayBounds } from '#core/outputs/status.ts'

/** What carries one output: a window, an NDI source or a browser-source feed. */
export interface OutputWindow {
  isDestroyed(): boolean
  isVisible(): boolean
  /** Bounds for a display output, else null. Called on every update: it must do nothing when nothing changed. */
  project(bounds: DisplayBounds | null): void
  hide(): void
  send(state: OutputRenderState): void
  /** Reports neither `closed` nor `crashed`. */
  destroy(): void
  connections?(): number
}

/** Never raised while the sink is being made: the manager does not know it yet. */
export interface OutputWindowEvents {
  /** The page was loaded or reloaded and needs the current state. */
  loaded(): void
  crashed(): void
  closed(): void
}
