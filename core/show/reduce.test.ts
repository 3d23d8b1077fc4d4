/*
 * Plays short scenarios through `reduce` and `reconcile` and compares the state they end in.
 * `play` feeds the steps in turn, each starting from the state the previous one left, so the times
 * expected in the tables follow from a step's place in its list. Slides are written as item id and
 * index, such as `a2`. The tables cover program and cue, air and black, refusals, the layers,
 * video playback, and a running order that is published again during the show.
 */
import { describe, expect, test } from 'vitest'
import type { PlaylistItem } from '../running-order/playlist.ts'
import type { Slide } from '../slide.ts'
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
} from './fixtures/running-order.ts'
import type { Intent } from './intent.ts'
import type { MachineContext, ReduceResult } from './machine.ts'
import { reconcile } from './reconcile.ts'
import { reduce } from './reduce.ts'
import { initialSnapshot } from './snapshot.ts'

/**
 * `empty` has no slides, so stepping on from a2 must skip it and reach b0. The standby item comes
 * last, yet `goLive last` with no cue lands on v0, because standby is outside the sequence.
 */
const ORDER = [
  song('a', 3),
  song('empty', 0),
  song('b', 2),
  item('v', [video()], { themeId: 'own' }),
  STANDBY,
]

/** A step is a script, an intent, or a running order to publish. The clock stands at 1000 times the step's index. */
type Step = string | Intent | PlaylistItem[]

function play(steps: Step[], crossItems = false) {
  const context: MachineContext = { playlist: ORDER, activeThemeId: 'active', crossItems }
  let result: ReduceResult = { state: initialSnapshot(), changed: false }
  for (const [index, step] of steps.entries()) {
    const now = index * 1000
    if (Array.isArray(step)) {
      // The context keeps the new order, so later intents in the same scenario are judged against
      // it too.
      context.playlist = step
      result = reconcile(result.state, context, now)
    } else {
      for (const intent of typeof step === 'string' ? script(step) : [step]) {
        // The intent is spread after `now`, so a time of its own wins. That is how the refusal
        // cases get NaN and Infinity through. All intents of one script share the same clock time.
        result = reduce(result.state, { now, ...intent }, context)
      }
    }
  }
  // `changed` and `error` belong to the last intent or publication alone; a refusal earlier in the
  // scenario would not show up here.
  return { ...result.state, changed: result.changed, error: result.error }
}

/**
 * Program first, then cue, with a dash for none: `a0 a1` means a0 is on program and a1 is cued.
 */
const position = ({ program, preview }: ReturnType<typeof play>) =>
  `${refName(program) ?? '-'} ${refName(preview) ?? '-'}`
const playing = (at: number, offsetMs = 0) => ({ paused: false, offsetMs, at })
const create = (id: string): Intent => ({
  type: 'timerCreate',
  id,
  timer: { name: '', mode: 'countup', durationMs: 0, targetTime: null },
})

describe('program and cue, inside the item and across items', () => {
  // The second column holds the result with `crossItems` off, the third with it on. In `a2 goLive
  // v0 next`, item a is over: staying inside, the step cannot move, so the cue in another item is
  // due and v0 goes on. Across items the step reaches b0 by itself, and the cue is passed over.
  test.each([
    ['a0 take', 'a0 a1', 'a0 a1'],
    ['a2 take', 'a2 a2', 'a2 b0'],
    ['a2 goLive next', 'a2 a2', 'b0 b1'],
    ['b0 goLive prev', 'b0 b1', 'a2 b0'],
    ['b1 goLive first', 'b0 b1', 'b0 b1'],
    ['a0 goLive last', 'a2 a2', 'a2 b0'],
    ['v0 goLive next', 'v0 v0', 'v0 v0'],
    ['a0 goLive v0 next', 'a1 v0', 'a1 a2'],
    ['a2 goLive v0 next', 'v0 v0', 'b0 b1'],
    ['a0 goLive v0 prev', 'a0 v0', 'a0 a1'],
    ['a0 goLive black next', 'a1 a2', 'a1 a2'],
    ['a0 goLive b0 offAir goLive', 'a0 b0', 'a0 b0'],
    ['a0 take next next', 'a0 a2', 'a0 b0'],
    ['next', '- a0', '- a0'],
    ['goLive b0 next', 'b0 b1', 'b0 b1'],
    ['goLive b0 prev', 'b0 b1', 'a2 b0'],
    ['goLive next', 'a0 a1', 'a0 a1'],
    ['goLive last', 'v0 v0', 'v0 v0'],
    ['standby prev', 'standby0 -', 'standby0 -'],
    ['b0 standby next', 'standby1 b0', 'standby1 b0'],
    ['b0 standby next next', 'b0 b1', 'standby1 b0'],
    ['a0 goLive clearAll', 'standby0 a1', 'standby0 a1'],
    ['a0 take clearAll', '- a1', '- a1'],
  ])('%s', (words, inside, across) => {
    expect([position(play([words])), position(play([words], true))]).toEqual([inside, across])
  })

  // Item a shrinks from three slides to two, so a2 no longer exists while a1 is its new last page.
  const shortened = [song('b', 2), song('a', 2), song('c', 2)]
  // With a2 gone, the show stands just behind a1. That is why `prev` puts on a1 and not a0, while
  // `next` across items goes to c0. In the `take` rows the show is off air, so the program stays
  // at a2 and the step moves the cue alone.
  test.each([
    ['a2 goLive c0', shortened, 'next', 'c0 c1', 'c0 c1'],
    ['a2 goLive a0', shortened, 'next', 'a0 a1', 'a0 a1'],
    ['a2 goLive a2', shortened, 'next', 'a1 a1', 'c0 c1'],
    ['a2 goLive a2', shortened, 'prev', 'a1 a1', 'a1 c0'],
    ['a2 goLive c0', shortened, 'prev', 'a1 c0', 'a1 c0'],
    ['a2 take a2', shortened, 'prev', 'a2 a1', 'a2 a1'],
    ['a2 take a2', shortened, 'next', 'a2 a1', 'a2 c0'],
    ['a2 goLive a2', [song('b', 2), song('c', 2)], 'next', 'b0 b1', 'b0 b1'],
  ])('after the page on program has gone: %s, %#', (before, order, after, inside, across) => {
    const steps = [[song('b', 2), song('a', 3), song('c', 2)], before, order, after]
    expect([position(play(steps)), position(play(steps, true))]).toEqual([inside, across])
  })
})

// Switching black on also puts the show on air, and switching it off again leaves it there: `black
// black` ends live. `clearAll` from black goes to the standby screen, but with an empty running
// order there is none and the show goes off air.
test.each<[Step[], string]>([
  [['black'], 'black'],
  [['black black'], 'live'],
  [[{ type: 'black', on: false }], 'off'],
  [['black', { type: 'black', on: true }], 'black'],
  [['black goLive'], 'live'],
  [['black offAir'], 'off'],
  [['black standby'], 'live'],
  [['black clearAll'], 'live'],
  [[[], 'black clearAll'], 'off'],
  [['a0 take clearAll'], 'off'],
  [[create('t'), 'black', { type: 'timerShow', id: 't' }], 'live'],
])('%j leaves the show %s', (steps, air) => {
  expect(play(steps)).toMatchObject({ isLive: air !== 'off', isBlack: air === 'black' })
})

/**
 * Exactly fills the timer limit. The repeated `t3` must still be refused as a duplicate, so that
 * check has to come before the limit.
 */
const twenty = Array.from({ length: 20 }, (_, index) => create(`t${index}`))
// Some rows also fix which refusal wins. A missing timer is reported before a bad time, so the
// same `timerStart` gives `invalid-intent` once `t` exists. For a video the time is checked first:
// Infinity is refused as such although no video is on.
test.each<[string, Step[]]>([
  ['unknown-slide', ['a3']],
  ['nothing-in-preview', ['take']],
  ['empty-playlist', [[STANDBY], 'goLive next']],
  ['no-standby', [[{ ...STANDBY, slides: [] }], 'standby']],
  ['duplicate-timer', [...twenty, create('t3')]],
  ['timer-limit', [...twenty, create('more')]],
  ['unknown-timer', [{ type: 'timerStart', id: 't', now: Number.NaN }]],
  ['invalid-intent', [create('t'), { type: 'timerStart', id: 't', now: Number.NaN }]],
  ['invalid-intent', [{ type: 'videoPlay', now: Infinity }]],
  ['no-video', [[item('i', [video({ kind: 'image' })])], 'i0 take videoPause']],
])('refuses with %s', (error, steps) => {
  expect(play(steps)).toMatchObject({ error, changed: false })
})

describe('layers', () => {
  // Pages m0 to m4: text, backdrop, text, blank, plain image.
  const mixed = [
    item('m', [text('one'), backdrop(), text('two'), text('', { kind: 'blank' }), video({ kind: 'image' })]),
  ]
  // The order is published at 0 and the script runs as the second step, hence a start at 1000.
  const under = { hash: HASH, background: true, playback: playing(1000) }
  // A backdrop slides in under the text already on air, and later text replaces that text but not
  // the backdrop. The blank page takes the text away, so no line is left. A plain image replaces
  // both, and does not stay under the text that follows it.
  test.each([
    ['m0 goLive next', under, 'one'],
    ['m1 goLive next', under, 'two'],
    ['m1 goLive next next', under, undefined],
    ['m1 goLive next last', { kind: 'image', ref: { slideIndex: 4 } }, undefined],
    ['m4 goLive first', null, 'one'],
  ])('%s', (words, media, line) => {
    const { layers } = play([mixed, words])
    expect(layers).toMatchObject({ media, background: { themeId: 'active' } })
    expect(layers.slide?.slide.lines[0]).toBe(line)
  })

  test('taking the same slide again brings back what was cleared and restarts its video', () => {
    // Item v has a single slide, so `next` stays on v0 and puts it on again at 2000.
    const { layers } = play(['v0 goLive', { type: 'clearLayer', layer: 'background' }, 'next'])
    expect(layers).toMatchObject({ background: { themeId: 'own' }, media: { playback: playing(2000) } })
  })

  test('a slide leaves the other layers; standby clears the message, and clear all all but the stage message', () => {
    const busy: Step[] = [
      'v0 goLive',
      create('t'),
      { type: 'timerShow', id: 't' },
      { type: 'propToggle', id: 'logo' },
      { type: 'setMessage', text: 'Parking' },
      { type: 'setStageMessage', text: 'Slower' },
    ]
    // Media is null because the video on air gives way to the standby slide in both cases.
    const left = (props: unknown, timer: unknown) => ({
      stageMessage: 'Slower',
      layers: { media: null, message: null, props, timer },
    })
    expect(play([...busy, 'v0 take']).layers).toMatchObject({
      message: { text: 'Parking' },
      props: { ids: ['logo'] },
      timer: { id: 't' },
    })
    expect(play([...busy, 'standby'])).toMatchObject(left({ ids: ['logo'] }, { id: 't' }))
    expect(play([...busy, 'clearAll'])).toMatchObject(left(null, null))
  })

  // Without a program there is no theme to go by, so the timer brings a background with a null id.
  // Over a0, a background the operator cleared stays cleared.
  test('a timer gets a background only without a program, and takes its layer along when deleted', () => {
    const shown: Step[] = [create('t'), create('u'), { type: 'timerShow', id: 't' }]
    expect(play(shown).layers.background).toEqual({ themeId: null })
    expect(
      play(['a0 take', { type: 'clearLayer', layer: 'background' }, ...shown]).layers.background,
    ).toBeNull()
    expect(play(['a0 take', ...shown]).layers.background).toEqual({ themeId: 'active' })
    const withoutU = play(['a0 take', create('t'), { type: 'timerShow', id: 't' }])
    // Creating and deleting `u` are two changes, hence two more revisions; nothing else may
    // differ, and the layer showing `t` must survive.
    expect(play(['a0 take', ...shown, { type: 'timerDelete', id: 'u' }])).toEqual({
      ...withoutU,
      rev: withoutU.rev + 2,
    })
    expect(play([...shown, { type: 'timerDelete', id: 't' }]).layers.timer).toBeNull()
  })

  test('the eleventh prop pushes out the first, and only those switched off go', () => {
    const ids = 'a b c d e f g h i j k'.split(' ')
    const steps = ids.map((id): Intent => ({ type: 'propToggle', id }))
    // `b` is on already, so this last step must count as no change.
    const again = play([...steps, { type: 'propSet', id: 'b', on: true }])
    expect(again).toMatchObject({
      changed: false,
      error: undefined,
      layers: { props: { ids: ids.slice(1) } },
    })
    const off: Intent[] = [
      { type: 'propToggle', id: 'b' },
      { type: 'propSet', id: 'k', on: false },
    ]
    // `a` was pushed out earlier and `b` and `k` are switched off, which leaves c to j in their
    // old order.
    expect(play([...steps, ...off]).layers.props).toEqual({ ids: ids.slice(2, -1) })
  })

  // `v0 goLive` runs at 0, so the steps listed here run at 1000, 2000 and so on. Playing twice
  // keeps the start at 0. A seek to 70 at 1000 followed by a pause at 2000 freezes at 70 + 1000 =
  // 1070.
  test.each<[Step[], unknown]>([
    [['videoPlay'], playing(0)],
    [['videoPause', 'videoPause'], { paused: true, offsetMs: 1000, at: null }],
    [['videoPause', 'black', 'videoPlay'], playing(3000, 1000)],
    [[{ type: 'videoSeek', ms: 70 }], playing(1000, 70)],
    [[{ type: 'videoSeek', ms: 70 }, 'videoPause'], { paused: true, offsetMs: 1070, at: null }],
    [['videoPause', { type: 'videoSeek', ms: 1e9 }], { paused: true, offsetMs: 86_400_000, at: null }],
  ])('a video after %j', (steps, playback) => {
    expect(play(['v0 goLive', ...steps]).layers.media?.playback).toEqual(playback)
  })
})

describe('a changed running order', () => {
  const one = text('one')
  const edited = text('edited')
  const replaced = { mediaPath: OTHER_HASH }
  // Slides before, slides after, and the layers expected. The show goes live at 1000 and the new
  // slides are published at 2000, so `playing(1000)` means that the video ran on and
  // `playing(2000)` that it was started afresh.
  test.each<[string, Slide[], Slide[], object]>([
    ['an edit is on air at once', [one], [edited], { slide: { slide: edited } }],
    ['what has gone stays on air', [backdrop(), one], [], { slide: { slide: one }, media: { hash: HASH } }],
    ['a kept video plays on', [video()], [video({ label: 'new' })], { media: { playback: playing(1000) } }],
    ['another video starts now', [video()], [video(replaced)], { media: { playback: playing(2000) } }],
    ['text that became a video clears', [one], [video()], { slide: null, media: null }],
    ['text that became a backdrop clears', [one], [backdrop()], { slide: null, media: null }],
    [
      'text over a backdrop follows its edit',
      [one, backdrop()],
      [edited, backdrop()],
      { slide: { slide: edited } },
    ],
    ['text over a backdrop goes with its page', [one, backdrop()], [video(), backdrop()], { slide: null }],
    ['a backdrop plays on', [backdrop(), one], [backdrop(), edited], { media: { playback: playing(1000) } }],
    ['a backdrop goes with its file', [backdrop(), one], [backdrop(replaced), one], { media: null }],
    ['a backdrop goes with its option', [backdrop(), one], [video(), one], { media: null }],
  ])('%s', (_, before, after, layers) => {
    // `last` puts the final page on program, so in rows that end with a backdrop the text on air
    // belongs to an earlier page than the program.
    expect(play([[item('m', before)], 'm0 goLive last', [item('m', after)]]).layers).toMatchObject(layers)
  })
})
