import { offAirState } from '#core/outputs/apply-look.ts'
import type { OutputConfig } from '#core/outputs/config.ts'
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
): OutputWindow {
  let visible = false
  let destroyed = false
  let last: OutputRenderState | null = null

  const shownState = () => (last && !visible ? offAirState(last) : last)

  function push(): void {
    const state = shownState()
    if (state) remote()?.pushOutput(id, state)
  }

  function setVisible(value: boolean): void {
    if (visible === value) return
    visible = value
    push()
  }

  remote()?.setOutputFeed(id, { token: browser?.token ?? '', state: shownState })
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
