import type { OutputRenderState } from '#core/outputs/render-state.ts'

export type OutputSubscribe = (callback: (state: OutputRenderState) => void) => () => void

/** `window.outputApi`: an output page can only listen. */
export interface OutputApi {
  onSlideUpdate: OutputSubscribe
}

/** The first state can arrive before the view has subscribed, so a late subscriber gets the latest one at once. */
export function createOutputApi(listen: (receive: (state: OutputRenderState) => void) => void): OutputApi {
  const subscribers = new Set<(state: OutputRenderState) => void>()
  let latest: OutputRenderState | undefined
  listen((state) => {
    latest = state
    for (const subscriber of subscribers) subscriber(state)
  })
  return {
    onSlideUpdate(callback) {
      subscribers.add(callback)
      if (latest) callback(latest)
      return () => void subscribers.delete(callback)
    },
  }
}
