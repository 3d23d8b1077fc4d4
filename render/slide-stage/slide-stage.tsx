/*
 * Draws one slide together with background, background media, props, timer, message and label, and
 * covers them with a black sheet when asked. The slide, its theme and its item type become keyed
 * content, which useFrames turns into a list of frames, so that a leaving slide is still drawn
 * while the next one comes in. The geometry measured by useHost reaches the layers through one
 * shared set of props, together with the mode and the pause. Videos take their playback record
 * from a context set around each frame, not from a prop.
 */
import { type ReactNode, useRef } from 'react'
import type { Rect } from '#core/canvas.ts'
import type { PropDef } from '#core/show/prop.ts'
import type { LayerName, VideoPlayback } from '#core/show/snapshot.ts'
import type { Slide } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { Timer } from '#core/timers/timer.ts'
import { PlaybackContext } from '../contexts.ts'
import type { StageMode } from '../elements.ts'
import { maskClipPath, type StageGeometry } from '../geometry.ts'
import { type HostSizing, type HostStyling, useHost } from '../host.tsx'
import { isMediaSlide } from '../layout/slide-elements.ts'
import { FALLBACK_THEME } from '../layout/theme-look.ts'
import { slideFrameKey } from '../program-slide.ts'
import { SYSTEM_FONT } from '../text/model.ts'
import { Keyframes } from '../views/keyframes.tsx'
import { FILL, NO_INHERITANCE } from '../views/styles.ts'
import {
  BackgroundLayer,
  BackgroundMediaLayer,
  ContentLayer,
  MessageLayer,
  PropsLayer,
  TimerLayer,
} from './layers.tsx'
import { type OptionalTransition, TRANSITION_KEYFRAMES, transitionMs } from './transitions.ts'
import { useFrames } from './use-frames.ts'

/** What is drawn beside the content slide. */
export interface StageLayers {
  /** False hides the theme's background. */
  background?: boolean | undefined
  /**
   * Hidden by the same "media" switch of the look that hides a media slide.
   */
  backgroundMedia?: Slide | null | undefined
  /**
   * The background media follows this record directly. Content frames get theirs from useFrames,
   * which keeps the old record for a slide that is leaving.
   */
  playback?: VideoPlayback | null | undefined
  props?: readonly PropDef[] | undefined
  timer?: Timer | null | undefined
  message?: string | null | undefined
  /** For the message's tokens. */
  timers?: readonly Timer[] | undefined
  /**
   * Covers the layers but not the children, which come after the sheet.
   */
  black?: boolean | undefined
}

export interface SlideStageProps extends HostSizing, HostStyling {
  slide: Slide | null
  theme?: PresentationTheme | null | undefined
  itemType?: string | undefined
  layers?: StageLayers | undefined
  /** False hides a layer. */
  look?: Partial<Record<LayerName, boolean>> | undefined
  transition?: OptionalTransition
  mode?: StageMode | undefined
  /** Holds an output's videos. */
  paused?: boolean | undefined
  mask?: Rect | null | undefined
  /** A faint caption in the bottom left corner. */
  label?: string | undefined
  /** Content with a new key comes in with the transition; with the same key it is redrawn in place. */
  frameKey?: string | undefined
  /** Drawn above everything. */
  children?: ReactNode
}

/**
 * At a scale of 1. The stage multiplies it by its own scale, so at 0.5 the keyframes read 14.0px
 * and a thumbnail blurs in proportion.
 */
const BLUR_PX = 28

/**
 * The label gets the geometry itself, so its sizes are multiplied by hand. At a scale of 0.5 it
 * stands 24px from the left edge of the picture, in letters of 14.4px.
 */
function Label({ text, geometry: { scale, offsetX, offsetY } }: { text: string; geometry: StageGeometry }) {
  return (
    <div
      style={{
        ...NO_INHERITANCE,
        position: 'absolute',
        left: offsetX + 48 * scale,
        bottom: offsetY + 32 * scale,
        color: 'rgba(255,255,255,0.35)',
        font: `500 ${28.8 * scale}px ${SYSTEM_FONT}`,
        letterSpacing: '0.08em',
        textTransform: 'uppercase',
        whiteSpace: 'nowrap',
      }}
    >
      {text}
    </div>
  )
}

/** The one view that draws slides, from a thumbnail to the projector. */
export function SlideStage(inputs: SlideStageProps) {
  const { itemType, layers = {}, transition, mode = 'preview', paused = false, label } = inputs
  const { backgroundMedia, playback = null, props, timer, message } = layers
  const theme = inputs.theme ?? FALLBACK_THEME
  // A missing look, or a name missing from it, counts as shown: only an explicit false hides.
  const shows = (name: LayerName) => inputs.look?.[name] !== false

  // A hidden slide is treated as no slide at all, so it leaves with the transition, and the timer
  // is then drawn with `full` set.
  const slide = inputs.slide && shows(isMediaSlide(inputs.slide) ? 'media' : 'slide') ? inputs.slide : null
  // The theme and the item type are in the value and not added to the key here. With the same
  // frameKey a new theme therefore redraws the slide in place instead of starting a transition.
  const content = slide && { key: inputs.frameKey ?? slideFrameKey(slide), value: { slide, theme, itemType } }
  const frames = useFrames(content, transition, playback)

  const ref = useRef<HTMLDivElement>(null)
  const { width, height, geometry, style } = useHost(ref, inputs)
  const drawing = { geometry, mode, paused }
  const ms = transitionMs(transition)

  // At a scale of 0 the layers are left out, and only the black sheet and the children remain. The
  // sheet stays mounted at opacity 0, since a freshly mounted element would have no earlier
  // opacity to fade from.
  return (
    <div
      ref={ref}
      className={inputs.className}
      data-stage-scale={geometry.scale.toFixed(4)}
      style={{
        ...style,
        background: '#000',
        clipPath: maskClipPath(inputs.mask, width, height),
        ...(transition?.kind === 'blur' && { '--qp-blur': `${(BLUR_PX * geometry.scale).toFixed(1)}px` }),
        ...inputs.style,
      }}
    >
      {ms > 0 && <Keyframes name="qp-transitions" css={TRANSITION_KEYFRAMES} />}
      {geometry.scale > 0 && (
        <>
          {shows('background') && layers.background !== false && (
            <BackgroundLayer {...drawing} theme={theme} />
          )}
          {shows('media') && backgroundMedia && (
            <PlaybackContext key={backgroundMedia.mediaPath} value={playback}>
              <BackgroundMediaLayer {...drawing} slide={backgroundMedia} theme={theme} />
            </PlaybackContext>
          )}
          {frames.map(({ frame, playback: own }) => (
            <PlaybackContext key={frame.id} value={own}>
              <ContentLayer {...drawing} frame={frame} />
            </PlaybackContext>
          ))}
          {shows('props') && props?.length ? <PropsLayer {...drawing} props={props} /> : null}
          {shows('timer') && timer && <TimerLayer {...drawing} timer={timer} theme={theme} full={!slide} />}
          {shows('message') && message && <MessageLayer {...drawing} text={message} timers={layers.timers} />}
          {label && <Label text={label} geometry={geometry} />}
        </>
      )}
      <div
        data-layer="black"
        aria-hidden
        style={{
          ...FILL,
          background: '#000',
          pointerEvents: 'none',
          opacity: layers.black ? 1 : 0,
          transition: ms > 0 ? `opacity ${ms}ms ease` : 'none',
        }}
      />
      {inputs.children}
    </div>
  )
}
