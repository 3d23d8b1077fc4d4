/*
 * Renders LowerThirdLayout in a browser at 1920 by 1080 and checks what it shows, where, and when
 * it shows nothing. Boxes are measured relative to the host element.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { DEFAULT_LOWER_THIRD_LOOK, type LowerThirdLook } from '#core/outputs/look.ts'
import type { PresentationState } from '#core/show/state.ts'
import { all, drawnAt, one } from './fixtures/page.ts'
import { HASH_A, onAir, textSlide, videoSlide } from './fixtures/show.ts'
import { LowerThirdLayout } from './lower-third.tsx'

const HOST = '[data-lower-third]'
const SONG = onAir(textSlide(['Amazing grace'], { secondaryLines: ['Stupenda grazia'] }), {
  itemTitle: 'Hymn',
})

const show = (state: PresentationState, look?: Partial<LowerThirdLook>) =>
  render(
    <LowerThirdLayout
      state={state}
      look={{ ...DEFAULT_LOWER_THIRD_LOOK, ...look }}
      width={1920}
      height={1080}
    />,
  )

// The text sits 36 px inside the band: 96 + 36 = 132, and 1728 - 72 = 1656. The default band ends
// at 742 + 274 = 1016, 64 px above the bottom, matching the 64 px of the top position. The
// secondary line isn't among the expected words.
test.each([
  [{}, 'HymnAmazing grace', { y: 742, h: 274 }, { y: 827, h: 153 }, false],
  [
    { position: 'top', maxLines: 1, showTitle: false, bandOpacity: 0.25 },
    'Amazing grace',
    { y: 64, h: 149 },
    { y: 100, h: 77 },
    true,
  ],
] as const)('the band of %j', async (look, words, band, text, shadow) => {
  await show(SONG, look)
  expect(one(HOST).textContent).toBe(words)
  expect(drawnAt(one('[data-lt-band]'), HOST)).toEqual({ x: 96, w: 1728, ...band })
  expect(drawnAt(one('[data-element="text"]'), HOST)).toEqual({ x: 132, w: 1656, ...text })
  expect(getComputedStyle(one('p')).textShadow !== 'none').toBe(shadow)
})

// The host must have no descendants at all, so even an empty band would fail here.
test.each([
  ['off air', { ...SONG, isLive: false }],
  ['black', { ...SONG, isBlack: true }],
  ['a video', onAir(videoSlide(HASH_A))],
  ['a designed slide', onAir(textSlide(['Welcome'], { kind: 'design' }))],
  ['blank lines', onAir(textSlide([' ', '']))],
])('%s leaves only the key colour', async (_what, state) => {
  await show(state)
  expect(all(`${HOST} *`)).toEqual([])
  expect(getComputedStyle(one(HOST)).backgroundColor).toBe('rgb(0, 177, 64)')
})
