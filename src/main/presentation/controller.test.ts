/*
 * Checks the controller from outside, with the real show rules behind it. `start` publishes a
 * running order, plays a script such as `a0 goLive` and subscribes last, so `sent` begins with
 * what the test itself causes. From there a test changes the order, the library or the clock, and
 * compares the broadcasts, the snapshot or the slide on air. Time stands still unless a test moves
 * it.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import {
  backdrop,
  HASH,
  item,
  OTHER_HASH,
  refName,
  script,
  song,
  STANDBY,
  text,
  video,
} from '#core/show/fixtures/running-order.ts'
import { parseProps } from '#core/show/prop.ts'
import { resolveSlide } from '#core/show/refs.ts'
import { skipOlderStates } from '#core/show/skip-older-states.ts'
import type { PresentationState } from '#core/show/state.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { PresentationController } from './controller.ts'

// The controller gets neither `now` nor `schedule`, so it falls back on `Date.now` and
// `setTimeout`, both of which are faked here. A state therefore carries `now: 100_000` until a
// test advances the clock.
beforeEach(() => void vi.useFakeTimers({ now: 100_000 }))
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** `sent` holds the broadcasts after `words`. */
function start(order: PlaylistItem[], words = '') {
  const library = { themes: DEFAULT_THEMES, activeThemeId: 'default-navy' }
  const themes = vi.fn(() => library)
  const props = vi.fn(() => parseProps(['logo', 'clock'].map((id) => ({ id, kind: 'clock' }))))
  const controller = new PresentationController(
    { themes, props, videoOnBlack: () => 'pause' },
    { kind: 'fade' },
  )
  const run = (more: string) => script(more).forEach((intent) => controller.dispatch(intent))
  controller.setPlaylist(order)
  run(words)
  const sent: PresentationState[] = []
  controller.onChange((state) => sent.push(state))
  const program = () => refName(controller.snapshotState.program)
  return { controller, library, themes, props, run, sent, program }
}

describe('the full state', () => {
  // Item `v` has its own theme and a cut, to show them winning over the defaults. The standby item
  // behind it does not count as a next item: with `v0` on air `nextIsEnd` is true.
  const order = [
    item('a', [text('a0', { notes: 'Slowly' }), text('a1')]),
    item('v', [video()], { themeId: 'default-bold', transition: { kind: 'cut', ms: 0 } }),
    STANDBY,
  ]
  const look = { theme: { id: 'default-navy' }, transition: { kind: 'fade', ms: 400 }, now: 100_000 }
  test.each([
    ['', { ...look, slide: null, nextSlide: null, notes: null, nextIsEnd: false }],
    ['v0', { slide: null, nextSlide: video(), nextItemTitle: 'Title of v', nextIsEnd: false }],
    ['a0 goLive', { ...look, itemTitle: 'Title of a', notes: 'Slowly', nextSlide: text('a1') }],
    ['a1 goLive', { slide: text('a1'), notes: null, nextSlide: video(), nextItemTitle: 'Title of v' }],
    [
      'v0 goLive',
      { slide: video(), nextIsEnd: true, theme: { id: 'default-bold' }, transition: { kind: 'cut' } },
    ],
    ['a1 standby', { slide: text('standby0'), nextSlide: text('a1'), nextIsEnd: false }],
  ])('after "%s"', (words, expected) => {
    expect(start(order, words).controller.state()).toMatchObject(expected)
  })

  test('props come in the order they were switched on, and the library is read once for a broadcast', () => {
    const { controller, sent, themes, props } = start(order)
    controller.refreshProps()
    // `deleted` is not in the library: it is toggled and broadcast like the others, but left out
    // of the state. The first `refreshProps` sends nothing because no prop is on yet, so three
    // toggles and the second refresh make four broadcasts.
    for (const id of ['clock', 'deleted', 'logo']) controller.dispatch({ type: 'propToggle', id })
    controller.refreshProps()
    expect(sent.at(-1)?.props.map(({ id }) => id)).toEqual(['clock', 'logo'])
    expect([sent.length, props.mock.calls.length]).toEqual([4, 4])
    expect(themes, 'and once for the running order').toHaveBeenCalledTimes(5)
  })

  test('a refresh is broadcast once, whether or not the snapshot changes', () => {
    // The two words bring the snapshot to rev 2. The first refresh finds nothing to change and
    // sends rev 2 again; the second makes rev 3, as the active theme is gone and a fallback takes
    // its place.
    const { controller, library, sent } = start(order, 'a0 goLive')
    controller.refresh()
    library.activeThemeId = 'deleted'
    controller.refresh()
    expect(sent.map(({ rev, theme }) => [rev, theme?.id])).toEqual([
      [2, 'default-navy'],
      [3, 'default-dark'],
    ])
  })

  test('timers count on the controller’s clock and time alone sends nothing', () => {
    const { controller, sent } = start([])
    const timer = { name: '', mode: 'countup', durationMs: 0, targetTime: null } as const
    controller.dispatch({ type: 'timerCreate', id: 't', timer })
    // The `now` in the intent must not count, as the controller's own time replaces it. The timer
    // thus runs from 100_000 to 130_000, where a start at 5 would give 129_995 ms.
    controller.dispatch({ type: 'timerStart', id: 't', now: 5 })
    vi.advanceTimersByTime(30_000)
    controller.dispatch({ type: 'timerPause', id: 't' })
    expect(sent.slice(2)).toMatchObject([{ now: 130_000, timers: [{ accumulatedMs: 30_000 }] }])
  })
})

describe('publishing', () => {
  const slides = [backdrop(), text('one')]
  const muted = backdrop({ media: { background: true, muted: true } })
  test.each([
    [
      'an item behind the last',
      [item('a', slides), song('b', 1)],
      { nextSlide: text('b0'), nextIsEnd: false },
    ],
    ['a title', [item('a', slides, { title: 'New' })], { itemTitle: 'New' }],
    [
      'a transition',
      [item('a', slides, { transition: { kind: 'cut', ms: 0 } })],
      { transition: { kind: 'cut' } },
    ],
    ['an edit', [item('a', [backdrop(), text('edited')])], { slide: text('edited') }],
    ['a muted backdrop', [item('a', [muted, text('one')])], { backgroundMedia: muted }],
    ['the removal of what is on air', [], { slide: text('one'), preview: null }],
  ])('%s is sent exactly once', (_, order, expected) => {
    // After `next` the text lies over the backdrop, so both are on air. The clone then publishes
    // equal values in new objects, which must send nothing. Changes that leave the snapshot as it
    // was are found by comparing `#derivedKey` before and after.
    const { controller, sent } = start([item('a', slides)], 'a0 goLive next')
    controller.setPlaylist(order)
    controller.setPlaylist(structuredClone(order))
    expect(sent).toMatchObject([expected])
  })

  const quiet = video({ media: { muted: true, loop: true, volume: 0.2 } })
  test.each([
    ['a video', [[quiet]], { slide: quiet }],
    ['a backdrop', [[muted]], { backgroundMedia: muted }],
    ['a backdrop muted under a text', [slides, [muted, text('one')]], { backgroundMedia: muted }],
  ])('%s stays on air with its options when its item is removed', (_, versions, expected) => {
    const { controller } = start([item('a', versions[0]!)], 'a0 goLive next')
    // In the third case a second version mutes the backdrop while the text covers it; the removal
    // must keep that option, not the one it went on air with.
    for (const version of versions) controller.setPlaylist([item('a', version)])
    controller.setPlaylist([])
    expect(controller.state()).toMatchObject(expected)
  })

  test('a malformed running order changes nothing', () => {
    const { controller, sent } = start([song('a', 1)], 'a0 goLive')
    expect(() => controller.setPlaylist([song('b', 1), song('../etc', 1)])).toThrow(
      'Invalid playlist item id',
    )
    expect([controller.items, sent]).toEqual([[song('a', 1)], []])
  })

  test('a file is in use while it is in the running order or on air', () => {
    const { controller, run } = start([item('v', [video(), video({ mediaPath: OTHER_HASH })])], 'v0 goLive')
    const inUse = () => [HASH, OTHER_HASH].filter((hash) => controller.isMediaInUse(hash))
    expect(inUse()).toEqual([HASH, OTHER_HASH])
    controller.setPlaylist([])
    expect(inUse()).toEqual([HASH])
    run('clearAll')
    expect(inUse()).toEqual([])
  })
})

describe('auto-advance', () => {
  const timed = (length: number) => song('a', length, { duration: 5 })
  const looping = (length: number): PlaylistItem => ({ ...timed(length), loop: true })

  test.each([
    [looping(2), 'a1 a0 a1'],
    [
      item(
        'a',
        [1, 2].map(() => video({ kind: 'image', duration: 5 })),
        { loop: true },
      ),
      'a1 a0 a1',
    ],
    [timed(3), 'a1 a2 a2'],
  ])('never leaves its item and keeps the operator’s cue: %#', (first, pages) => {
    const { controller, program } = start([first, song('b', 1)], 'a0 goLive b0')
    // `advanceTimersByTime` returns `vi`, which is truthy, so each step yields the slide on air
    // after five more seconds. Without a loop the third page is the last one and stays: `a1 a2
    // a2`.
    const seen = [1, 2, 3].map(() => vi.advanceTimersByTime(5000) && program())
    expect([seen.join(' '), refName(controller.snapshotState.preview)]).toEqual([pages, 'b0'])
  })

  type Show = ReturnType<typeof start>
  // The number is the wait in milliseconds from the act to the next page, and null means that no
  // page follows. With three of five seconds gone, 2000 shows that the pending timer was kept and
  // 5000 that a new one was started.
  test.each<[string, (show: Show) => unknown, number | null]>([
    ['a message', ({ controller }) => controller.dispatch({ type: 'setMessage', text: 'Hi' }), 2000],
    ['the same slide again', ({ run }) => run('a1 take'), 2000],
    ['the same running order', ({ controller }) => controller.setPlaylist([timed(3)]), 2000],
    ['another slide', ({ run }) => run('prev'), 5000],
    ['one more page', ({ controller }) => controller.setPlaylist([timed(4)]), 5000],
    ['black and back', ({ run }) => run('black black'), 5000],
    ['black', ({ run }) => run('black'), null],
    ['off air', ({ run }) => run('offAir'), null],
    [
      'a cleared slide',
      ({ controller }) => controller.dispatch({ type: 'clearLayer', layer: 'slide' }),
      null,
    ],
    ['one page fewer', ({ controller }) => controller.setPlaylist([timed(2)]), null],
    ['the end of the program', ({ controller, run }) => [controller.dispose(), run('prev')], null],
  ])('three seconds in, after %s', (_, act, wait) => {
    const show = start([timed(3)], 'a1 goLive')
    vi.advanceTimersByTime(3000)
    act(show)
    // Read after the act, because some acts change the page themselves, as `prev` does even after
    // `dispose`.
    const before = show.program()
    vi.advanceTimersToNextTimer()
    expect(show.program() === before ? null : Date.now() - 103_000).toBe(wait)
  })

  test('the loop flag arms it without a broadcast', () => {
    const { controller, sent, program } = start([timed(2)], 'a1 goLive')
    // `a1` is the last page, so nothing was pending. The loop flag changes nothing that receivers
    // get, and `setPlaylist` then goes straight to `#scheduleAuto`.
    controller.setPlaylist([looping(2)])
    expect(sent).toEqual([])
    vi.advanceTimersByTime(5000)
    expect(program()).toBe('a0')
  })
})

describe('losing the last output', () => {
  test.each(['v0 goLive', 'v0 goLive black', 'v0 black', 'goLive v0'])(
    '"%s" comes back as it was',
    (words) => {
      const { controller } = start([item('v', [video()])], words)
      const before = controller.snapshotState
      controller.goOffAir()
      // The second call finds the show off air and must not overwrite the black that the first one
      // remembered. It makes no new rev either: the two counted below are going off air and coming
      // back.
      controller.goOffAir()
      expect(controller.state()).toMatchObject({ isLive: false, isBlack: false })
      vi.advanceTimersByTime(9000)
      controller.resumeLive()
      expect(controller.snapshotState).toEqual({ ...before, rev: before.rev + 2 })
    },
  )

  test('a show that the operator has put back on air does not turn black', () => {
    const { controller, run } = start([], 'black')
    controller.goOffAir()
    // `#resumesBlack` is still true here, but `resumeLive` leaves a show that is already live as
    // it is.
    run('goLive')
    expect(controller.resumeLive().changed).toBe(false)
  })
})

test('a listener may fail or change the show; the later ones still hear of both states', () => {
  const failed = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { controller, run } = start([])
  const all: number[] = []
  const inOrder: number[] = []
  // Going live is rev 1. This listener answers with rev 2, whose broadcast runs in full inside the
  // first, so `all` gets 2 before 1, and `skipOlderStates` drops the late 1. The last 2 comes from
  // `refresh`, which keeps the rev here.
  controller.onChange(({ isLive }) => isLive && controller.goOffAir())
  const remove = controller.onChange(() => {
    throw new Error('broken')
  })
  controller.onChange(({ rev }) => all.push(rev))
  controller.onChange(skipOlderStates(({ rev }) => inOrder.push(rev)))
  run('goLive')
  remove()
  controller.refresh()
  expect({ all, inOrder }).toEqual({ all: [2, 1, 2], inOrder: [2, 2] })
  expect(failed.mock.calls).toEqual([1, 2].map(() => ['[presentation] listener failed', new Error('broken')]))
})

test.each([
  ['a verse is added above', 'new verse chorus chorus:p:1 end', 'chorus:p:1', 'end'],
  [
    'the pages are cut smaller',
    'verse verse:p:1 chorus chorus:p:1 chorus:p:2 end',
    'chorus:p:1',
    'chorus:p:2',
  ],
  ['its slide now fits one page', 'new verse verse:p:1 chorus end', 'chorus', 'end'],
  ['its slide is gone', 'verse one two end', 'two', 'end'],
])('the page on air stays there when %s', (_, pages, onAir, following) => {
  const order = (ids: string) => [
    item(
      'a',
      ids.split(' ').map((id) => text(id, { id })),
    ),
  ]
  // `a2` is `chorus:p:1`. Its id decides first: in the first case it moves to index 3. With that
  // id gone the page goes to `chorus`, and with both gone the index stays, so `two` at index 2 is
  // on air.
  const { controller, sent, run } = start(order('verse chorus chorus:p:1 end'), 'a2 goLive')
  const { rev } = controller.snapshotState
  controller.setPlaylist(order(pages))
  expect(sent.map((state) => [state.rev, state.slide?.id])).toEqual([[rev + 1, onAir]])
  expect(resolveSlide({ playlist: controller.items }, controller.snapshotState.preview)?.id).toBe('end')
  // The cue has moved along with `end`, but `next` counts from the page on air, which is why the
  // second case goes to `chorus:p:2`.
  run('next')
  expect(controller.state().slide?.id).toBe(following)
})

test('the standby screen is accepted on top of a full running order, and no other item is', () => {
  // The limit is 500 without the standby item, so an order of 501 passes or fails by whether that
  // item is in it.
  const full = Array.from({ length: 500 }, (_, index) => song(`s${index}`, 1))
  expect(start([...full, STANDBY]).controller.items).toHaveLength(501)
  expect(() => start([...full, song('extra', 1)])).toThrow('Invalid playlist')
})
