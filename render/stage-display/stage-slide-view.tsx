/*
 * Draws one slide in a region of w by h pixels. A text slide with at least one line becomes a
 * chord chart if chords are wanted and present, or else a TextView with a primary and a secondary
 * block. What gets past that branch is drawn as a picture in the canvas's proportions, centred in
 * the region; theme and mediaMode matter there alone.
 */
import { CANVAS_HEIGHT, CANVAS_WIDTH } from '#core/canvas.ts'
import type { Slide } from '#core/slide.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import type { StageMode } from '../elements.ts'
import { stageGeometry } from '../geometry.ts'
import { isTextSlide } from '../layout/slide-elements.ts'
import { SlideStage } from '../slide-stage/slide-stage.tsx'
import type { TextBlock } from '../text/model.ts'
import { CENTERED } from '../views/styles.ts'
import { TextView } from '../views/text-view.tsx'
import { StageChordChart } from './chord-chart.tsx'
import { STAGE_PALETTE, stageRun, stageText } from './stage-style.ts'

interface StageSlideViewProps {
  slide: Slide
  theme: PresentationTheme | undefined
  w: number
  h: number
  big?: boolean
  mediaMode: StageMode
  chords?: boolean
}

/** Words in plain large type, whatever the audience's theme; only a slide without words as its picture. */
export function StageSlideView({ slide, theme, w, h, big, mediaMode, chords }: StageSlideViewProps) {
  const { lines, secondaryLines = [] } = slide
  // Lines are counted, not letters, so a single blank line passes this check, and so do lines in
  // the secondary language alone.
  if (isTextSlide(slide) && lines.length + secondaryLines.length > 0) {
    if (chords && slide.chords?.some(Boolean)) return <StageChordChart slide={slide} w={w} h={h} />
    const primary = big ? stageRun(112, STAGE_PALETTE.text) : stageRun(76, STAGE_PALETTE.nextText)
    const secondary = stageRun(big ? 88 : 60, STAGE_PALETTE.secondaryText, { fontWeight: 600 })
    const blocks: TextBlock[] = [
      { role: 'primary', lines, style: primary },
      { role: 'secondary', lines: secondaryLines, style: secondary },
    ]
    return (
      <div style={{ position: 'relative', width: w, height: h }}>
        <TextView el={stageText(w, h, blocks)} />
      </div>
    )
  }

  const { scale } = stageGeometry(w, h)
  const width = Math.floor(CANVAS_WIDTH * scale)
  const height = Math.floor(CANVAS_HEIGHT * scale)
  // A region so small that a side rounds down to 0 draws nothing.
  if (width === 0 || height === 0) return null
  return (
    <div style={{ ...CENTERED, width: w, height: h }}>
      <SlideStage slide={slide} theme={theme} mode={mediaMode} width={width} height={height} />
    </div>
  )
}
