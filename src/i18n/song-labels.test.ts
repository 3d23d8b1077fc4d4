import { expect, test } from 'vitest'
import { LOCALES } from '#core/locale.ts'
import { copyrightFooter, songFooterLabels } from '#core/songs/copyright.ts'
import { groupOf } from '#core/songs/groups.ts'
import { relabelSection, songSectionLabels } from '#core/songs/section-labels.ts'
import { translator } from './index.ts'

// Only a stock heading is reworded: "Verse 1a" and "Refrain" come back untouched, and the range
// `v1-2` gets no number.
test.each([
  ['v1', 'verse', 'Verse', 'Verse 1', 'Strofa 1'],
  ['v1-2', 'verse', 'Verse', 'Verse', 'Strofa'],
  ['v1', 'verse', 'Verse 1a', 'Verse 1a', 'Verse 1a'],
  ['c1', 'chorus', 'Chorus 1', 'Chorus', 'Ritornello'],
  ['c2', 'chorus', 'Chorus', 'Chorus 2', 'Ritornello 2'],
  ['c2', 'chorus', 'Refrain', 'Refrain', 'Refrain'],
  ['e1', 'outro', 'Ending', 'Ending', 'Finale'],
  ['o1', 'other', 'Other 2', 'Section 2', 'Sezione 2'],
] as const)('the section %s, a %s headed "%s"', (key, kind, label, english, italian) => {
  // Without labels the wording must equal the English translator's, so `english` is expected
  // twice.
  const namers = [undefined, songSectionLabels(translator('en')), songSectionLabels(translator('it'))]
  const names = namers.map((labels) => relabelSection({ key, kind, label, lines: [] }, labels))
  expect(names).toEqual([english, english, italian])
})

test.each(LOCALES)('the hot keys find the sections as they are named in %s', (locale) => {
  const labels = songSectionLabels(translator(locale))
  for (const kind of ['verse', 'chorus', 'pre-chorus', 'bridge'] as const) {
    // A heading such as the Italian "Ritornello 2" must still read back as chorus 2.
    expect(groupOf({ label: labels.label(kind, 2) })).toEqual({ kind, n: 2 })
  }
})

test('the footer is worded in the language, with its numbers as they are', () => {
  expect(copyrightFooter({ ccliNumber: '22025' }, '123456', songFooterLabels(translator('it')))).toBe(
    'Canto CCLI n. 22025 · Licenza CCLI n. 123456',
  )
})
