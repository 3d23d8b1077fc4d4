/*
 * Gives each macro action type its icon and builds a fresh action of a type with starting values.
 * Actions that point at a library entry start on the first choice in the given refs, so the caller
 * must collect these before it asks for an action.
 */
import type { MacroAction } from '#core/show/macro.ts'
import { DEFAULT_TRANSITION } from '#core/show/transition.ts'
import type { IconName } from '../../ui/index.ts'

/**
 * The Record type demands an entry for every action type, so a type added to the union fails the
 * type check until it has an icon here.
 */
export const ACTION_ICON: Record<MacroAction['type'], IconName> = {
  goLive: 'live',
  offAir: 'stop',
  black: 'black',
  clearAll: 'eraser',
  clearLayer: 'eraser',
  next: 'skipForward',
  prev: 'skipBack',
  take: 'take',
  setTransition: 'sliders',
  setMessage: 'message',
  setStageMessage: 'stage',
  timer: 'timer',
  prop: 'layers',
  audioPlay: 'audio',
  audioStop: 'fadeOut',
}

export interface Choice {
  value: string
  label: string
}

/** What an action can point at, in the library's order. */
export type ActionRefs = Record<'timer' | 'prop' | 'audioPlay', readonly Choice[]>

/** With nothing to point at, the action is incomplete. */
export function newAction(type: MacroAction['type'], refs: ActionRefs): MacroAction {
  // An empty list gives an empty string, not undefined, so the action keeps its shape and a later
  // parse can judge it.
  const first = (choices: readonly Choice[]) => choices[0]?.value ?? ''
  switch (type) {
    case 'black':
      return { type, on: true }
    case 'clearLayer':
      return { type, layer: 'slide' }
    case 'setTransition':
      return { type, transition: DEFAULT_TRANSITION }
    case 'setMessage':
    case 'setStageMessage':
      return { type, text: null }
    case 'timer':
      return { type, presetId: first(refs.timer), op: 'start' }
    case 'prop':
      return { type, id: first(refs.prop), on: true }
    case 'audioPlay':
      return { type, hash: first(refs.audioPlay) }
    default:
      return { type }
  }
}
