/*
 * Pins how a service item follows edits to its library song. The slides are told apart by id and
 * by the words "old" and "new", and most results are compared as a string of ids. An item in song
 * order takes over the song's new sequence, while an arranged one keeps its own.
 */
import { expect, test } from 'vitest'
import type { Slide } from '../slide.ts'
import { distinctSections, refreshSongSlides, withUniqueIds } from './arrangement.ts'

const slide = (id: string, line = 'old', more?: Partial<Slide>): Slide => ({
  id,
  label: '',
  lines: [line],
  ...more,
})
const slides = (ids: string) => ids.split(' ').map((id) => slide(id))
const idsOf = (list: Slide[]) => list.map(({ id }) => id).join(' ')

test('repeats are numbered along the item', () => {
  // Numbers are given afresh in order of appearance: the leading "c.2" becomes plain "c", and the
  // two later ones "c.2" and "c.3".
  expect(idsOf(withUniqueIds(slides('c.2 v c c.2')))).toBe('c v c.2 c.3')
})

test('a section is offered once for each label and text', () => {
  const list = [slide('a'), slide('b', 'new'), slide('c'), slide('d', 'old', { label: 'Tag' })]
  expect(idsOf(distinctSections(list))).toBe('a b d')
})

const BEFORE = slides('v c w')
/**
 * The edit adds b, drops w and moves v to the end. The durations of 3 must not reach the item.
 */
const AFTER = [slide('b', 'new', { duration: 3 }), slide('c', 'new', { duration: 3 }), slide('v', 'new')]

test('an item in the order of the song follows it whole, with its own timing', () => {
  const item = [slide('v', 'old', { duration: 8, media: { loop: true } }), ...slides('c w')]
  expect(refreshSongSlides(item, BEFORE, AFTER)).toStrictEqual([
    slide('b', 'new'),
    slide('c', 'new'),
    slide('v', 'new', { duration: 8, media: { loop: true } }),
  ])
})

test('an arranged item keeps its sequence and loses what the song lost', () => {
  const item = [...slides('v c w w.2'), slide('c.2', 'old', { duration: 8 })]
  expect(refreshSongSlides(item, BEFORE, AFTER)).toStrictEqual([
    slide('v', 'new'),
    slide('c', 'new'),
    slide('c.2', 'new', { duration: 8 }),
  ])
  // The same three slides in another order already count as arranged.
  expect(idsOf(refreshSongSlides(slides('v w c'), BEFORE, AFTER))).toBe('v c')
})

test('an arranged item gets both halves of a slide that was cut in two, but no new section', () => {
  const [verse, chorus] = [{ label: 'Verse' }, { label: 'Chorus' }]
  // Only "half" shares the label of the chorus before it; "Tag" ends the run, so it is not added.
  const after = [
    slide('v', 'old', verse),
    slide('c', 'one', chorus),
    slide('half', 'two', chorus),
    slide('tag', 'new', { label: 'Tag' }),
    slide('w', 'old', verse),
  ]
  expect(idsOf(refreshSongSlides(slides('c v c.2'), BEFORE, after))).toBe('c half v c.2 half.2')
})

test('an item from before the cut gets both halves too, unless it was arranged to sing only one', () => {
  const chorus = { label: 'Chorus' }
  // One line in common is not enough: "two" is missing from the second item, so that item stays
  // without this half.
  const half = slide('half', '', { ...chorus, lines: ['two', 'one'] })
  const song = [slide('v'), slide('c', 'one', chorus), half]
  const whole = slide('c', 'one', { ...chorus, lines: ['one', 'two'] })
  expect(idsOf(refreshSongSlides([slide('v'), whole], song, song))).toBe('v c half')
  expect(idsOf(refreshSongSlides([slide('c', 'one', chorus)], song, song))).toBe('c')
})
