/*
 * Turns an animated background into a base fill, layers to stack over it and the CSS text of the
 * keyframes those layers name. One of two builders is chosen by the animation's style: drifting
 * blobs of colour, or full-size gradients that fade over one another. A view has to install `css`
 * as well as draw the layers, since each layer refers to its keyframes by name only.
 */
import type { Rect } from '#core/canvas.ts'
import type { BackgroundAnimation } from '#core/themes/theme.ts'

export interface AnimationLayer {
  background: string
  keyframes: string
  durationMs: number
  easing: string
  /** In percent of the box; a layer without one fills the box. */
  rect?: Rect
}

/** Only opacity and transforms move, so that a graphics card draws it without repainting. */
export interface AnimationLayers {
  base: string
  layers: AnimationLayer[]
  css: string
}

/**
 * `speed` multiplies the cycle, so the blobs drift out of step: with a cycle of 20 seconds, 1.3
 * takes 26.
 */
const BLOBS = [
  { rect: { x: -25, y: -35, w: 95, h: 120 }, speed: 1, first: '38%,-22%', second: '-20%,30%' },
  { rect: { x: 35, y: -25, w: 90, h: 115 }, speed: 1.3, first: '-42%,20%', second: '26%,-32%' },
  { rect: { x: -15, y: 30, w: 85, h: 110 }, speed: 0.85, first: '34%,34%', second: '-36%,-20%' },
  { rect: { x: 40, y: 35, w: 90, h: 110 }, speed: 1.15, first: '-28%,-34%', second: '40%,24%' },
]

function aurora({ colors, cycleSeconds }: BackgroundAnimation): AnimationLayers {
  const [base = '#000', ...glows] = colors
  // The first colour is the base and each further one lights a blob, up to the four there are:
  // three colours give two blobs.
  const blobs = BLOBS.slice(0, glows.length)
  const name = (index: number) => `qp-bg-aurora-${index}`
  return {
    base,
    layers: blobs.map(({ rect, speed }, index) => ({
      background: `radial-gradient(closest-side, ${glows[index]}, transparent)`,
      keyframes: name(index),
      durationMs: Math.round(cycleSeconds * speed * 1000),
      easing: 'cubic-bezier(0.37, 0, 0.63, 1)',
      rect,
    })),
    css: blobs
      .map(
        ({ first, second }, index) =>
          `@keyframes ${name(index)}{0%,100%{transform:none;opacity:0.9}` +
          `33%{transform:translate(${first}) scale(1.35);opacity:0.35}` +
          `66%{transform:translate(${second}) scale(0.8);opacity:1}}`,
      )
      .join('\n'),
  }
}

/** Each gradient fades in over the one before. Under the last they all vanish, and it gives way to the base. */
function flow({ colors, cycleSeconds }: BackgroundAnimation): AnimationLayers {
  const count = colors.length
  const last = count - 1
  const steps = Array.from({ length: last }, (_, index) => index + 1)
  // The count is part of the name because the stops depend on it; two backgrounds with different
  // counts would otherwise overwrite each other's keyframes.
  const name = (step: number) => `qp-bg-flow-${count}-${step}`
  const at = (step: number, later = 0) => `${((step / count) * 100 + later).toFixed(3)}%`
  const gradient = (step: number) =>
    `linear-gradient(${120 + 35 * step}deg, ${colors[step]}, ${colors[(step + 1) % count]})`
  const keyframes = (step: number) => {
    // With four colours, step 1 rises from 0% to 25%, holds until 75% and is gone at 75.01%,
    // hidden under step 3, which is opaque at 75% and fades out by 100%.
    const end = step < last ? `${at(last)}{opacity:1}${at(last, 0.01)},100%` : '100%'
    return `@keyframes ${name(step)}{0%,${at(step - 1)}{opacity:0}${at(step)}{opacity:1}${end}{opacity:0}}`
  }
  return {
    base: gradient(0),
    layers: steps.map((step) => ({
      background: gradient(step),
      keyframes: name(step),
      durationMs: cycleSeconds * 1000,
      easing: 'linear',
    })),
    css: steps.map(keyframes).join('\n'),
  }
}

export const backgroundAnimationLayers = (animation: BackgroundAnimation): AnimationLayers =>
  animation.style === 'aurora' ? aurora(animation) : flow(animation)
