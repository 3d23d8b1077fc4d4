/*
 * Checks in a browser that pagination and drawing agree, and that fitting responds to its cache,
 * to visibility and to font loading. The tests that render a SlideStage read the data-fit
 * attribute, which keepFitted writes on the column with three decimals. Fitting repeats when fonts
 * arrive or hidden text is shown, so several expectations poll instead of reading once.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import type { Slide } from '#core/slide.ts'
import { DEFAULT_THEMES } from '#core/themes/default-themes.ts'
import { themeFontStack } from '#core/themes/theme-fonts.ts'
import { type PresentationTheme, REFERENCE_PLACEMENTS } from '#core/themes/theme.ts'
import { all, drawnAt, one } from '../fixtures/page.ts'
import { prose, textSlide } from '../fixtures/show.ts'
import '../fonts/theme-fonts.css'
import { expandSlides } from '../paginate.ts'
import { SlideStage } from '../slide-stage/slide-stage.tsx'
import { clearFitCache } from './fit-cache.ts'
import { pendingFontLoads } from './font-readiness.ts'
import { domMeasureText, onMeasureFontsLoaded, resetMeasureCache } from './measure.ts'

const [THEME] = DEFAULT_THEMES
const COLUMN = '[data-role="body"] [data-fit]'
const fit = () => Number(one(COLUMN).dataset.fit)
const crowded = (seed: number) => textSlide([prose(40, seed)])

// The spy on Element.prototype would otherwise go on counting in later tests.
afterEach(() => vi.restoreAllMocks())

/**
 * The result of the first pass is thrown away: its measurements start the font loads and collect
 * their promises. Once these settle, the second pass measures in the faces that arrived, so its
 * pages can be compared with what is drawn.
 */
async function paginateWithFonts(slide: Slide, theme: PresentationTheme, flow: boolean): Promise<Slide[]> {
  const loads = new Set<Promise<boolean>>()
  const measure = (text: string, font: string) => {
    for (const load of pendingFontLoads(font, text)) loads.add(load)
    return domMeasureText(text, font)
  }
  expandSlides([slide], theme, measure, { flow })
  await Promise.all(loads)
  return expandSlides([slide], theme, domMeasureText, { flow })
}

test.each(DEFAULT_THEMES.map((theme, index) => ({ ...theme, index })))(
  'what is paginated in $name is drawn at its full size',
  async ({ index, ...base }) => {
    const theme = {
      ...base,
      referencePlacement: REFERENCE_PLACEMENTS[index % 4] ?? 'none',
      referenceItalic: true,
    }
    const song = textSlide(Array.from({ length: 40 }, (_, line) => prose(line % 9, line + 1)))
    const passage = textSlide([prose(400, index + 1)], { reference: { primary: 'John 3:16-21' } })
    const pages = [
      ...(await paginateWithFonts(song, theme, false)),
      ...(await paginateWithFonts(passage, theme, true)),
      ...(await paginateWithFonts({ ...passage, secondaryLines: [prose(430, 99)] }, theme, true)),
    ]
    await render(
      pages.map((page, key) => (
        <SlideStage key={key} slide={page} theme={theme} mode="thumbnail" width={96} />
      )),
    )

    // Without these two checks, the poll below would also pass if nothing had been drawn.
    expect(pages.length).toBeGreaterThan(30)
    expect(all(COLUMN)).toHaveLength(pages.length)
    await expect
      .poll(() => all(`${COLUMN}:not([data-fit="1.000"])`).map((column) => column.innerText))
      .toEqual([])
  },
)

test('too much text shrinks into the padding, and a text seen before costs no layout', async () => {
  // A fit is stored once no font load is pending, so the fonts come first; otherwise the cache
  // lookup further down could miss.
  await Promise.all([document.fonts.load(`600 16px ${THEME.fontFamily}`), document.fonts.ready])
  const layouts = vi.spyOn(Element.prototype, 'scrollHeight', 'get')
  const stage = (seed: number) => <SlideStage slide={crowded(seed)} theme={THEME} width={1920} />
  const view = await render(stage(1))
  const first = fit()
  const { y, h } = drawnAt(one(COLUMN))
  expect(first).toBeLessThan(1)
  expect([y >= 153, y + h <= 927, h > 600]).toEqual([true, true, true])
  // The search reads scrollHeight once for each scale it tries: two ends and at most 14 halvings
  // make 16.
  expect(layouts.mock.calls.length).toBeLessThanOrEqual(16)

  await view.rerender(stage(2))
  // Counting starts over after the second text, so the 0 expected below belongs to the first one
  // coming back from the cache.
  layouts.mockClear()
  await view.rerender(stage(1))
  expect([fit(), layouts.mock.calls.length]).toEqual([first, 0])

  clearFitCache()
  expect(layouts).toHaveBeenCalled()
})

test('text that cannot fit stops at the smallest scale and is clipped', async () => {
  await render(
    <SlideStage slide={textSlide([prose(2000)])} theme={{ ...THEME, minFontScale: 0.1 }} width={480} />,
  )
  // The theme's 0.1 does not take effect here: the scale stops at 0.2. At its minimum scale,
  // keepFitted sets the overflow to hidden.
  expect(fit()).toBe(0.2)
  expect(getComputedStyle(one('[data-element="text"]')).overflow).toBe('hidden')
})

test('text drawn while hidden is fitted when it is shown', async () => {
  const page = (hidden: boolean) => (
    <div hidden={hidden}>
      <SlideStage slide={crowded(3)} width={480} />
    </div>
  )
  const view = await render(page(true))
  await view.rerender(page(false))
  // A column of width 0 is watched and its fit is not cached; the next fit waits for a resize and
  // an animation frame.
  await expect.poll(fit).toBeLessThan(1)
})

test('text is fitted again when its font arrives', async () => {
  const theme = { ...THEME, fontFamily: themeFontStack('Dancing Script').replace('cursive', 'monospace') }
  await render(<SlideStage slide={textSlide([prose(18)])} theme={theme} width={480} />)
  await expect.poll(fit).toBe(1)
})

test('a script that the font has not loaded yet is measured again once it has', async () => {
  const font = `normal 400 100px ${themeFontStack('Merriweather')}`
  await document.fonts.load(font, 'Amen')
  domMeasureText('Amen', font)
  // The listener is added before the Cyrillic text is measured, as that call starts the load whose
  // notice is awaited.
  const notified = new Promise<void>((resolve) => {
    const stop = onMeasureFontsLoaded(() => (stop(), resolve()))
  })
  const inFallback = domMeasureText('Благодать', font)
  await notified
  await document.fonts.ready

  const loaded = domMeasureText('Благодать', font)
  // After the reset the width is measured afresh, so equality shows that the earlier one was not a
  // stale fallback width.
  resetMeasureCache()
  expect(loaded).not.toBe(inFallback)
  expect(loaded).toBe(domMeasureText('Благодать', font))
})
