/*
 * Checks that a slideshow built from one file too many is cut to the limit and still parses.
 */
import { expect, test } from 'vitest'
import type { MediaRecord } from '#core/library/media.ts'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import { parseSlides } from '#core/slide.ts'
import { itemOf } from './bin-actions.ts'

test('a slideshow of too many picks keeps the first ones that the main process accepts', () => {
  const picks = Array.from({ length: PLAYLIST_LIMITS.slidesPerItem + 1 }, (_, n): MediaRecord => ({
    hash: String(n).padStart(64, '0'),
    ext: 'png',
    kind: 'image',
    originalName: `${n}.png`,
    size: 1,
    createdAt: '',
  }))
  // The picks run from 0 to 2000, so the last one kept is number 1999, which is second from the
  // end.
  const slides = parseSlides(itemOf(picks).slides)
  expect(slides.at(-1)).toMatchObject({ label: '2000/2000', mediaPath: picks.at(-2)?.hash })
})
