/*
 * Builds the page's API from the two lists of channel names, so that a plain channel needs no code
 * of its own here. Request methods pass their arguments on to `invoke`, and event methods
 * subscribe and return the way to unsubscribe.
 */
import { EVENT_CHANNELS, REQUEST_CHANNELS } from './channel-names.ts'
import type { EventChannel, Events, RequestChannel, Requests } from './channels.ts'

/**
 * Has to give the same names as `camelCase` below, since the cast at the end of
 * `createOperatorApi` would hide a difference.
 */
type CamelCase<S extends string> = S extends `${infer Head}-${infer Tail}`
  ? `${Head}${Capitalize<CamelCase<Tail>>}`
  : S

type Method<C extends RequestChannel> = (...args: Parameters<Requests[C]>) => Promise<ReturnType<Requests[C]>>

/** `window.api`: a method for each request, named after its channel, and an `on…` for each event. */
export type OperatorApi = {
  [C in Exclude<RequestChannel, 'bible-update-info' | 'media-register-image'> as CamelCase<C>]: Method<C>
} & {
  updateBibleInfo: Method<'bible-update-info'>
  mediaRegisterImage: (name: string, bytes: Uint8Array) => ReturnType<Method<'media-register-image'>>
} & {
  [C in EventChannel as CamelCase<`on-${C}`>]: (callback: (...payload: Events[C]) => void) => () => void
}

type Listener = (event: unknown, ...payload: unknown[]) => void

export interface PageChannels {
  invoke(channel: string, ...args: unknown[]): Promise<unknown>
  on(channel: string, listener: Listener): unknown
  removeListener(channel: string, listener: Listener): unknown
}

const camelCase = (name: string) => name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase())

export function createOperatorApi(ipc: PageChannels): OperatorApi {
  const api: Record<string, unknown> = {}
  for (const channel of REQUEST_CHANNELS) {
    const name = channel === 'bible-update-info' ? 'updateBibleInfo' : camelCase(channel)
    api[name] = (...args: unknown[]) => ipc.invoke(channel, ...args)
  }
  // Must follow the loop, which has already put a plain pass-through under this name. The channel
  // takes one object, not two arguments.
  api.mediaRegisterImage = (name: string, bytes: Uint8Array) =>
    ipc.invoke('media-register-image', { name, bytes })

  for (const channel of EVENT_CHANNELS) {
    api[camelCase(`on-${channel}`)] = (callback: (...payload: unknown[]) => void) => {
      // The event object would give the page a way to send on any channel.
      const listener: Listener = (_event, ...payload) => callback(...payload)
      ipc.on(channel, listener)
      // Removal goes by identity, so it needs the wrapper that was registered, not the callback.
      return () => void ipc.removeListener(channel, listener)
    }
  }
  return api as OperatorApi
}
