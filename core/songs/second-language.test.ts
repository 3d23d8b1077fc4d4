/*
 * Follows a translation through a series of edits in the song editor: cutting a slide, changing a
 * word, joining the parts again and adding a verse.
 */
import { expect, test } from 'vitest'
import type { Slide } from '../slide.ts'
import { shareSecondLanguage } from './second-language.ts'
import { editableText, textToSlides } from './text.ts'

const VERSE: Slide = { id: '1', label: 'V', lines: ['a', 'b', 'c'], secondaryLines: ['A', 'B', 'C'] }
const CHORUS: Slide = { id: '2', label: 'C', lines: ['d'], secondaryLines: ['D', 'E'] }
const SONG = [VERSE, CHORUS]

test('a slide that is cut in two shares out its translation, and has it back when its parts are joined', () => {
  const options = { defaultLabel: () => '', newId: () => 'new', opened: SONG }
  let slides = SONG
  // Each call starts from the slides the last one left, while the translation is shared out from
  // the unedited song.
  function type(text: string) {
    slides = shareSecondLanguage(textToSlides(text, slides, options), SONG)
    return slides.map(({ secondaryLines }) => secondaryLines?.join(''))
  }
  const text = editableText(SONG)
  expect(type(text.replace('b', 'b\n'))).toEqual(['AB', 'C', 'DE'])
  expect(type(text.replace('b', 'b!\n'))).toEqual(['AB', 'C', 'DE'])
  expect(type(text.replace('b', 'b!'))).toEqual(['ABC', 'DE'])
  type(text)
  expect(slides).toEqual(SONG)
  // An untouched slide must remain the very same object, not an equal copy.
  expect(slides[1]).toBe(CHORUS)
  // A verse of its own has no translation yet.
  expect(type(text.replace('c', 'c\n\nnew'))).toEqual(['ABC', undefined, 'DE'])
})
