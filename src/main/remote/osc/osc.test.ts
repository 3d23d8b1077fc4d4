/*
 * Follows OSC from bytes to commands: packets are parsed, messages are turned into commands, and
 * at the end a real UDP server does both. Most well-formed packets are encoded by osc-min, the
 * malformed ones mostly written out byte by byte. In the table of commands, a row without a
 * command name expects null.
 */
import { createSocket } from 'node:dgram'
import { toBuffer } from 'osc-min'
import { expect, onTestFinished, test, vi } from 'vitest'
import { MINUTE_MS } from '#core/day.ts'
import type { RemoteCommand } from '#core/remote/command.ts'
import { oscToCommand } from './command.ts'
import { type OscArg, parseOscPacket } from './packet.ts'
import { OscServer } from './server.ts'

type Packet = Parameters<typeof toBuffer>[0]

function encode(packet: Packet): Buffer {
  // The result is a view that may cover part of a larger buffer. Without its offset and length,
  // bytes outside the packet would be sent along.
  const { buffer, byteOffset, byteLength } = toBuffer(packet)
  return Buffer.from(buffer, byteOffset, byteLength)
}

const bundle = (...elements: Packet[]): Packet => ({ timetag: new Date(0), elements })
/**
 * `nested(0)` is the bare message. `nested(3)` within one more bundle makes four levels and is
 * still read; `nested(5)` is not.
 */
const nested = (depth: number): Packet => (depth ? bundle(nested(depth - 1)) : { address: '/deep' })
/**
 * In latin1 each character up to \xff is one byte; UTF-8 would make two of \xff.
 */
const raw = (text: string) => Buffer.from(text, 'latin1')

test('every kind of argument is read, and bundles in order', () => {
  const args = ['Perché', { type: 'integer', value: -3 }, 0.5, { type: 'double', value: 0.1 }] as const
  const packet = bundle(
    { address: '/a', args: [...args, Buffer.from('12345'), true, false, null, 'abcd'] },
    nested(3),
    { address: '/b' },
  )
  // A blob is read as null, but its bytes still have to be stepped over: five, padded to eight.
  // Otherwise the "abcd" after it would come out wrong.
  expect(parseOscPacket(encode(packet))).toEqual([
    { address: '/a', args: ['Perché', -3, 0.5, 0.1, null, true, false, null, 'abcd'] },
    { address: '/deep', args: [] },
    { address: '/b', args: [] },
  ])
  // The tag h is a 64-bit integer. Its upper half is 1 and its lower half 0, which makes 2 ** 32.
  expect(parseOscPacket(raw('/a\0\0,h\0\0\0\0\0\x01\0\0\0\0'))).toEqual([{ address: '/a', args: [2 ** 32] }])
  // A message with no type tags at all counts as one without arguments.
  expect(parseOscPacket(raw('/old\0\0\0\0'))).toEqual([{ address: '/old', args: [] }])
})

test.for<[string, Buffer]>([
  ['nothing', raw('')],
  ['plain text', raw('hello')],
  ['no slash', raw('a\0\0\0,\0\0\0')],
  ['an unknown tag', raw('/a\0\0,q\0\0')],
  ['a cut number', raw('/a\0\0,i\0\0\0\0')],
  ['a blob of negative size', raw('/a\0\0,bi\0\xff\xff\xff\xfc')],
  ['a blob past the end', raw('/a\0\0,b\0\0\0\0\0\x08abcd')],
  ['five bundles in each other', encode(nested(5))],
  ['a cut bundle', encode(bundle({ address: '/good' }, { address: '/cut' })).subarray(0, -4)],
  ['an element of negative size', raw('#bundle\0\0\0\0\0\0\0\0\0\xff\xff\xff\xfc')],
])('%s holds no message', ([, bytes]) => {
  // This holds for the cut bundle too, although its first element is whole: one broken element
  // drops the entire packet.
  expect(parseOscPacket(bytes)).toEqual([])
})

// In `select-index/2` with 3, the 3 counts as a press, so only the item remains. `constructor`
// must not be found as an inherited property of the table.
test.for<[string, OscArg[], string?, object?]>([
  ['next', [], 'next', {}],
  ['next', [1], 'next', {}],
  ['next', [0]],
  ['macro/m1', [true], 'macro', { id: 'm1' }],
  ['macro/m1', [false]],
  ['macro', ['m1'], 'macro', { id: 'm1' }],
  ['macro', [1]],
  ['macro/..%2Fx', []],
  ['select-index/2/3', [], 'select-index', { item: 2, slide: 3 }],
  ['select-index/2', [3], 'select-index', { item: 2 }],
  ['select-index', [2.9, 'x'], 'select-index', { item: 2 }],
  ['live-index', [0], 'select-index', { item: 0, live: true }],
  ['select/a/s%3Ap0', [], 'select', { itemId: 'a', slideId: 's:p0' }],
  ['present-song', ['s1'], 'present-song', { songId: 's1' }],
  ['black', [], 'toggle-black', {}],
  ['black', [0], 'black', { on: false }],
  ['black/on', [], 'black', { on: true }],
  ['black/off', [], 'black', { on: false }],
  ['black', ['maybe']],
  ['prop/logo', [0], 'prop', { id: 'logo', on: false }],
  ['prop/logo/maybe', [], 'prop', { id: 'logo' }],
  ['clear-layer/message', [], 'clear-layer', { layer: 'message' }],
  ['set-message/100%', [1], 'set-message', { text: '100%' }],
  ['set-stage-message', [1], 'set-stage-message', { text: null }],
  ['present-verse', [1, 2, 3]],
  ['constructor', []],
])('/orvanta/%s with %j', ([path, args, cmd, payload]) => {
  // `toEqual` treats an undefined property as a missing one, so a value that could not be read is
  // simply left out of the expected payload.
  expect(oscToCommand({ address: `/orvanta/${path}`, args })).toEqual(cmd ? { cmd, payload } : null)
  expect(oscToCommand({ address: `/other/${path}`, args })).toBeNull()
})

test('every message of a bundle counts against the budget; they run in order, past one that fails', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const ran: RemoteCommand[] = []
  let now = 0
  const server = new OscServer({
    now: () => now,
    onCommand(command) {
      // `push` returns the new length, so the first command is recorded and then throws.
      if (ran.push(command) === 1) throw new Error('Broken')
    },
  })
  const client = createSocket('udp4')
  onTestFinished(() => server.stop().finally(() => [client.close(), log.mockRestore()]))
  const { port } = await server.start(0, false)
  // Three starts at once, on the port already in use by this server, must all settle on the same
  // status.
  const restarts = await Promise.all([1, 2, 3].map(() => server.start(port, false)))
  for (const status of restarts) expect(status).toEqual({ enabled: true, port, lan: false })

  const macros = Array.from({ length: 1000 }, (_, id) => ({ address: `/orvanta/macro/${id}` }))
  client.send('junk', port, '127.0.0.1')
  client.send(encode(bundle(...macros)), port, '127.0.0.1')
  // The poll stops as soon as 599 have run. That no more followed is shown below, where everything
  // before the take is compared.
  await expect.poll(() => ran.length).toBeGreaterThanOrEqual(599)
  // A minute later on the server's clock there is budget again, so the take gets through.
  now += MINUTE_MS
  client.send(encode({ address: '/orvanta/take' }), port, '127.0.0.1')
  await expect.poll(() => ran.at(-1)?.cmd).toBe('take')
  expect(ran.slice(0, -1)).toEqual(
    Array.from({ length: 599 }, (_, id) => ({ cmd: 'macro', payload: { id: String(id) } })),
  )
  // One error in all, though a datagram was junk and 401 of the 1000 macros did not run.
  expect(log).toHaveBeenCalledOnce()
})
