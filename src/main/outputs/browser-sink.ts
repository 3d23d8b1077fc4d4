import type { OutputConfig } from '#core/outputs/config.ts'
import { following, offAirState } from '#core/outputs/off-air.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import type { OutputWindow, OutputWindowEvents } from './sink.ts'

export interface OutputFeed {
  /** The access key; empty makes the feed unreachable. */
  token: string
  /** What a page that connects now is shown; null before the first state. */
  state: () => OutputRenderState | null
}

/** What browser sources need of the LAN server. Feeds outlive its stops and starts. */
export interface OutputFeedServer {
  /** Null withdraws the feed. */
  setOutputFeed(outputId: string, feed: OutputFeed | null): void
  pushOutput(outputId: string, state: OutputRenderState): void
  outputConnections(outputId: string): number
}

/** No window: the pages run in the streaming software and follow a feed of the LAN server. */
export function createBrowserOutput(
  { id, browser }: OutputConfig,
  events: OutputWindowEvents,
  remote: () => OutputFeedServer | null,
  now: () => number,
): OutputWindow {
  let visible = false
  let destroyed = false
  let last: OutputRenderState | null = null
  let pushed: OutputRenderState | null = null

  function stateAfter(previous: OutputRenderState | null): OutputRenderState | null {
    if (!last) return null
    // At the moment of showing, `last` is still from off air and holds a slide that may be meant to stay black.
    const onAir = visible && (last.isLive || last.output.kind === 'stage')
    // A page sets its clock by the state, and the last change may be minutes old.
    return following(previous, { ...(onAir ? last : offAirState(last)), now: now() })
  }

  function push(): void {
    pushed = stateAfter(pushed)
    if (pushed) remote()?.pushOutput(id, pushed)
  }

  function setVisible(value: boolean): void {
    if (visible === value) return
    visible = value
    push()
  }

  remote()?.setOutputFeed(id, { token: browser?.token ?? '', state: () => stateAfter(null) })
  queueMicrotask(() => {
    if (!destroyed) events.loaded()
  })

  return {
    isDestroyed: () => destroyed,
    isVisible: () => visible,
    project: () => setVisible(true),
    hide: () => setVisible(false),
    send(state) {
      last = state
      if (visible) push()
    },
    destroy() {
      destroyed = true
      remote()?.setOutputFeed(id, null)
    },
    connections: () => remote()?.outputConnections(id) ?? 0,
  }
}
