/*
 * Turns an intent and the current snapshot into the next snapshot or a refusal. `decide` settles
 * the short cases itself and passes the rest on: slides going on air to `putOnProgram`, movement
 * to `step`, timers and videos to their own reducers. An outcome that is a string is a refusal,
 * and the caller gets the old snapshot back with it. Other outcomes go through `commitSnapshot`
 * together with the old snapshot, as does `resumeOnAir`, which bypasses `decide`.
 */
import { MESSAGE_MAX_CHARS, PROP_LIMITS } from '../limits.ts'
import { isFiniteNumber, trimmedText } from '../parse.ts'
import type { Intent } from './intent.ts'
import {
  commitSnapshot,
  type MachineContext,
  type Outcome,
  type ReduceResult,
  withLayers,
} from './machine.ts'
import { putOnProgram } from './program.ts'
import { reduceTimer } from './reduce-timer.ts'
import { reduceVideo } from './reduce-video.ts'
import { findStandbyItem, firstRef, validRef } from './refs.ts'
import { initialSnapshot, type PresentationSnapshot } from './snapshot.ts'
import { step } from './step.ts'
import { normalizeTransition } from './transition.ts'

const LIVE = { isLive: true, isBlack: false }
const OFF_AIR = { isLive: false, isBlack: false }

/** Trimmed once more, because the cut may fall just after a space. */
const messageText = (text: string | null) => trimmedText(text, MESSAGE_MAX_CHARS).trimEnd() || null

/** Without `on` it toggles. One prop too many pushes out the oldest. */
function switchProp(snapshot: PresentationSnapshot, id: string, on?: boolean): PresentationSnapshot {
  const current = snapshot.layers.props?.ids ?? []
  const isOn = current.includes(id)
  // Without `on` this never matches, so a toggle always goes further. A prop already in the wanted
  // state returns the same snapshot.
  if (on === isOn) return snapshot
  const ids = isOn ? current.filter((other) => other !== id) : [...current, id].slice(-PROP_LIMITS.active)
  // Switching off the last prop must leave null, the mark of a clear layer, not an empty list.
  return withLayers(snapshot, { props: ids.length > 0 ? { ids } : null })
}

function decide(snapshot: PresentationSnapshot, intent: Intent, context: MachineContext): Outcome {
  // A missing, NaN or infinite time becomes undefined, so that the reducers that need a clock can
  // refuse it.
  const now = isFiniteNumber(intent.now) ? intent.now : undefined
  switch (intent.type) {
    case 'selectPreview': {
      const preview = validRef(context, { itemId: intent.itemId, slideIndex: intent.slideIndex })
      return preview ? { ...snapshot, preview } : 'unknown-slide'
    }
    case 'take': {
      // Checked again here, because the cue was stored earlier and the running order comes with
      // each call.
      const cue = validRef(context, snapshot.preview)
      return cue ? putOnProgram(snapshot, context, cue, now) : 'nothing-in-preview'
    }
    case 'next':
    case 'prev':
    case 'first':
    case 'last':
      return step(snapshot, context, intent.type, now)
    case 'goLive': {
      const live = { ...snapshot, ...LIVE }
      // The cue is taken only when nothing is on program. Otherwise the show returns with the
      // layers it had, and without a usable cue it still goes live.
      const cue = snapshot.program ? null : validRef(context, snapshot.preview)
      return cue ? putOnProgram(live, context, cue, now) : live
    }
    case 'offAir':
      return { ...snapshot, ...OFF_AIR }
    case 'black': {
      const isBlack = intent.on ?? !snapshot.isBlack
      // Black implies live, so switching it on off air also puts the show on air. Switching it off
      // leaves `isLive` as it was.
      return { ...snapshot, isBlack, isLive: isBlack || snapshot.isLive }
    }
    case 'clearLayer':
      return withLayers(snapshot, { [intent.layer]: null })
    case 'clearAll': {
      // Cue, timers, transition and stage message survive, since only the program, the layers and
      // the air flags are replaced.
      const cleared = { ...snapshot, ...OFF_AIR, program: null, layers: initialSnapshot().layers }
      // Asks the old snapshot, because `cleared` is already off air. A show that was not live
      // stays off air and gets no standby screen.
      const standby = snapshot.isLive && firstRef(findStandbyItem(context))
      return standby ? putOnProgram({ ...cleared, ...LIVE }, context, standby, now) : cleared
    }
    case 'standby': {
      const standby = firstRef(findStandbyItem(context))
      // Background, props and timer stay. Without a standby slide this result is dropped and the
      // show remains as it was.
      const cleared = withLayers({ ...snapshot, ...LIVE }, { media: null, slide: null, message: null })
      return standby ? putOnProgram(cleared, context, standby, now) : 'no-standby'
    }
    case 'setTransition':
      return { ...snapshot, transition: normalizeTransition(intent.transition) }
    case 'setMessage': {
      const text = messageText(intent.text)
      return withLayers(snapshot, { message: text ? { text } : null })
    }
    case 'setStageMessage':
      return { ...snapshot, stageMessage: messageText(intent.text) }
    case 'propToggle':
      return switchProp(snapshot, intent.id)
    case 'propSet':
      return switchProp(snapshot, intent.id, intent.on)
    case 'timerCreate':
    case 'timerUpdate':
    case 'timerDelete':
    case 'timerStart':
    case 'timerPause':
    case 'timerReset':
    case 'timerShow':
      return reduceTimer(snapshot, intent, now)
    case 'videoPlay':
    case 'videoPause':
    case 'videoSeek':
      return reduceVideo(snapshot, intent, now)
  }
}

/** The rules of the show. Pure: the time comes with the intent, and a refusal is a result. */
export function reduce(
  snapshot: PresentationSnapshot,
  intent: Intent,
  context: MachineContext,
): ReduceResult {
  const outcome = decide(snapshot, intent, context)
  return typeof outcome === 'string'
    ? { state: snapshot, changed: false, error: outcome }
    : commitSnapshot(snapshot, outcome)
}

/** Back on air as the show was left. Unlike `goLive` it never takes the cue: nobody has asked for a slide. */
export function resumeOnAir(snapshot: PresentationSnapshot, isBlack: boolean): ReduceResult {
  // `isBlack` counts only when the show was off air; a live show keeps its own.
  return commitSnapshot(snapshot, snapshot.isLive ? snapshot : { ...snapshot, isLive: true, isBlack })
}
