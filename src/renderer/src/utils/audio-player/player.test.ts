/*
 * Drives the player through its actions against a fake audio element, preferences held in a string
 * and a fake device list. `open` builds a player for a test, and its `summary` condenses the
 * queue, the loaded row and the sound into a short string to compare. Fake timers let the tests
 * step through fades by the millisecond, and `settle` lets waiting promises finish. A few tests
 * call the preference parser or the output list directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type ListedDevice, outputDevices } from './devices.ts'
import { createAudioPlayer } from './player.ts'
import { type AudioPrefs, DEFAULT_PREFS, MAX_QUEUE, parseAudioPrefs } from './prefs.ts'

const hashOf = (letter: string) => letter.repeat(64)
const hashes = (letters: string) => letters.split('').map(hashOf)
const output = (deviceId: string, label = ''): ListedDevice => ({ kind: 'audiooutput', deviceId, label })

/** As in Chromium: a new source pauses without an event, and a refused request leaves `paused` false. */
class FakeAudio extends EventTarget {
  loop = false
  volume = 1
  currentTime = 0
  duration = 60
  paused = true
  sinkId = ''
  refusal: string | undefined
  #src = ''

  get src() {
    return this.#src
  }
  set src(src) {
    this.#src = src
    this.paused = true
    this.currentTime = 0
  }
  removeAttribute = () => void (this.src = '')
  load = () => {}
  play = async () => {
    // The request counts as playing before it fails, so after a refusal the player itself has to
    // pause and correct its state.
    this.paused = false
    this.dispatchEvent(new Event('play'))
    if (this.refusal) throw new DOMException('', this.refusal)
  }
  pause = () => void (this.paused = true)
  setSinkId = async (id: string) => {
    await Promise.resolve()
    if (id === 'gone') throw new DOMException('', 'NotFoundError')
    this.sinkId = id
  }
  reachEnd() {
    // A looping element starts over without `ended`, which is why repeat-one must give up the loop
    // when stop-after is set.
    if (this.loop) return
    this.pause()
    this.dispatchEvent(new Event('ended'))
  }
}

function open(prefs: Partial<AudioPrefs> = {}, outputs: ListedDevice[] = []) {
  const audio = new FakeAudio()
  const deviceList = Object.assign(new EventTarget(), { enumerateDevices: async () => outputs })
  let stored = JSON.stringify({ queue: hashes('abcd'), ...prefs })
  const refused: string[] = []
  const { store, actions } = createAudioPlayer({
    createElement: () => audio,
    deviceList,
    storage: { recall: () => stored, remember: (_key, text) => (stored = text) },
    refused: (hash) => refused.push(hash),
  })
  return {
    ...actions,
    audio,
    refused,
    state: store.getState,
    saved: (): unknown => JSON.parse(stored),
    /** The queue's letters with the loaded one as a capital, and the letter of what is heard. */
    summary: () => {
      const { queue, index, playing } = store.getState()
      // State and element are compared here because the fake's `pause` sends no event that could
      // correct a wrong `playing`.
      expect(playing).toBe(!audio.paused)
      const rows = queue.map((hash, row) => (row === index ? hash[0]?.toUpperCase() : hash[0]))
      // Relies on the media URL ending in the hash; after an unload the source is empty and this
      // reads `nothing`.
      return `${rows.join('')} ${playing ? 'plays' : 'holds'} ${audio.src.at(-1) ?? 'nothing'}`
    },
    plug: async (...list: ListedDevice[]) => {
      outputs = list
      deviceList.dispatchEvent(new Event('devicechange'))
      await settle()
    },
  }
}
type Player = ReturnType<typeof open>

const settle = () => vi.advanceTimersByTimeAsync(0)
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// `kept` names just what differs from the defaults. Volume 7 lies above 1 and 1234 is no fade
// choice, so both fall back. A sink id of 257 characters exceeds the limit of 256 and takes its
// label with it.
test.each<[unknown, Partial<AudioPrefs>]>([
  [
    { queue: [hashOf('a'), 'nope', 3], volume: 0.4, repeat: true },
    { queue: hashes('a'), volume: 0.4, repeat: 'all' },
  ],
  [{ volume: 7, repeat: 'sometimes', fadeMs: 1234, muted: 'yes', sinkLabel: 'USB' }, {}],
  [{ sinkId: 'x'.repeat(257), sinkLabel: 'USB' }, {}],
])('stored preferences fall back field by field: %j', (raw, kept) => {
  expect(parseAudioPrefs(raw)).toEqual({ ...DEFAULT_PREFS, ...kept })
})

test('the player works with damaged preferences and no list of devices', () => {
  const { store, actions } = createAudioPlayer({
    createElement: () => new FakeAudio(),
    deviceList: undefined,
    refused: () => {},
    storage: { recall: () => '{ not json', remember: () => false },
  })
  actions.playNow(hashOf('a'))
  expect(store.getState()).toMatchObject({ index: 0, playing: true, sinkSupported: false })
})

// Rows worth tracing: at 3 seconds Previous goes back to a, and the second call finds no row -1
// and does nothing, while at 3.5 seconds it restarts b. Next stays on d even under repeat-all.
// Stop-after works once: the first end cues c, toggle plays it, and the second end runs on to d.
test.each<[string, (player: Player) => void]>([
  ['aBecd plays b', (p) => p.enqueue([hashOf('e'), 'nope'], 2)],
  ['aeBcd plays b', (p) => p.enqueue(hashes('e'), 1)],
  ['abEcd plays e', (p) => p.playNow(hashOf('e'))],
  ['Abcda plays a', (p) => (p.enqueue(hashes('a')), p.playNow(hashOf('a')))],
  ['acdB plays b', (p) => p.moveTo(1, 3)],
  ['Bacd plays b', (p) => p.moveTo(0, 1)],
  ['adBc plays b', (p) => p.moveTo(3, 1)],
  ['aBcd plays b', (p) => (p.move(3, 1), p.move(0, -1), p.removeAt(-1))],
  ['Bcd plays b', (p) => p.removeAt(0)],
  ['acd holds nothing', (p) => (p.enqueue(hashes('b')), p.forget(hashOf('b')))],
  [' holds nothing', (p) => p.clear()],
  ['aBcd holds b', (p) => p.toggle()],
  ['Abcd plays a', (p) => ((p.audio.currentTime = 3), p.prev(), p.prev())],
  ['aBcd plays b', (p) => ((p.audio.currentTime = 3.5), p.prev())],
  ['abcD plays d', (p) => (p.setRepeat('all'), p.next(), p.next(), p.next())],
  ['abCd plays c', (p) => p.audio.reachEnd()],
  ['abcD holds d', (p) => (p.playIndex(3), p.audio.reachEnd())],
  ['Abcd plays a', (p) => (p.cycleRepeat(), p.playIndex(3), p.audio.reachEnd())],
  ['aBcd plays b', (p) => (p.setRepeat('one'), p.audio.reachEnd())],
  ['abCd holds c', (p) => (p.setRepeat('one'), p.setStopAfter(true), p.audio.reachEnd())],
  ['abcD plays d', (p) => (p.setStopAfter(true), p.audio.reachEnd(), p.toggle(), p.audio.reachEnd())],
])('from "aBcd plays b" to "%s": %s', (expected, act) => {
  const player = open()
  player.playIndex(1)
  act(player)
  expect(player.summary()).toBe(expected)
  expect(player.saved()).toMatchObject({ queue: player.state().queue })
})

test('a full queue still plays what is asked for, and loses that row at the next addition', () => {
  const player = open({ queue: hashes('a'.repeat(MAX_QUEUE)) })
  player.playIndex(MAX_QUEUE - 1)
  player.playNow(hashOf('b'))
  // `playNow` inserts past the limit, giving 501 rows with b at 500. The next addition cuts the
  // queue back to 500 rows, b falls off, and the index becomes -1.
  expect(player.state().index).toBe(MAX_QUEUE)
  player.enqueue(hashes('c'))
  expect(player.state()).toMatchObject({ index: -1, queue: hashes('a'.repeat(MAX_QUEUE)) })
})

test('a fade-out ignores the slider, pauses, and Play then fades back in', () => {
  const player = open({ volume: 0.8, fadeMs: 2000 })
  player.toggle()
  player.fadeOut()
  player.setVolume(0.5)
  // The gain is the square of the level: 0.8 gives 0.64, and halfway through the 2000 ms the level
  // 0.4 gives 0.16. The slider's 0.5 is heard only after the later fade-in, as 0.25.
  expect(player.audio.volume).toBeCloseTo(0.64)
  vi.advanceTimersByTime(1000)
  expect(player.audio.volume).toBeCloseTo(0.16)
  vi.advanceTimersByTime(1000)
  expect([player.summary(), player.state().fading]).toEqual(['Abcd holds a', false])
  player.toggle()
  expect(player.audio.volume).toBe(0)
  vi.advanceTimersByTime(1520)
  expect(player.audio.volume).toBe(0.25)
})

test('a fade-out during a fade-in starts at the level that is heard', () => {
  const player = open({ fadeIn: true })
  player.toggle()
  vi.advanceTimersByTime(600)
  player.fadeOut()
  // After 600 of 1500 ms the level is 0.4, so the gain is about 0.16. A fade-out that began at
  // full volume would still be near 1 here.
  vi.advanceTimersByTime(40)
  expect(player.audio.volume).toBeCloseTo(0.4 ** 2, 1)
})

test('a track that ends during a fade-out leaves the next one cued and silent', () => {
  const player = open()
  player.toggle()
  player.fadeOut()
  vi.advanceTimersByTime(1000)
  player.audio.reachEnd()
  expect([player.summary(), player.state().fading]).toEqual(['aBcd holds b', false])
  // The interrupted fade-out still counts for the next start, so b begins at gain 0 and climbs to
  // 1.
  player.toggle()
  expect(player.audio.volume).toBe(0)
  vi.advanceTimersByTime(5000)
  expect([player.summary(), player.audio.volume]).toEqual(['aBcd plays b', 1])
})

test.each([
  ['NotSupportedError', 'Abcd holds a', 'a'],
  ['AbortError', 'Abcd plays a', ''],
])('after a play request fails with %s: %s', async (refusal, expected, reported) => {
  const player = open()
  // The player fetches this same element later, so the refusal is in place before the first play
  // request.
  player.audio.refusal = refusal
  player.toggle()
  await settle()
  expect([player.summary(), player.refused]).toEqual([expected, hashes(reported)])
})

test('only real outputs are offered, each once', () => {
  const microphone: ListedDevice = { kind: 'audioinput', deviceId: 'mic', label: '' }
  const list = ['default', 'communications', 'spk', 'usb', 'usb', ''].map((id) => output(id))
  expect(outputDevices([microphone, ...list]).map(({ id }) => id)).toEqual(['', 'spk', 'usb'])
})

test('the music follows its output through a restart, unplugging and a new id', async () => {
  const player = open({ sinkId: 'usb', sinkLabel: 'Desk' }, [output('spk'), output('usb', 'Desk')])
  const routing = () => [player.audio.sinkId, player.state().sinkAvailable]
  await player.restoreOutput()
  // `restoreOutput` does not wait for the switch that creating the element begins.
  await settle()
  expect(routing()).toEqual(['usb', true])
  await player.plug(output('spk'))
  // The stored choice remains while the output is unplugged, so its label `Desk` can find the
  // device again as `usb-2`.
  expect(routing()).toEqual(['', false])
  await player.plug(output('usb-2', 'Desk'))
  expect(routing()).toEqual(['usb-2', true])
  expect(player.saved()).toEqual({
    ...DEFAULT_PREFS,
    queue: hashes('abcd'),
    sinkId: 'usb-2',
    sinkLabel: 'Desk',
  })
  // This device is listed but rejects the switch, so the player falls back to the system output.
  await player.plug(output('gone', 'Desk'))
  expect(routing()).toEqual(['', false])
})
