/*
 * Translates a presentation state into the props of `SlideStage`. `programSlide` picks the slide
 * and its frame key, and the other layers are read from the state.
 */
import { resolveScreenTimer } from '#core/outputs/timer-choice.ts'
import type { PresentationState } from '#core/show/state.ts'
import { programSlide } from './program-slide.ts'
import { SlideStage, type SlideStageProps } from './slide-stage/slide-stage.tsx'

/**
 * These props are derived from the state, so callers cannot pass them.
 */
type FromState = 'slide' | 'frameKey' | 'theme' | 'transition' | 'paused' | 'layers'

/** A presentation state as the audience sees it, on an output or in the operator's monitor. */
export function ProgramStage({
  state,
  ...stage
}: { state: PresentationState } & Omit<SlideStageProps, FromState>) {
  const { layers } = state
  const program = programSlide(state)
  return (
    <SlideStage
      {...stage}
      slide={program?.slide ?? null}
      frameKey={program?.key}
      theme={state.theme}
      transition={state.transition}
      paused={state.isBlack && state.videoOnBlack === 'pause'}
      layers={{
        background: layers.background !== null,
        backgroundMedia: state.backgroundMedia,
        playback: layers.media?.playback,
        props: state.props,
        timer: resolveScreenTimer(state),
        message: layers.message?.text,
        timers: state.timers,
        black: state.isBlack,
      }}
    />
  )
}
