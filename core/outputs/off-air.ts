import { emptyPresentationState } from '../show/state.ts'
import type { OutputRenderState } from './render-state.ts'

/** Nothing on air, on the output's own background. */
export function offAirState({ output, now, videoOnBlack }: OutputRenderState): OutputRenderState {
  return { ...emptyPresentationState(), output, now, videoOnBlack }
}

const hidesSlide = (state: OutputRenderState | null) => !state?.isLive || state.isBlack

/**
 * `state` for a page that was last sent `previous`, or nothing yet. Black only covers the slide, so a fade between
 * black and an empty page would let the slide shine through: that change is a cut. So are the states after it,
 * because a page may draw only the last of several.
 */
export function following(previous: OutputRenderState | null, state: OutputRenderState): OutputRenderState {
  const fadingToBlack = previous?.isBlack && state.isBlack && previous.transition.kind !== 'cut'
  const isCut = hidesSlide(previous) && hidesSlide(state) && !fadingToBlack
  return isCut ? { ...state, transition: { kind: 'cut', ms: 0 } } : state
}
