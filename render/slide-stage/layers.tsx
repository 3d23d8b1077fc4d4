// Each layer is laid out again only when its own inputs change.
import { memo, type ReactNode } from 'react'
import type { PropDef } from '#core/show/prop.ts'
import type { Slide } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { Timer } from '#core/timers/timer.ts'
import type { StageElement } from '../elements.ts'
import { ErrorBoundary } from '../error-boundary.tsx'
import { backgroundElements } from '../layout/background.ts'
import { messageBand, screenTimer } from '../layout/overlays.ts'
import { propElements } from '../layout/props.ts'
import { slideElements } from '../layout/slide-elements.ts'
import { FILL, NO_INHERITANCE } from '../views/styles.ts'
import { type Drawing, ElementsLayer } from './elements-layer.tsx'
import type { ContentFrame } from './frames.ts'
import { isWipe } from './transitions.ts'

export interface ThemedSlide {
  slide: Slide
  theme: PresentationTheme
  itemType?: string | undefined
}

const LAYER = { ...FILL, ...NO_INHERITANCE }

/** A layer that cannot be drawn stays empty until its inputs change, and costs no other layer. */
function alone<Props extends object>(View: (props: Props) => ReactNode): (props: Props) => ReactNode {
  return memo((props: Props) => (
    <ErrorBoundary resetKey={props}>
      <View {...props} />
    </ErrorBoundary>
  ))
}

function layer<Inputs extends object>(
  name: string,
  layout: (inputs: Inputs) => StageElement[],
): (props: Inputs & Drawing) => ReactNode {
  return alone((props: Inputs & Drawing) => (
    <div data-layer={name} style={LAYER}>
      <ElementsLayer {...props} elements={layout(props)} />
    </div>
  ))
}

export const BackgroundLayer = layer<{ theme: PresentationTheme }>('background', ({ theme }) =>
  backgroundElements(theme),
)

/** Without its black backdrop, so that the theme shows until the file has loaded. */
export const BackgroundMediaLayer = layer<ThemedSlide>('background-media', ({ slide, theme }) =>
  slideElements(slide, theme).media.filter(({ kind }) => kind !== 'shape'),
)

export const PropsLayer = layer<{ props: readonly PropDef[] }>('props', ({ props }) => propElements(props))

export const TimerLayer = layer<{ timer: Timer; theme: PresentationTheme; full: boolean }>(
  'timer',
  ({ timer, theme, full }) => [screenTimer(timer, theme, full)],
)

export const MessageLayer = layer<{ text: string; timers: readonly Timer[] | undefined }>(
  'message',
  ({ text, timers }) => messageBand(text, timers),
)

/** Drawn once and then only moved, faded or clipped: a text's shadow can take 100 ms without a graphics card. */
const KEPT_PICTURE = { ...FILL, backfaceVisibility: 'hidden' } as const

/** Two boxes, so that a frame can begin to leave while it is still coming in. */
export const ContentLayer = alone(({ frame, ...drawing }: Drawing & { frame: ContentFrame<ThemedSlide> }) => {
  const { slide, theme, itemType } = frame.content.value
  const elements = slideElements(slide, theme, itemType)
  // Otherwise Chromium paints a mask of the whole screen for each step of a wipe, instead of cutting a rectangle.
  const willChange = isWipe(frame.exit || frame.enter) ? 'contents' : undefined
  return (
    <div
      data-layer="content"
      data-phase={frame.phase}
      style={{ ...LAYER, willChange, animation: frame.exit }}
    >
      <div style={{ ...FILL, animation: frame.enter }}>
        <div style={drawing.mode === 'output' ? KEPT_PICTURE : FILL}>
          <ElementsLayer {...drawing} elements={[...elements.media, ...elements.slide]} />
        </div>
      </div>
    </div>
  )
})
