/*
 * Plays long random shows against a real `PresentationController` and checks after each event that
 * the snapshot keeps its rules and that receivers hold what the controller would tell them now.
 * All chance comes from one seeded generator, and the test supplies the clock and the scheduler,
 * so a failing seed fails again in the same turn.
 */
import { expect, test } from 'vitest'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import { backdrop, item, OTHER_HASH, STANDBY, text, video } from '#core/show/fixtures/running-order.ts'
import type { Intent } from '#core/show/intent.ts'
import { LAYER_NAMES, type PresentationSnapshot } from '#core/show/snapshot.ts'
import type { PresentationState } from '#core/show/state.ts'
import { PresentationController } from './controller.ts'

function dice(seed: number) {
  let state = seed
  const below = (bound: number) => {
    // `>>> 0` keeps the state an unsigned 32-bit number, so the fraction is below 1 and the result
    // runs from 0 to `bound - 1`. From seed 1 the state becomes 1_015_568_748, about 0.236 of the
    // range, and `below(5)` gives 1.
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0
    return Math.floor((state / 2 ** 32) * bound)
  }
  return { below, pick: <const T>(values: readonly T[]) => values[below(values.length)] as T }
}
type Dice = ReturnType<typeof dice>

const ITEM_IDS = ['a', 'b', 'c', 'd']
const SLIDES = [
  text('one'),
  text('two', { duration: 2 }),
  text('', { kind: 'blank' }),
  text('file missing', { kind: 'image' }),
  video({ duration: 3 }),
  video({ kind: 'image', mediaPath: OTHER_HASH }),
  backdrop(),
  backdrop({ media: { background: true, muted: true } }),
  backdrop({ mediaPath: OTHER_HASH, duration: 1 }),
]

function randomOrder({ below, pick }: Dice): PlaylistItem[] {
  const slides = () => Array.from({ length: below(5) }, () => pick(SLIDES))
  // `below(5)` is 0 about once in five, which leaves the item out. Items may also come without
  // slides, so the cue can lose its place.
  const items = ITEM_IDS.filter(() => below(5)).map((id) => item(id, slides(), pick([{}, { loop: true }])))
  return [...pick([items, items.toReversed()]), ...pick([[], [{ ...STANDBY, slides: slides() }]])]
}

/** More ids than the limits allow, and more creating than deleting, so that the limits are reached. */
function randomIntent({ below, pick }: Dice): Intent {
  const id = `id${below(30)}`
  const timer = { name: '', mode: pick(['countup', 'countdown']), durationMs: 5000, targetTime: null }
  // The whole list is built before one entry is picked, so the dice are rolled for the entries not
  // taken too. Adding or moving a roll changes the show that a seed gives.
  return pick<Intent>([
    { type: 'selectPreview', itemId: pick([...ITEM_IDS, 'standby']), slideIndex: below(4) },
    { type: pick(['next', 'take']) },
    { type: pick(['next', 'prev', 'first', 'last']) },
    { type: pick(['goLive', 'goLive', 'offAir', 'black', 'standby', 'clearAll']) },
    pick([
      { type: 'clearLayer', layer: pick(LAYER_NAMES) },
      { type: 'videoSeek', ms: 700 },
      { type: pick(['videoPlay', 'videoPause']) },
    ]),
    { type: pick(['setMessage', 'setStageMessage']), text: pick([null, ' ', ' Hi ', 'long '.repeat(200)]) },
    { type: pick(['timerCreate', 'timerUpdate']), id, timer },
    { type: pick(['timerDelete', 'timerStart', 'timerPause', 'timerReset', 'timerShow']), id },
    { type: 'propSet', id, on: below(9) > 0 },
  ])
}

/** A rule that writes into its arguments then throws. */
function freeze(value: unknown): void {
  // Null counts as frozen and returns here. What is frozen already is not walked again.
  if (typeof value !== 'object' || Object.isFrozen(value)) return
  Object.values(Object.freeze(value) ?? {}).forEach(freeze)
}

const isDistinct = (values: string[]) => new Set(values).size === values.length
/**
 * One non-space character, or up to 500 with none at either end: 1 + 498 + 1. Having no message
 * passes too.
 */
const isMessage = (value?: string | null) => typeof value !== 'string' || /^\S(.{0,498}\S)?$/.test(value)

function brokenInvariants(snapshot: PresentationSnapshot, items: readonly PlaylistItem[]): string[] {
  const { isBlack, isLive, preview, timers, layers, stageMessage } = snapshot
  const { props, timer, media, slide, message } = layers
  const timerIds = timers.map(({ id }) => id)
  // An entry is true while its rule holds, and a missing layer satisfies its rule. The playback
  // rule works both ways: a video must have one, anything else must not.
  const holds = {
    'black implies live': !isBlack || isLive,
    'the cue exists':
      !preview || items.some(({ id, slides }) => id === preview.itemId && slides[preview.slideIndex]),
    'at most 20 distinct timers': timers.length <= 20 && isDistinct(timerIds),
    'a timer has a start exactly while it runs': timers.every(
      (entry) => entry.running === (entry.startedAt !== null),
    ),
    'the timer on screen exists': !timer || timerIds.includes(timer.id),
    '1 to 10 distinct props':
      !props || (props.ids.length > 0 && props.ids.length <= 10 && isDistinct(props.ids)),
    'messages are trimmed and cut': isMessage(message?.text) && isMessage(stageMessage),
    'only a video has a playback': !media || (media.kind === 'video') === 'playback' in media,
    'text lies only over a background media': !slide || !media || media.background,
  }
  return Object.entries(holds).flatMap(([name, held]) => (held ? [] : name))
}

test.each([1, 2, 3, 4, 5, 6])('a long random show keeps its invariants, seed %i', (seed) => {
  const roll = dice(seed)
  const due = new Set<() => void>()
  let now = 0
  const controller = new PresentationController({
    themes: () => ({ themes: [], activeThemeId: null }),
    videoOnBlack: () => 'pause',
    crossItems: () => seed % 2 === 0,
    now: () => now,
    schedule: (_, task) => {
      due.add(task)
      return () => due.delete(task)
    },
  })
  let received: PresentationState = controller.state()
  controller.onChange((state) => (received = state))

  const events: Record<string, (before: PresentationSnapshot) => void> = {
    intent(before) {
      const { changed, error, state } = controller.dispatch(randomIntent(roll))
      // An intent that changes nothing must return the very same snapshot object and rev; any
      // other raises the rev by one.
      expect([state === before, state.rev]).toEqual([!changed, before.rev + Number(changed)])
      expect(error && changed).toBeFalsy()
    },
    publication({ program, isLive, isBlack, timers }) {
      const order = randomOrder(roll)
      controller.setPlaylist(order)
      expect(controller.snapshotState).toMatchObject({ program, isLive, isBlack, timers })
      const first = received
      controller.setPlaylist(order)
      expect(received, 'the same running order again').toBe(first)
    },
    advance({ program }) {
      const [task] = due
      // Emptied before the task runs, because the task may schedule the next advance, which has to
      // stay in the set.
      due.clear()
      task?.()
      expect(controller.snapshotState.program?.itemId).toBe(program?.itemId)
    },
    unplugging(before) {
      // Off air there is nothing to lose: `goOffAir` would change nothing, and the rev could not
      // rise by two.
      if (!before.isLive) return
      controller.goOffAir()
      controller.resumeLive()
      expect(controller.snapshotState).toEqual({ ...before, rev: before.rev + 2 })
    },
  }
  // Twelve entries, nine of them intents.
  const bag = [...Object.keys(events), ...Array<string>(8).fill('intent')]

  for (let turn = 0; turn < 4000; turn++) {
    now += roll.below(500)
    freeze([controller.snapshotState, controller.items])
    const event = roll.pick(bag)
    events[event]?.(controller.snapshotState)
    const where = `${event} in turn ${turn}`
    expect(brokenInvariants(controller.snapshotState, controller.items), where).toEqual([])
    // `now` is replaced because the last broadcast may be older than this turn. The rest has to
    // match a state resolved afresh, or something changed without the receivers being told.
    expect({ ...received, now }, `what receivers have after ${where}`).toEqual(controller.state())
    expect(due.size, where).toBeLessThanOrEqual(1)
  }
})
