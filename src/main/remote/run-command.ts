/*
 * Runs a remote command against the show and answers with its result. Most commands become one
 * intent for runIntent, while songs and verses go to the operator window and macros to their own
 * runner. Selecting a slide takes up to two intents, a cue and then a take. Nothing runs until
 * storage is open.
 */
import type { CommandResult, PresentCommand, RemoteCommand } from '#core/remote/command.ts'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { PresentResult } from '#core/show/result.ts'
import type { MainContext } from '../context.ts'

export interface CommandDeps extends Pick<MainContext, 'runIntent' | 'runningOrder'> {
  runMacroById: (id: string) => PresentResult
  storageOpen: () => boolean
  isLive: () => boolean
  presentInOperatorWindow: (command: PresentCommand) => Promise<CommandResult>
}

/**
 * Commands that carry no more than an optional text or timer id. The literal types kept by `as
 * const` let each case below build an intent of a known type.
 */
const INTENT_TYPES = {
  next: 'next',
  prev: 'prev',
  first: 'first',
  last: 'last',
  take: 'take',
  'toggle-black': 'black',
  'go-live': 'goLive',
  'off-air': 'offAir',
  clear: 'clearAll',
  standby: 'standby',
  'set-message': 'setMessage',
  'set-stage-message': 'setStageMessage',
  'timer-start': 'timerStart',
  'timer-pause': 'timerPause',
  'timer-reset': 'timerReset',
  'timer-show': 'timerShow',
} as const

/**
 * Cues a slide in the preview and, when asked, takes it. If the cue fails, its error is the answer
 * and the take is not tried, so an older preview cannot go on air by mistake.
 */
function select(
  { runIntent }: CommandDeps,
  item: PlaylistItem | undefined,
  slideIndex: number,
  take: boolean,
): CommandResult {
  // Covers a missing item, an item without slides and an index out of range, including the -1 that
  // findIndex gives for an unknown slide id.
  if (!item?.slides[slideIndex]) return { ok: false, error: 'unknown-slide' }
  const cued = runIntent({ type: 'selectPreview', itemId: item.id, slideIndex })
  return cued.ok && take ? runIntent({ type: 'take' }) : cued
}

/** The one runner of what `validateCommand` lets through, whoever sent it. */
export function handleRemoteCommand(
  deps: CommandDeps,
  command: RemoteCommand,
): CommandResult | Promise<CommandResult> {
  if (!deps.storageOpen()) return { ok: false, error: 'not-ready' }
  const { runIntent } = deps
  const { cmd, payload } = command
  switch (cmd) {
    case 'select': {
      const { itemId, slideId } = payload
      const item = deps.runningOrder().find(({ id }) => id === itemId)
      // Without a slide id the first slide is only cued, even while the show is live.
      if (!item || !slideId) return select(deps, item, 0, false)
      const slideIndex = item.slides.findIndex(({ id }) => id === slideId)
      // A slide named by its id goes straight on air when the show is live, and stays in the
      // preview otherwise.
      return select(deps, item, slideIndex, deps.isLive())
    }
    case 'select-index':
      // Here the sender decides: the slide is taken only when `live` is exactly true, whatever the
      // state of the show.
      return select(deps, deps.runningOrder()[payload.item], payload.slide ?? 0, payload.live === true)
    case 'present-song':
    case 'present-verse':
      return deps.presentInOperatorWindow(command)
    case 'macro':
      return deps.runMacroById(payload.id)
    case 'black':
      return runIntent({ type: 'black', on: payload.on })
    case 'clear-layer':
      return runIntent({ type: 'clearLayer', layer: payload.layer })
    case 'prop': {
      const { id, on } = payload
      // Leaving out `on` flips the prop, while true or false sets it, so a repeated request with a
      // value has no further effect.
      return runIntent(on === undefined ? { type: 'propToggle', id } : { type: 'propSet', id, on })
    }
    case 'set-message':
    case 'set-stage-message':
      return runIntent({ type: INTENT_TYPES[cmd], text: payload.text })
    case 'timer-start':
    case 'timer-pause':
    case 'timer-reset':
    case 'timer-show':
      return runIntent({ type: INTENT_TYPES[cmd], id: payload.id })
    default:
      return runIntent({ type: INTENT_TYPES[cmd] })
  }
}
