/*
 * Draws a moving background as a stack of layers, each run by its own endless CSS animation. The
 * layers and their key frames are computed from the element's animation, and the shared clock
 * decides how far into its loop each one starts. Thumbnails get a motionless version.
 */
import { useContext, useState } from 'react'
import { ClockOffsetContext } from '../contexts.ts'
import type { AnimatedBackgroundElement, StageMode } from '../elements.ts'
import { type AnimationLayer, backgroundAnimationLayers } from '../layout/background-animation.ts'
import { Keyframes } from './keyframes.tsx'
import { FILL, placement, relativeBoxStyle } from './styles.ts'

export function AnimatedBackgroundView({ el, mode }: { el: AnimatedBackgroundElement; mode: StageMode }) {
  const offset = useContext(ClockOffsetContext)
  // Read once at mounting: a delay that changed with each render would make the animation jump.
  // With a start that leaves 3000 after division by a duration of 8000, the delay is -3000 ms, so
  // the layer begins 3 seconds into its loop.
  const [start] = useState(() => Date.now() + offset)
  const { style, colors } = el.animation
  const { base, layers, css } = backgroundAnimationLayers(el.animation)
  // A thumbnail gets no style sheet and no animation, and keeps only the layers that have a
  // rectangle.
  const moves = mode !== 'thumbnail'

  // The delay comes from the main process's clock, so that every screen shows the same phase.
  const animation = ({ keyframes, durationMs, easing }: AnimationLayer) =>
    `${keyframes} ${durationMs}ms ${easing} ${-(start % durationMs)}ms infinite`

  return (
    <div
      data-element="animated-background"
      data-animation={style}
      style={{ ...placement(el), overflow: 'hidden', background: base }}
    >
      {moves && <Keyframes name={`qp-bg-${style}-${colors.length}`} css={css} />}
      {layers
        .filter(({ rect }) => moves || rect)
        .map((layer) => (
          <div
            key={layer.keyframes}
            style={{
              ...(layer.rect ? relativeBoxStyle(layer.rect, 100) : FILL),
              background: layer.background,
              animation: moves ? animation(layer) : undefined,
            }}
          />
        ))}
    </div>
  )
}
