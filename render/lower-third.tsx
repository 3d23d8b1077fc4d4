/*
 * Draws the text of the slide on air as a black band over a flat key colour. `LowerThirdLayout`
 * asks `programSlide` what is on air and passes its lines to `Band` if they hold some text;
 * otherwise the coloured host stands alone. `lowerThirdBand` works out the rectangle, inside which
 * `Band` sets an optional title above the text. The band is measured in canvas units, which
 * `ScaledCanvas` fits to the host.
 */
import { useRef } from 'react'
import { CANVAS_HEIGHT, CANVAS_WIDTH, type Rect } from '#core/canvas.ts'
import { LOWER_THIRD_KEY_COLORS, type LowerThirdLook } from '#core/outputs/look.ts'
import type { PresentationState } from '#core/show/state.ts'
import type { TextElement } from './elements.ts'
import { ErrorBoundary } from './error-boundary.tsx'
import { type HostSizing, ScaledCanvas, useHost } from './host.tsx'
import { isTextSlide } from './layout/slide-elements.ts'
import { programSlide } from './program-slide.ts'
import { PLAIN_FONT, type RunStyle, UNADORNED } from './text/model.ts'
import { runStyle } from './text/run-style.ts'
import { boxStyle, ONE_LINE } from './views/styles.ts'
import { TextView } from './views/text-view.tsx'

const SIDE_MARGIN = 96
const EDGE_MARGIN = 64
const PADDING = 36
/** Under this the band no longer sets the text off from the picture behind it. */
const FAINT_BAND = 0.3

const TEXT: RunStyle = {
  ...UNADORNED,
  fontFamily: PLAIN_FONT,
  fontSize: 64,
  fontWeight: 600,
  color: '#ffffff',
  lineHeight: 1.2,
}
const TITLE: RunStyle = {
  ...TEXT,
  fontSize: 34,
  fontWeight: 700,
  color: 'rgba(255,255,255,0.75)',
  letterSpacing: 0.06,
  textTransform: 'uppercase',
}
const TITLE_HEIGHT = TITLE.fontSize * TITLE.lineHeight
/**
 * 34 × 1.2 gives a title 40.8 high, and the gap of 8 brings the space it takes from the text to
 * 48.8.
 */
const TITLE_SPACE = TITLE_HEIGHT + 8

export function lowerThirdBand({ maxLines, position }: LowerThirdLook, withTitle: boolean): Rect {
  // The height follows `maxLines`, not the lines in hand, so slides with few and with many words
  // get the same band. Two lines with a title give 72 + 153.6 + 48.8 = 274.4, rounded to 274;
  // without a title 225.6 becomes 226.
  const h = Math.round(
    2 * PADDING + maxLines * TEXT.fontSize * TEXT.lineHeight + (withTitle ? TITLE_SPACE : 0),
  )
  const y = position === 'top' ? EDGE_MARGIN : CANVAS_HEIGHT - EDGE_MARGIN - h
  return { x: SIDE_MARGIN, y, w: CANVAS_WIDTH - 2 * SIDE_MARGIN, h }
}

function Band({ look, title, lines }: { look: LowerThirdLook; title: string; lines: string[] }) {
  const band = lowerThirdBand(look, title !== '')
  const inner = { x: band.x + PADDING, y: band.y + PADDING, w: band.w - 2 * PADDING, h: band.h - 2 * PADDING }
  // Must agree with the `withTitle` passed above: the band grows by this much, and the text box
  // starts lower and shrinks by the same amount.
  const titleSpace = title ? TITLE_SPACE : 0
  // An opacity of 0.3 or more gets no shadow. Below that, title and text both get it, to stay
  // legible on a bright picture.
  const shadow = look.bandOpacity < FAINT_BAND ? '0 3px 10px rgba(0,0,0,0.85)' : null
  const text: TextElement = {
    id: 'lt-text',
    kind: 'text',
    role: 'body',
    box: { ...inner, y: inner.y + titleSpace, h: inner.h - titleSpace },
    frame: {
      align: 'left',
      verticalAlign: 'center',
      padding: { x: 0, y: 0 },
      lineGap: 0,
      blockGap: 0.2,
      minScale: 0.35,
    },
    blocks: [{ role: 'primary', lines, style: { ...TEXT, shadow } }],
  }
  return (
    <>
      <div
        data-lt-band=""
        style={{ ...boxStyle(band), borderRadius: 18, background: `rgba(0,0,0,${look.bandOpacity})` }}
      />
      {title && (
        <div
          style={{
            ...boxStyle({ ...inner, h: TITLE_HEIGHT }),
            ...runStyle({ ...TITLE, shadow }),
            ...ONE_LINE,
          }}
        >
          {title}
        </div>
      )}
      <TextView el={text} />
    </>
  )
}

interface LowerThirdProps extends Omit<HostSizing, 'aspectRatio'> {
  state: PresentationState
  look: LowerThirdLook
}

/** The words on air as a band, on a colour that a video mixer keys out. */
export function LowerThirdLayout({ state, look, fill, width = 0, height = 0 }: LowerThirdProps) {
  const ref = useRef<HTMLDivElement>(null)
  const { geometry, style } = useHost(ref, fill ? { fill } : { width, height })
  // Before going live and during black this is undefined, so the key colour alone is drawn. A
  // picture or video in the foreground wins over the text in `programSlide` and then fails
  // `isTextSlide`, with the same result.
  const slide = state.isLive && !state.isBlack ? programSlide(state)?.slide : undefined
  return (
    <div ref={ref} data-lower-third="" style={{ ...style, background: LOWER_THIRD_KEY_COLORS[look.key] }}>
      {slide && isTextSlide(slide) && slide.lines.some((line) => line.trim()) && (
        <ScaledCanvas geometry={geometry}>
          <ErrorBoundary resetKey={state}>
            <Band look={look} title={(look.showTitle && state.itemTitle) || ''} lines={slide.lines} />
          </ErrorBoundary>
        </ScaledCanvas>
      )}
    </div>
  )
}
