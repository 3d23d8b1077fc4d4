/*
 * Turns an untyped command into an `Intent`, or into null when its type or payload does not hold,
 * and adds the time to those that need it. `parseIntent` builds a new object from the fields it
 * knows, which drops everything else, a `now` included. The order is therefore to parse first and
 * call `stampIntent` on the result.
 */
import { isValidId } from '../ids.ts'
import { MESSAGE_MAX_CHARS } from '../limits.ts'
import { cutText, isFiniteNumber, isIntegerIn, isOneOf, isPlainRecord } from '../parse.ts'
import { parseTimerSpec, type TimerSpec } from '../timers/timer.ts'
import { LAYER_NAMES, type LayerName } from './snapshot.ts'
import { normalizeTransition, type Transition } from './transition.ts'

/**
 * The `Intent` union takes its names from this list, so an entry added here is typed and also
 * accepted with no payload check.
 */
const BARE_TYPES = [
  'take',
  'next',
  'prev',
  'first',
  'last',
  'clearAll',
  'goLive',
  'offAir',
  'standby',
] as const
const TIMER_ID_TYPES = ['timerDelete', 'timerStart', 'timerPause', 'timerReset', 'timerShow'] as const

export type TimerIntent =
  | { type: 'timerCreate'; id: string; timer: TimerSpec }
  | { type: 'timerUpdate'; id: string; timer: TimerSpec }
  | { type: (typeof TIMER_ID_TYPES)[number]; id: string }

export type VideoIntent = { type: 'videoPlay' | 'videoPause' } | { type: 'videoSeek'; ms: number }

/** One command to the presentation. */
export type Intent = (
  | { type: (typeof BARE_TYPES)[number] }
  | { type: 'selectPreview'; itemId: string; slideIndex: number }
  /** Without `on` it toggles. */
  | { type: 'black'; on?: boolean }
  | { type: 'clearLayer'; layer: LayerName }
  | { type: 'setTransition'; transition: Transition }
  | { type: 'setMessage' | 'setStageMessage'; text: string | null }
  | { type: 'propToggle'; id: string }
  | { type: 'propSet'; id: string; on: boolean }
  | TimerIntent
  | VideoIntent
) & {
  /** The main process's clock. Only `stampIntent` sets it. */
  now?: number
}

const MAX_SLIDE_INDEX = 100_000
export const MAX_SEEK_MS = 86_400_000

/** Keeps the type and its payload only, so that a clock value from a page is never used. */
export function parseIntent(raw: unknown): Intent | null {
  if (!isPlainRecord(raw)) return null
  const { type, id, on, itemId, slideIndex, layer, transition, text, ms } = raw
  if (isOneOf(BARE_TYPES, type)) return { type }
  // Only the form of the id is checked; whether such a timer exists is found out in `reduceTimer`.
  if (isOneOf(TIMER_ID_TYPES, type) || type === 'propToggle') return isValidId(id) ? { type, id } : null
  switch (type) {
    case 'selectPreview':
      return isValidId(itemId) && isIntegerIn(slideIndex, 0, MAX_SLIDE_INDEX)
        ? { type, itemId, slideIndex }
        : null
    case 'black':
      // A missing `on` has a meaning of its own and is kept apart from a wrong type: 'yes' refuses
      // the command instead of toggling.
      if (on === undefined) return { type }
      return typeof on === 'boolean' ? { type, on } : null
    case 'clearLayer':
      return isOneOf(LAYER_NAMES, layer) ? { type, layer } : null
    case 'setTransition':
      return transition && typeof transition === 'object'
        ? { type, transition: normalizeTransition(transition) }
        : null
    case 'setMessage':
    case 'setStageMessage':
      // Null is a payload here, whereas a missing text is undefined and refuses the intent.
      if (text === null) return { type, text }
      return typeof text === 'string' ? { type, text: cutText(text, MESSAGE_MAX_CHARS) } : null
    case 'timerCreate':
    case 'timerUpdate': {
      const timer = parseTimerSpec(raw.timer)
      return isValidId(id) && timer ? { type, id, timer } : null
    }
    case 'propSet':
      return isValidId(id) && typeof on === 'boolean' ? { type, id, on } : null
    case 'videoPlay':
    case 'videoPause':
      return { type }
    case 'videoSeek':
      // The range is tested before rounding: 12.6 becomes 13, but 86_400_000.4 is refused.
      return isFiniteNumber(ms) && ms >= 0 && ms <= MAX_SEEK_MS ? { type, ms: Math.round(ms) } : null
    default:
      return null
  }
}

/** Those that may start a video by putting a slide on program, and those that move a timer or a video. */
const STAMPED_TYPES = new Set<Intent['type']>([
  'take',
  'next',
  'prev',
  'first',
  'last',
  'goLive',
  'clearAll',
  'standby',
  'timerStart',
  'timerPause',
  'videoPlay',
  'videoPause',
  'videoSeek',
])

/**
 * An intent outside the set is returned as the same object; a stamped one is a copy. `reduceTimer`
 * refuses to start or pause without a time, so both types must stay in the set.
 */
export const stampIntent = (intent: Intent, now: number): Intent =>
  STAMPED_TYPES.has(intent.type) ? { ...intent, now } : intent
