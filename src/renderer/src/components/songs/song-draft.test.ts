/*
 * Checks that 450 lines in one slide come through `savedFields` and `parseSlides` complete and in
 * order.
 */
import { expect, test } from 'vitest'
import { parseSlides } from '#core/slide.ts'
import { withUniqueIds } from '#core/songs/arrangement.ts'
import { draftOf, savedFields } from './song-draft.ts'

test('saving keeps every line of a text that was pasted without blank lines', () => {
  const lines = Array.from({ length: 450 }, (_, index) => `Line ${index}`)
  const draft = draftOf(String, { slides: [{ id: 'a', label: 'Verse 1', lines }] })
  const slides = parseSlides(savedFields(draft).slides)
  expect(slides.flatMap((slide) => slide.lines)).toEqual(lines)
  // Expects `withUniqueIds` to find nothing to change in the slides that come out.
  expect(withUniqueIds(slides)).toEqual(slides)
})
