/*
 * Checks the browser output's page in a real browser: reading its address, building the addresses
 * it requests, taking captions from the head and keeping the event stream alive. The first three
 * are tables of inputs and results. The last replaces EventSource with one that reads prepared
 * blobs and moves the retry timer by hand.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { HASH_A, onAir, textSlide } from '#render/fixtures/show.ts'
import { browserStageLabels } from './labels.ts'
import { browserOutputLocation, outputEventsUrl, outputFontUrl, outputMediaUrl } from './location.ts'
import { stateStream } from './state-stream.ts'

// Runs after failed tests too, so fake timers and the stubbed EventSource do not leak into the
// next test.
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// The encoded case must come back decoded, with or without the trailing slash. An empty key, a
// further path segment, another path and %E0, which is not valid UTF-8 by itself, all give null.
test.each([
  ['/output/out-1?k=key', { outputId: 'out-1', key: 'key' }],
  ['/output/a%20b/?k=a%2Bb', { outputId: 'a b', key: 'a+b' }],
  ['/output/out-1?k=', null],
  ['/output/out-1/events?k=key', null],
  ['/output/%E0?k=key', null],
  ['/stage?k=key', null],
])('the location of %s', (address, expected) => {
  expect(browserOutputLocation(new URL(address, location.origin))).toEqual(expected)
})

// The slash in the id and the plus in the key must be escaped, or they would read as a path
// separator and a space. '../x' is no hash and gives an empty address.
test('addresses carry the key, and only a hash gets one', () => {
  const at = { outputId: 'a/b', key: 'a+b' }
  expect([
    outputEventsUrl(at),
    outputMediaUrl(at)(HASH_A),
    outputFontUrl(at)(HASH_A),
    outputMediaUrl(at)('../x'),
  ]).toEqual([
    '/output/a%2Fb/events?k=a%2Bb',
    `/output/a%2Fb/media/${HASH_A}?k=a%2Bb`,
    `/output/a%2Fb/font/${HASH_A}?k=a%2Bb`,
    '',
  ])
})

// An empty text, a number, broken JSON and a missing tag each fall back to the English caption,
// one name at a time: 'Dopo' survives beside two unusable values.
test.each([
  [`<meta name="orvanta-labels" content='{"next":"Dopo","notes":"","end":7}'>`, 'Dopo'],
  ['<meta name="orvanta-labels" content="{">', 'Next'],
  ['', 'Next'],
])('the captions of %j', (head, next) => {
  const page = new DOMParser().parseFromString(head, 'text/html')
  expect(browserStageLabels(page)).toEqual({ next, notes: 'Notes', end: 'End' })
})

test('after an error answer the stream is opened again; events that are no state are skipped', async () => {
  const state = onAir(textSlide(['a']))
  const events = ['{', 'null', JSON.stringify(state)].map((data) => `event: state\ndata: ${data}\n\n`)
  const answers = [
    new Blob(['unauthorized'], { type: 'text/plain' }),
    new Blob(events, { type: 'text/event-stream' }),
  ]
  const sources: EventSource[] = []
  // The stub ignores the address it is given. The first source gets the plain-text answer, which
  // is no event stream and fails for good; the second gets the three events.
  vi.stubGlobal(
    'EventSource',
    class extends EventSource {
      constructor() {
        super(URL.createObjectURL(answers[sources.length] ?? new Blob()))
        sources.push(this)
      }
    },
  )
  // Only the timeout functions are faked. The streams still load in real time, which is why their
  // errors are awaited.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const receive = vi.fn()
  const stop = stateStream('/events')(receive)
  const nextError = () => new Promise((resolve) => sources.at(-1)?.addEventListener('error', resolve))

  await nextError()
  // The retry is due at 10,000 ms: at 9,999 there is still one source, and one millisecond later
  // the second opens.
  vi.advanceTimersByTime(9999)
  expect(sources).toHaveLength(1)
  vi.advanceTimersByTime(1)
  await nextError()
  expect(receive.mock.calls).toEqual([[state]])
  // The second stream merely ended, and the browser retries that by itself.
  expect(vi.getTimerCount()).toBe(0)

  // Stopping must also end the second source, which would otherwise go on reconnecting.
  stop()
  expect(sources.map(({ readyState }) => readyState)).toEqual([EventSource.CLOSED, EventSource.CLOSED])
})
