import { emptyPresentationState } from '../show/state.ts'
import type { OutputRenderState } from './render-state.ts'

/** Nothing on air, on the output's own background. */
export function offAirState({ output, now, videoOnBlack }: OutputRenderState): OutputRenderState {
  return { ...emptyPresentationState(), output, now, videoOnBlack }
}

/**
 * `state` for a page that shows `previous`, or nothing yet. Black only covers the slide,
 * so a fade between black and an empty page would let the slide shine through: that change is a cut.
 */
export function following(previous: OutputRenderState | null, state: OutputRenderState): OutputRenderState {
  const uncovers = previous?.isLive ? previous.isBlack && !state.isLive : state.isBlack
  return uncovers ? { ...state, transition: { kind: 'cut', ms: 0 } } : state
}
