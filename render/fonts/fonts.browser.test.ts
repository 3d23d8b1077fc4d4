/*
 * Checks in a browser that the stylesheet declares the faces the theme catalogue lists, and that
 * registering a custom font changes measured text until it is removed. Both tests read the page's
 * one `document.fonts`, so the second ends by unregistering its font.
 */
import oswaldUrl from '@fontsource-variable/oswald/files/oswald-latin-wght-normal.woff2?url'
import { expect, test } from 'vitest'
import type { CustomFont } from '#core/themes/custom-font.ts'
import { THEME_FONTS } from '#core/themes/theme-fonts.ts'
import { HASH_A } from '../fixtures/show.ts'
import { domMeasureText } from '../text/measure.ts'
import { registerCustomFonts } from './custom-fonts.ts'
import './theme-fonts.css'

const customFont = (hash: string): CustomFont => ({
  id: 'font-parish',
  family: 'Parish',
  category: 'sans',
  source: 'file',
  faces: [{ hash, ext: 'woff2', weight: 200, weightMax: 700, italic: false }],
})

test('the shipped faces are those of the catalogue', () => {
  const shipped = new Set(
    Array.from(document.fonts, ({ family, style }) => `${family.replaceAll('"', '')} ${style}`),
  )
  // A font with italics counts as two faces, any other as one.
  const listed = THEME_FONTS.flatMap(({ name, italic }) =>
    (italic ? ['normal', 'italic'] : ['normal']).map((style) => `${name} Variable ${style}`),
  )
  expect(shipped).toEqual(new Set(listed))
})

test('text is measured in a custom font for as long as it is registered', async () => {
  const width = () => domMeasureText('Hallelujah', 'normal 400 100px "Parish", monospace')
  const fallback = width()

  // The default address function returns nothing for this name, so no face is added.
  expect(registerCustomFonts([customFont('../no-hash')])).toBe(false)
  expect(registerCustomFonts([customFont(HASH_A)], () => oswaldUrl)).toBe(true)
  expect(registerCustomFonts([customFont(HASH_A)], () => oswaldUrl)).toBe(false)
  expect([...document.fonts].filter(({ family }) => family === 'Parish')).toMatchObject([
    { weight: '200 700' },
  ])
  // The file loads after registration, so the width is polled until Oswald's narrow letters
  // replace the monospace ones.
  await expect.poll(width).toBeLessThan(fallback * 0.8)

  expect(registerCustomFonts([])).toBe(true)
  expect(width()).toBe(fallback)
})
