/*
 * Runs `lanStream` against a pretended server under fake timers, so that minutes of waiting pass
 * at once. `connect` starts a client and returns the server's end, with switches for refusing and
 * for `active`, a log of the callbacks and the second of each request. The tests feed the body or
 * fire page events, let time pass, and then compare the log and the request times.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lanStream } from './stream.ts'

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  // A bare EventTarget is enough: the stream adds a listener and reads `hidden`, which is
  // undefined here and so counts as visible.
  vi.stubGlobal('document', new EventTarget())
  vi.stubGlobal('window', new EventTarget())
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** A client, and the server's end of its newest request. */
function connect(refuse = false) {
  const server = {
    refuse,
    active: true,
    log: [] as string[],
    openedAt: [] as number[],
    body: null as ReadableStreamDefaultController<Uint8Array> | null,
  }
  const client = lanStream({
    active: () => server.active,
    onUp: () => server.log.push('up'),
    onDown: () => server.log.push('down'),
    onEvent: (name, data) => server.log.push(`${name} ${data}`),
    async open(signal) {
      server.openedAt.push(Date.now() / 1000)
      const body = new ReadableStream<Uint8Array>({
        start(controller) {
          server.body = controller
          // Imitates fetch, where an abort also fails a body that is still being read.
          signal.addEventListener('abort', () => controller.error(signal.reason))
        },
      })
      return new Response(body, { status: server.refuse ? 503 : 200 })
    },
  })
  client.start()
  return server
}

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
const bytesOf = (text: string) => new TextEncoder().encode(text)

test.for([1, 7, 1000])('events arrive whole and once when cut every %i bytes', async (size) => {
  const server = connect()
  // Cuts of 1 and 7 bytes both fall inside the two bytes of "è"; 1000 sends everything in one
  // piece.
  const bytes = bytesOf(
    'event: state\ndata: "è🙂"\n\n: ping\n\nevent: lone\n\ndata: a\ndata: b\n\ndata: cut\n',
  )
  for (let at = 0; at < bytes.length; at += size) server.body?.enqueue(bytes.slice(at, at + size))
  await seconds(0)
  // The ping and the event without data leave no trace, and the name falls back to 'message' after
  // `lone`. The last data has no blank line after it and is not delivered.
  expect(server.log).toEqual(['up', 'state "è🙂"', 'message ab'])
})

test('retries wait ever longer, and begin anew after a success', async () => {
  const server = connect(true)
  await seconds(44)
  server.refuse = false
  await seconds(2)
  server.body?.close()
  await seconds(1)
  // The waits are 1, 2, 4 and 8 seconds, then 15 twice at the cap. The success at 45 resets them,
  // so the close at 46 is followed by a request at 47.
  expect(server.openedAt).toEqual([0, 1, 3, 7, 15, 30, 45, 47])
  expect(server.log).toEqual(['up', 'down', 'up'])
})

test('a minute of silence, a page that wakes and a network that returns each reconnect, while there is a token', async () => {
  const server = connect()
  await seconds(50)
  server.body?.enqueue(bytesOf(': ping\n\n'))
  await seconds(71)
  document.dispatchEvent(new Event('visibilitychange'))
  await seconds(1)
  window.dispatchEvent(new Event('online'))
  await seconds(30)
  server.active = false
  window.dispatchEvent(new Event('online'))
  await seconds(100)
  // The last bytes come at 50. The check at 110 finds exactly 60 seconds, which is still allowed,
  // and the one at 120 reconnects. The two page events follow at 121 and 122, and the one without
  // a token opens nothing.
  expect(server.openedAt).toEqual([0, 120, 121, 122])
  // Only the silence reports 'down'; the page events replace a stream that still counts as up.
  expect(server.log).toEqual(['up', 'down', 'up', 'up', 'up'])
})
