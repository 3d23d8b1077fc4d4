/*
 * Checks the round trip between slides and the editor's text, and above all which record each
 * slide keeps while the text changes. Slides are written as short strings, and the edit helper
 * feeds whole texts through textToSlides one after another, carrying the current slides and the
 * dropped ones along as an editor session would. Expected results are compared in the same short
 * notation.
 */
import { expect, test } from 'vitest'
import type { Slide } from '../slide.ts'
import { droppedSlides, editableText, slideAtCaret, slidesToText, textToSlides } from './text.ts'

/** "id/label/line,line", with the id as the slide's notes. */
function slide(written: string): Slide {
  const [id = '', label = '', lines = ''] = written.split('/')
  return { id, label, lines: lines ? lines.split(',') : [], notes: id }
}

/** Types one text after another, as the editor does. */
function edit(start: Slide[], ...texts: string[]): Slide[] {
  let slides = start
  let dropped: Slide[] = []
  for (const text of texts) {
    // The opened slides stay those of the start through all the texts, while the dropped ones are
    // renewed after each. Every fresh id is "new", so a slide that found no record shows in the
    // result.
    const options = { defaultLabel: (n: number) => `V${n}`, newId: () => 'new', dropped, opened: start }
    const next = textToSlides(text, slides, options)
    // Earlier dropped slides are filtered again, so one that was pasted back leaves the list. The
    // latest ones stand first and are therefore matched first.
    dropped = droppedSlides([...slides, ...dropped], next)
    slides = next
  }
  return slides
}

const written = (slides: Slide[]) => slides.map(({ id, label, lines }) => `${id}/${label}/${lines.join()}`)

// "[ ]" is a header with an empty label, which holds for both slides and is not replaced by the
// default. "[a][b]", "[]" and 81 characters in brackets do not fit the header pattern, so they
// stay sung lines.
test.each([
  ['\n a  \r\nb\r\n\r\n \n\nc\n', ['V1/ a,b', 'V2/c']],
  ['a\n [ C ] \nb\n\nc\n[B]\n[T]\n\nd', ['V1/a', 'C/b', 'C/c', 'B/', 'T/', 'T/d']],
  ['[ ]\na\n\nb', ['/a', '/b']],
  [`[a][b]\n[]\n[${'x'.repeat(81)}]`, [`V1/[a][b],[],[${'x'.repeat(81)}]`]],
  [' \n', ['V1/']],
])('the slides of %j', (text, slides) => {
  expect(written(edit([], text))).toEqual(slides.map((words) => `new/${words}`))
})

test('the text names a label only where it changes, and leaves out what is empty', () => {
  // The first slide has blank lines at both ends, which are cut, and one inside, which stays and
  // so reads as a slide break. The second has no label, so the third needs no new "[C]".
  const slides = ['1/ C /,a,,b ,', '2//c', '3/C/d', '4/C/', '5/B/'].map(slide)
  expect(slidesToText(slides)).toBe('[C]\na\n\nb \n\nc\n\nd\n\n[B]')
  expect(editableText([slide('1/V/')])).toBe('[V]\n')
  expect(editableText([slide('1/V/[a]')])).toBe('[V]\n(a)')
})

test('brackets in a label or around a line do not change the song when another slide is edited', () => {
  const slides = ['1/Chorus [x2]/a,[x2]', `2/${'x'.repeat(81)}/b`].map(slide)
  // The text ends with "b", so the added letter changes only the second slide. The first is
  // compared by its written form, "(x2)" on both sides, and gets its old record back with the
  // brackets intact; the edited one takes the label as written, cut to 80.
  const edited = edit(slides, `${slidesToText(slides)}c`)
  expect(written(edited)).toEqual(['1/Chorus [x2]/a,[x2]', `2/${'x'.repeat(80)}/bc`])
})

const SONG = ['1/V/a,b', '2/C/c', '3/W/d', '4/W/e'].map(slide)

// Each case lists the texts in the order they are typed, then the slides after the last one. In "a
// verse typed in front of another", slide 2 first holds "x" and "c"; once they part, its opened
// words "c" lead the record back to the second slide, and "x" becomes new.
test.each([
  ['an edit in place', ['[V]\na\nb\n[C]\ncc\n[W]\nd\n\ne'], '1/V/a,b 2/C/cc 3/W/d 4/W/e'],
  ['a split', ['[V]\na\n\nb\n[C]\nc\n[W]\nd\n\ne'], '1/V/a new/V/b 2/C/c 3/W/d 4/W/e'],
  ['a merge', ['[V]\na\nb\n[C]\nc\n[W]\nd\ne'], '1/V/a,b 2/C/c 3/W/d,e'],
  ['a deletion and an edit', ['[C]\nc\n[W]\ndd\n\ne'], '2/C/c 3/W/dd 4/W/e'],
  ['a blank text', [''], '1/V/'],
  ['a move', ['[W]\nd\n\ne\n[V]\na\nb\n[C]\nc'], '3/W/d 4/W/e 1/V/a,b 2/C/c'],
  [
    'a cut, an edit and a paste',
    ['[C]\nc\n[W]\nd\n\ne', '[C]\ncc\n[W]\nd\n\ne', '[C]\ncc\n[V]\na\nb\n[W]\nd\n\ne'],
    '2/C/cc 1/V/a,b 3/W/d 4/W/e',
  ],
  [
    'a cut that takes the header of the next slide along',
    ['[V]\na\nb\n[C]\nc\n\ne', '[W]\nd\n[V]\na\nb\n[C]\nc\n\ne'],
    '3/W/d 1/V/a,b 2/C/c 4/C/e',
  ],
  [
    'a header typed in front of another',
    ['[I][V]\na\nb\n[C]\nc', '[I]\n[V]\na\nb\n[C]\nc'],
    'new/I/ 1/V/a,b 2/C/c',
  ],
  ['a verse typed in front of another', ['[C]\nx\nc', '[C]\nx\n\nc'], 'new/C/x 2/C/c'],
  [
    'a new slide pasted with an edited one',
    ['[V]\na\nb\n[I]\nx\n[C]\ncc\n[W]\nd'],
    '1/V/a,b new/I/x 2/C/cc 3/W/d',
  ],
  ['a verse pasted twice', ['[C]\nc', '[C]\nc\n[W]\nd', '[C]\nc\n[W]\nd\n\nd'], '2/C/c 3/W/d new/W/d'],
  [
    'an edit that makes a slide equal to a later one',
    ['[V]\na\nb\n[W]\nx\n\nd\n\ne', '[V]\na\nb\n[W]\ne\n\nd\n\ne'],
    '1/V/a,b 2/W/e 3/W/d 4/W/e',
  ],
])('ids and notes after %s', (_name, texts, expected) => {
  const slides = edit(SONG, ...texts)
  expect(written(slides).join(' ')).toBe(expected)
  // The helper sets the notes to the id, so a kept id must have brought its own notes along. A new
  // slide has none, and the default then equals its id.
  for (const { id, notes = 'new' } of slides) expect(notes).toBe(id)
})

test('a slide that did not change is the same record, so that its picture is not drawn again', () => {
  const slides = edit(SONG, '[V]\na  \nb\n\n\n[C]\ncc\n[W]\nd\n\ne')
  // Compares by identity, as an equal copy would not do. Trailing spaces and extra blank lines are
  // dropped on reading, so the first slide still counts as unchanged.
  expect(slides.map((record, index) => record === SONG[index])).toEqual([true, false, true, true])
})

test('the caret reaches a slide with its first character', () => {
  expect([0, 3, 4].map((caret) => slideAtCaret('a\n\nb\n\nc', caret))).toEqual([0, 0, 1])
})
