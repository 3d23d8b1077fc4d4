import type { createWire } from './wire.ts'

/** What a page can ask of the host. */
export interface PageRequests {
  invoke(channel: string, args: unknown[]): unknown
  permission(name: string, details: object): Promise<boolean>
  openWindow(url: string): void
  colorScheme(isDark: boolean): void
}

export type FromPage = { id: number; request: keyof PageRequests; args: unknown[] }
export type ToPage = { id: number; result?: unknown; error?: string } | { channel: string; args: unknown[] }

/** Ends a slice of a message that goes on. The text of a message has no line breaks. */
export const GOES_ON = '\n'

export type Parcel = { slice: string; isLast: boolean } | { url: string }

type Wanted = MediaStreamConstraints
type Listener = (event: object, ...args: unknown[]) => void
type Preload = (require: (name: string) => unknown, module: object, exports: object) => void

/** Runs in every document before its own scripts. It travels as source, so it uses nothing outside itself. */
export function pageScript(
  binding: string,
  goesOn: string,
  makeWire: typeof createWire,
  preload: Preload,
): void {
  const post = Reflect.get(window, binding) as (text: string) => void
  Reflect.deleteProperty(window, binding)
  if (window !== top) return

  const wire = makeWire({
    encode: (bytes) => (bytes as Uint8Array & { toBase64(): string }).toBase64(),
    decode: (text) => (Uint8Array as unknown as { fromBase64(text: string): Uint8Array }).fromBase64(text),
  })
  // The host reads the first slices of a long message while the browser still copies the next.
  const SLICE_LENGTH = 100_000
  const waiting = new Map<number, { resolve(result: unknown): void; reject(error: Error): void }>()
  let listeners: { channel: string; listener: Listener }[] = []
  let lastId = 0
  let slices = ''

  // One character beyond ASCII would halve the speed at which the browser passes on the whole text.
  const inAscii = (json: string) =>
    json.replace(/[\u0080-\uffff]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`)

  const ask = <R extends keyof PageRequests>(request: R, ...args: Parameters<PageRequests[R]>) =>
    new Promise((resolve, reject) => {
      let text = inAscii(wire.write({ id: ++lastId, request, args } satisfies FromPage))
      for (; text.length > SLICE_LENGTH; text = text.slice(SLICE_LENGTH))
        post(text.slice(0, SLICE_LENGTH) + goesOn)
      post(text)
      waiting.set(lastId, { resolve, reject })
    })

  function readFile(url: string): string {
    const request = new XMLHttpRequest()
    request.open('GET', url, false)
    request.overrideMimeType('text/plain; charset=utf-8')
    request.send()
    return request.responseText
  }

  function receive(parcel: Parcel): void {
    if ('slice' in parcel && !parcel.isLast) return void (slices += parcel.slice)
    const text = 'url' in parcel ? readFile(parcel.url) : slices + parcel.slice
    slices = ''
    const message = wire.read(text) as ToPage
    if ('channel' in message) {
      // As microtasks, so that a listener's exception is reported like any other of the page.
      for (const { channel, listener } of listeners) {
        if (channel === message.channel) queueMicrotask(() => listener({}, ...message.args))
      }
      return
    }
    if (message.error === undefined) waiting.get(message.id)?.resolve(message.result)
    else waiting.get(message.id)?.reject(new Error(message.error))
    waiting.delete(message.id)
  }
  Object.defineProperty(window, Symbol.for(binding), { value: receive })

  // The browser knows all file pages as one origin, so the program is asked here, page by page.
  function guard(owner: object | undefined, method: string, name: (options?: Wanted) => [string, object?]) {
    if (!owner || !(method in owner)) return
    const original = Reflect.get(owner, method) as (options?: Wanted) => unknown
    Reflect.set(owner, method, async (options?: Wanted) => {
      const [permission, details = {}] = name(options)
      if (await ask('permission', permission, details)) return original.call(owner, options)
      throw new DOMException('Permission denied', 'NotAllowedError')
    })
  }
  guard(navigator.mediaDevices, 'getUserMedia', (wanted) => [
    'media',
    { mediaTypes: (['video', 'audio'] as const).filter((type) => wanted?.[type]) },
  ])
  // Electron asks under this name with or without SysEx.
  guard(navigator, 'requestMIDIAccess', () => ['midiSysex'])
  for (const method of ['write', 'writeText'])
    guard(navigator.clipboard, method, () => ['clipboard-sanitized-write'])
  for (const method of ['read', 'readText']) guard(navigator.clipboard, method, () => ['clipboard-read'])

  // Refused before a window exists: closing one that a DevTools client holds paused would freeze this page.
  window.open = (url = 'about:blank') => {
    void ask('openWindow', new URL(url, location.href).href)
    return null
  }
  function refuseLinkWindow(event: MouseEvent): void {
    const link = event.composedPath().find((node) => node instanceof HTMLAnchorElement)
    if (!link?.href || event.defaultPrevented || event.button > 1) return
    const staysHere = ['', '_self', '_top', '_parent'].includes(link.target)
    if (staysHere && !(event.button === 1 || event.ctrlKey || event.metaKey || event.shiftKey)) return
    event.preventDefault()
    window.open(link.href)
  }
  addEventListener('click', refuseLinkWindow)
  addEventListener('auxclick', refuseLinkWindow)

  const dark = matchMedia('(prefers-color-scheme: dark)')
  dark.addEventListener('change', () => void ask('colorScheme', dark.matches))
  if (dark.matches) void ask('colorScheme', true)

  const electron = {
    contextBridge: {
      exposeInMainWorld: (name: string, api: object) =>
        Object.defineProperty(window, name, { value: Object.freeze({ ...api }), enumerable: true }),
    },
    ipcRenderer: {
      invoke: (channel: string, ...args: unknown[]) => ask('invoke', channel, args),
      on: (channel: string, listener: Listener) => void listeners.push({ channel, listener }),
      removeListener(channel: string, listener: Listener) {
        listeners = listeners.filter((entry) => entry.channel !== channel || entry.listener !== listener)
      },
    },
  }
  function require(name: string): unknown {
    if (name === 'electron') return electron
    throw new Error(`module not found: ${name}`)
  }
  const exports = {}
  preload(require, { exports }, exports)
}
