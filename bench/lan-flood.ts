// Runs in a thread of its own, so that the clients' work is not taken for the server's.
import { createSocket } from 'node:dgram'
import { once } from 'node:events'
import { connect } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import { workerData } from 'node:worker_threads'
import { toBuffer } from 'osc-min'

/**
 * What the bench hands to this thread as `workerData`: the load to make, the port to aim at and a
 * device token for the HTTP requests.
 */
export interface Flood {
  kind: 'rest' | 'songs' | 'http' | 'pipelined' | 'osc'
  port: number
  token: string
}

const { kind, port, token } = workerData as Flood
const FLOOD_MS = 1500
const headers = { Authorization: `Bearer ${token}` }
const get = async (path: string) =>
  (await fetch(`http://127.0.0.1:${port}${path}`, { headers })).arrayBuffer()

/**
 * Looks at the clock only between two pieces of work, so the last one may end after the time is
 * up.
 */
async function repeat(work: () => Promise<unknown>): Promise<void> {
  for (const end = performance.now() + FLOOD_MS; performance.now() < end;) await work()
}

/**
 * `rest` sends nothing for the same length of time and so gives the baseline. `songs` is a single
 * request, while the others repeat theirs.
 */
const FLOODS = {
  rest: () => sleep(FLOOD_MS),
  songs: () => get('/songs'),
  http: () => Promise.all(Array.from({ length: 20 }, () => repeat(() => get('/nowhere')))),
  async pipelined() {
    const requests = `GET / HTTP/1.1\r\nHost: 127.0.0.1:${port}\r\n\r\n`.repeat(5000)
    await repeat(async () => {
      const socket = connect(port, '127.0.0.1').on('error', () => undefined)
      // The answers are read and thrown away, because a socket with unread data would not come to
      // its `close`. An error counts as an end too, as the server may cut the connection.
      socket.resume().end(requests)
      await new Promise((closed) => socket.once('close', closed))
    })
  },
  async osc() {
    // “next” and “prev” take turns, 1350 of each, so a bundle that is carried out in full moves
    // the show back and forth.
    const elements = Array.from({ length: 2700 }, (_, index) => ({
      address: `/orvanta/${index % 2 ? 'prev' : 'next'}`,
    }))
    const bundle = toBuffer({ timetag: new Date(0), elements })
    let sender = 0
    await repeat(async () => {
      // Linux lets a socket take any loopback address, which is what a forged sender looks like.
      const address = process.platform === 'linux' ? `127.0.${++sender >> 8}.${sender & 255}` : '127.0.0.1'
      const socket = createSocket('udp4').bind(0, address)
      await once(socket, 'listening')
      await new Promise((sent) => socket.send(bundle, port, '127.0.0.1', sent))
      socket.close()
    })
  },
}

// The thread ends when this is done, and its `exit` event tells the bench to stop measuring.
await FLOODS[kind]()
