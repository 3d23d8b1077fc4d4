import { create } from 'zustand'
import { parseJson } from '#core/parse.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { PresentationState } from '#core/show/state.ts'
import { load, store } from './storage.ts'
import { lanStream } from './stream.ts'

export interface Link {
  token: string | null
  /** The last token was refused. */
  expired: boolean
  connected: boolean
}

interface ConnectionOptions {
  /** The first that holds a token counts; a new token goes under the very first. */
  tokenKeys: readonly [string, ...string[]]
  onState: (state: PresentationState) => void
  onItems?: (items: PlaylistItem[]) => void
  onUp?: () => void
}

/** The page is on its way to pairing, and nothing else need be said. */
export class Unauthorized extends Error {}

export const postJson = (body: object): RequestInit => ({
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
})

/** A page's token, its requests and its event stream. */
export function createConnection({ tokenKeys, onState, onItems, onUp }: ConnectionOptions) {
  const storedToken = tokenKeys.map(load).find(Boolean) ?? null
  const useLink = create<Link>(() => ({ token: storedToken, expired: false, connected: false }))
  let streamHasSpoken = false

  const stream = lanStream({
    open: (signal) => request('/events', { signal }),
    active: () => useLink.getState().token !== null,
    onUp() {
      useLink.setState({ connected: true })
      onUp?.()
    },
    onDown: () => useLink.setState({ connected: false }),
    onEvent(name, data) {
      const value = (name === 'state' || (name === 'items' && onItems)) && parseJson(data)
      if (!value) return
      streamHasSpoken = true
      if (name === 'state') onState(value as PresentationState)
      else onItems?.(value as PlaylistItem[])
    },
  })

  /** Only that very token: this page or another tab may have paired again since it was sent. */
  function forget(refused: string | null): void {
    for (const key of tokenKeys) if (load(key) === refused) store(key, null)
    if (refused !== useLink.getState().token) return
    stream.stop()
    useLink.setState({ token: null, expired: true, connected: false })
  }

  async function request(path: string, init: RequestInit = {}): Promise<Response> {
    const { token } = useLink.getState()
    const headers = new Headers(init.headers)
    if (token) headers.set('Authorization', `Bearer ${token}`)
    const response = await fetch(path, { ...init, headers, cache: 'no-store' })
    if (response.status !== 401) return response
    forget(token)
    throw new Unauthorized()
  }

  async function apiJson<T>(path: string): Promise<T> {
    const response = await request(path)
    if (!response.ok) throw new Error(`The server answered ${response.status}`)
    return (await response.json()) as T
  }

  async function boot(): Promise<void> {
    if (!useLink.getState().token) return
    streamHasSpoken = false
    stream.start()
    const first = await apiJson<{ state: PresentationState; items?: PlaylistItem[] }>('/state').catch(
      () => null,
    )
    // A slow answer is older than whatever the stream has brought meanwhile.
    if (!first || streamHasSpoken) return
    if (first.items) onItems?.(first.items)
    onState(first.state)
  }

  function adopt(token: string): void {
    store(tokenKeys[0], token)
    useLink.setState({ token, expired: false })
    void boot()
  }

  return { useLink, request, apiJson, boot, adopt }
}
