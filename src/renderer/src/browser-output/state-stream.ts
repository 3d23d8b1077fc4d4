import type { OutputSubscribe } from '#bridge/output-api.ts'
import type { OutputRenderState } from '#core/outputs/render-state.ts'
import { asRecord, isPlainRecord, parseJson } from '#core/parse.ts'

const REOPEN_MS = 10_000

/** The states of an event stream. While it is down the subscriber hears nothing, and so keeps the last one. */
export const stateStream =
  (url: string): OutputSubscribe =>
  (receive) => {
    let source: EventSource
    let reopen: ReturnType<typeof setTimeout> | undefined

    function open(): void {
      source = new EventSource(url)
      source.addEventListener('state', ({ data }: MessageEvent<string>) => {
        const state = asRecord(parseJson(data))
        if (isPlainRecord(state.output) && isPlainRecord(state.layers))
          receive(state as unknown as OutputRenderState)
      })
      // The browser retries a dropped connection by itself, but gives up for good after an error answer.
      source.addEventListener('error', () => {
        if (source.readyState === EventSource.CLOSED) reopen = setTimeout(open, REOPEN_MS)
      })
    }

    open()
    return () => {
      clearTimeout(reopen)
      source.close()
    }
  }
