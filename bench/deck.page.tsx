// The baselines of the designer: the renderer alone, with no editor around it.
import type { ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { type DeckSlide, deckSlideToSlide } from '#core/decks/deck.ts'
import { offsetBox } from '#core/decks/geometry.ts'
import '#render/fonts/theme-fonts.css'
import { SlideStage } from '#render/slide-stage/slide-stage.tsx'
import { fullSlide } from './deck-slides.ts'
import { medianMs, type Row } from './row.ts'

const root = createRoot(document.body.appendChild(document.createElement('div')))

/**
 * `flushSync` makes React finish before it returns, and asking for the rectangle forces styles and
 * layout. Without the two, that work would fall outside the measured time.
 */
function draw(view: ReactNode): void {
  flushSync(() => root.render(view))
  document.body.getBoundingClientRect()
}

/**
 * The slide's id is the key, so a changed copy of a slide updates the stage that is there, while a
 * slide with another id gets a new one.
 */
const stage = (slide: DeckSlide, width: number) => (
  <SlideStage key={slide.id} slide={deckSlideToSlide(slide)} frameKey={slide.id} width={width} />
)

function moveMs(count: number): Promise<number> {
  // Made once, outside the timing, so that its id stays the same and each run is an update.
  const slide = fullSlide(0)
  return medianMs(60, (run) => {
    // Shifts from the original place and not from the last one: run 3 puts the box 3 to the right
    // and 3 down. Elements from `count` on keep their objects.
    const elements = slide.design.elements.map((element, index) =>
      index < count ? { ...element, box: offsetBox(element.box, run, run) } : element,
    )
    draw(stage({ ...slide, design: { ...slide.design, elements } }, 1000))
  })
}

export default async function baselines(): Promise<Row[]> {
  // Run 1 takes seeds 9 to 16, run 2 takes 17 to 24, so no run draws the slides of another.
  const thumbnails = (run: number) =>
    draw(Array.from({ length: 8 }, (_, index) => stage(fullSlide(1 + run * 8 + index), 150)))
  return [
    { what: 'on a bare stage', value: await moveMs(1) },
    { what: 'on a bare stage', value: await moveMs(40) },
    { what: '8 such thumbnails', value: await medianMs(3, thumbnails) },
  ]
}
