/*
 * Pins how the sections of a song and their sung order become slides, and how slide ids are
 * formed.
 */
import { expect, test } from 'vitest'
import type { SongSection, SongSectionKind } from './song.ts'
import { songSlideId, structureToSlides } from './structure.ts'

const section = (
  key: string,
  label: string,
  kind: SongSectionKind,
  line: string,
  lang?: string,
): SongSection => ({
  key,
  label,
  kind,
  lines: line ? [line] : [],
  ...(lang && { lang }),
})

/**
 * Holds an empty bridge, a chorus key repeated in one language and a verse in three: the second
 * chorus and the French verse must not show up.
 */
const sections = [
  section('v1', 'Verse 1', 'verse', 'one'),
  section('c1', 'Chorus', 'chorus', 'sing', 'en'),
  section('b1', 'Bridge', 'bridge', ''),
  section('c1', 'Chorus', 'chorus', 'again', 'en'),
  section('v1', 'Verse 1', 'verse', 'uno', 'it'),
  section('v1', 'Verse 1', 'verse', 'un', 'fr'),
]
const VERSE = { label: 'Verse 1', lines: ['one'], secondaryLines: ['uno'] }
const CHORUS = { label: 'Chorus', lines: ['sing'] }

// Empty and unknown keys are skipped; if nothing is left of the order, the sections follow as
// written.
test.each([
  [
    ['c1', 'v1', 'b1', 'v9', 'c1'],
    [CHORUS, VERSE, CHORUS],
  ],
  [['c1'], [CHORUS]],
  [
    ['b1', 'v9'],
    [VERSE, CHORUS],
  ],
  [[], [VERSE, CHORUS]],
])('the slides in the order %j', (verseOrder, slides) => {
  expect(structureToSlides({ sections, verseOrder }, 's')).toStrictEqual(
    slides.map((slide, index) => ({ id: `s-${index}`, ...slide })),
  )
})

test('any song id gives valid slide ids', () => {
  expect([songSlideId('a'.repeat(128), 3), songSlideId('é.', 0)]).toEqual([`${'a'.repeat(100)}-3`, 'x-0'])
})
