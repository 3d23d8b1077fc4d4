/*
 * Shows what a transition looks like on two plain cards. `TransitionSample` holds the duration
 * within bounds and passes it to `Cards`, which counts cycles on a timer while playing. Each new
 * count mounts the cards again, and this restarts their CSS animations. When not playing, the same
 * animations stand paused part of the way through.
 */
import { type CSSProperties, useEffect, useState } from 'react'
import { clampNumber } from '#core/parse.ts'
import type { Transition } from '#core/show/transition.ts'
import type { HostStyling } from './host.tsx'
import {
  animationCss,
  TRANSITION_KEYFRAMES,
  type TransitionAnimation,
  transitionAnimations,
  transitionMs,
} from './slide-stage/transitions.ts'
import { Keyframes } from './views/keyframes.tsx'
import { CENTERED, FILL } from './views/styles.ts'

const MIN_MS = 300
const MAX_MS = 1400
/**
 * The pause between two runs: a transition of 1000 ms starts again every 1700 ms.
 */
const REST_MS = 700
/** How far through the transition a still sample is caught. */
const STILL_AT = 0.55

const CARDS = [
  { background: 'linear-gradient(135deg, #3b4252, #1f2430)', bars: [68, 52, 60] },
  { background: 'linear-gradient(135deg, #2f6df6, #173a9c)', bars: [58, 74] },
] as const

const HOST = {
  position: 'relative',
  overflow: 'hidden',
  aspectRatio: '16 / 9',
  background: '#000',
  pointerEvents: 'none',
  '--qp-blur': '3px',
} as CSSProperties

export function SampleCard({ index }: { index: number }) {
  // Even numbers give the first card and odd ones the second, so an ever growing cycle count needs
  // no wrapping.
  const { background, bars } = CARDS[index % 2 === 0 ? 0 : 1]
  return (
    <div style={{ ...FILL, ...CENTERED, gap: '9%', background }}>
      {bars.map((width) => (
        <div
          key={width}
          style={{ width: `${width}%`, height: '9%', borderRadius: 99, background: 'rgba(255,255,255,0.88)' }}
        />
      ))}
    </div>
  )
}

function Cards({ transition, playing }: { transition: Transition; playing: boolean }) {
  const [cycle, setCycle] = useState(1)
  const { ms } = transition
  useEffect(() => {
    const timer = playing ? setInterval(() => setCycle((last) => last + 1), ms + REST_MS) : undefined
    return () => clearInterval(timer)
  }, [playing, ms])

  // A negative delay starts an animation as if it had already run. For a still of 1000 ms with no
  // delay of its own, the delay becomes -550 ms, and `paused` holds it there.
  const animated = (side: TransitionAnimation | null): CSSProperties => ({
    ...FILL,
    animation:
      playing || !side
        ? animationCss(side)
        : `${animationCss({ ...side, delayMs: side.delayMs - STILL_AT * ms })} paused`,
  })
  // The leaving card has index `cycle + 1`, which has the same parity as `cycle - 1`: it is the
  // card that entered last time. It comes first in the markup, so the entering card is painted
  // over it by default.
  const { enter, exit } = transitionAnimations(transition)
  return (
    <div key={cycle} style={FILL}>
      {exit && (
        <div style={animated(exit)}>
          <SampleCard index={cycle + 1} />
        </div>
      )}
      <div style={animated(enter)}>
        <SampleCard index={cycle} />
      </div>
    </div>
  )
}

/** Two abstract slides that swap with the outputs' own animation, or stand caught part of the way. */
export function TransitionSample({
  transition,
  playing = false,
  className,
  style,
}: HostStyling & { transition: Transition; playing?: boolean | undefined }) {
  const ms = clampNumber(transitionMs(transition), MIN_MS, MAX_MS, MIN_MS)
  // The key mounts `Cards` anew when playing or the duration changes, so the count starts from 1
  // again.
  return (
    <div aria-hidden className={className} style={{ ...HOST, ...style }}>
      <Keyframes name="qp-transitions" css={TRANSITION_KEYFRAMES} />
      <Cards key={`${playing} ${ms}`} transition={{ ...transition, ms }} playing={playing} />
    </div>
  )
}
