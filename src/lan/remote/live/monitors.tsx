/*
 * Draws the program and preview monitors from the show store and turns a sideways swipe across
 * them into next or previous. A press stores its starting point, and the release measures from
 * there. The ring comes from the flash store, which names one monitor at a time.
 */
import { type PointerEvent, useRef } from 'react'
import type { Slide } from '#core/slide.ts'
import { cmd } from '../commands.ts'
import { endFlash, type MonitorName, useFlash } from '../flash.ts'
import { Screen } from '../screen.tsx'
import { cuedSlide, itemAt, type Tally, useShow } from '../show.ts'
import { L } from '../texts.ts'

const SWIPE_PX = 50
/** How many times farther a swipe goes sideways than up or down. */
const SWIPE_SLOPE = 1.5

interface MonitorProps {
  name: MonitorName
  caption: string
  tally: Tally
  slide: Slide | null
  placeholder?: string
  itemTitle: string | undefined
}

function Monitor({ name, caption, tally, slide, placeholder = L.noSlide, itemTitle }: MonitorProps) {
  // The count is the ring's key: a second flash on the same monitor mounts a new element, so its
  // animation starts again. When it ends, the store is cleared.
  const flash = useFlash()
  return (
    <section className={`monitor ${name}`} data-tally={tally} aria-label={caption}>
      <header>
        <h2 className="eyebrow">{caption}</h2>
        <span className="cut">{slide && itemTitle}</span>
      </header>
      <div className="frame">
        <Screen slide={slide} placeholder={placeholder} />
        {flash.monitor === name && <span key={flash.count} className="flash" onAnimationEnd={endFlash} />}
      </div>
      <p className="cut">{slide?.label}</p>
    </section>
  )
}

export function Monitors() {
  const show = useShow()
  const { state, items } = show
  // Without a cue the preview shows the slide that comes next, captioned as such and without the
  // cue tally.
  const cue = cuedSlide(show)
  const pressedAt = useRef<{ x: number; y: number } | null>(null)

  function endSwipe({ clientX, clientY }: PointerEvent): void {
    const start = pressedAt.current
    // Cleared before anything else, so one press gives at most one swipe. Leaving the monitors
    // clears it too.
    pressedAt.current = null
    if (!start) return
    const sideways = clientX - start.x
    // 60 px left and 30 down sends next, as 60 is more than both 50 and 45. With 50 down the bar
    // is 75, and nothing is sent.
    if (Math.abs(sideways) > Math.max(SWIPE_PX, SWIPE_SLOPE * Math.abs(clientY - start.y)))
      void cmd(sideways < 0 ? 'next' : 'prev')
  }

  return (
    <div
      className="monitors"
      onPointerDown={({ clientX: x, clientY: y }) => (pressedAt.current = { x, y })}
      onPointerUp={endSwipe}
      onPointerLeave={() => (pressedAt.current = null)}
    >
      <Monitor
        name="program"
        caption={state.isLive ? L.onAir : L.program}
        tally={state.isLive && state.slide ? 'live' : undefined}
        slide={state.isBlack ? null : state.slide}
        placeholder={state.isBlack ? L.blackSlide : L.noSlide}
        itemTitle={state.itemTitle ?? itemAt(items, state.program)?.title}
      />
      <Monitor
        name="preview"
        caption={cue || !state.nextSlide ? L.inPreview : L.nextUp}
        tally={cue ? 'cue' : undefined}
        slide={cue ?? state.nextSlide}
        itemTitle={cue ? itemAt(items, state.preview)?.title : state.nextItemTitle}
      />
    </div>
  )
}
