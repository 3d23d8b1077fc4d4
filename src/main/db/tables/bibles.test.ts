/*
 * Exercises the Bible methods of the repository on a library that each test opens for itself, with
 * raw SQL where the stored rows matter. Most tests start from withGospels, which saves one Bible
 * under the id 'b'. They follow it through saving, reading, editing, language detection and
 * deletion, and check that a refused change leaves the stored Bible as it was.
 */
import { expect, test } from 'vitest'
import type { BibleData, BibleInfoPatch } from '#core/bible/bible.ts'
import { bible, idsOf, openTestLibrary } from '../library.fixture.ts'

/**
 * Sixteen entries: 'Tre' is verse 3, twelve blanks fill 4 to 15, and the last text is verse 16.
 * The blanks must survive a round trip, or the later verses would move.
 */
const THIRD_CHAPTER = ['', '', 'Tre', ...Array<string>(12).fill(''), 'Dio ha tanto amato']

/**
 * 'Giovanni' is a standard name that a change of language translates; 'The Gospel of Matthew' is
 * the file's own wording and must stay.
 */
const GOSPELS: BibleData = {
  id: 'b',
  name: 'Vangeli',
  abbreviation: 'V',
  language: 'en',
  books: [
    { name: 'Giovanni', short: 'Gv', chapters: [['Uno', 'Due'], [], THIRD_CHAPTER] },
    { name: 'The Gospel of Matthew', short: 'Matt', chapters: [['One']] },
  ],
}

function withGospels() {
  const opened = openTestLibrary()
  // Saved as 'eng' but expected back as 'en', which shows that saving normalizes the code.
  opened.repo.saveBible({ ...GOSPELS, language: 'eng' })
  return { ...opened, names: (id = 'b') => opened.repo.getBibleBooks(id)?.map(({ name }) => name) }
}

test('a Bible reads back whole, by book, by outline and by chapter', () => {
  const { db, repo } = withGospels()
  expect(repo.loadBible('b')).toStrictEqual(GOSPELS)
  expect(db.prepare('SELECT book, chapter FROM bible_verses WHERE verse = 16').all()).toEqual([
    { book: 'John', chapter: 3 },
  ])
  expect(repo.getBibleBooks('b')?.[0]).toEqual({ idx: 0, name: 'Giovanni', short: 'Gv', chapters: 3 })
  expect(repo.getBibleOutline('b')?.map(({ verseCounts }) => verseCounts)).toEqual([[2, 0, 16], [1]])
  expect(repo.getBibleChapter('b', 0, 2)).toEqual({ bookName: 'Giovanni', verses: THIRD_CHAPTER })
  expect(repo.getBibleChapter('b', 0, 1)?.verses).toEqual([])
  // Both indexes count from zero: chapter 3 is one past the last of three, and book 2 one past the
  // last of two. These give null, while the empty chapter above gives an empty list.
  for (const [book, chapter] of [
    [0, 3],
    [0, -1],
    [2, 0],
    [0, 0.5],
  ] as const) {
    expect(repo.getBibleChapter('b', book, chapter)).toBeNull()
  }

  repo.deleteBible('b')
  expect(db.prepare('SELECT * FROM bible_verses').all()).toEqual([])
  expect([repo.loadBible('b'), repo.loadBible('../etc'), repo.getBibleOutline('b')]).toEqual([
    null,
    null,
    null,
  ])
})

test('saving again replaces the text and keeps the language and the place; a bad book changes nothing', () => {
  const { db, repo } = withGospels()
  // An early date puts 'b' before 'a'. Had the second save renewed created_at, 'b' would be listed
  // last.
  db.exec("UPDATE bibles SET created_at = '2000'")
  repo.saveBible(bible('a'))
  // The number 5 becomes '5', the null chapter an empty one, the verse 7 a blank, and the trailing
  // blank is dropped.
  const odd = { name: 'Genesis', short: 5, chapters: [null, [7, 'Two', '']] }
  repo.saveBible({ ...bible('b'), books: [odd] } as unknown as BibleData)
  expect(() => repo.saveBible({ ...bible('b'), books: [null] } as unknown as BibleData)).toThrow(
    'Invalid bible',
  )
  expect(idsOf(repo.listBibles())).toEqual(['b', 'a'])
  expect(repo.loadBible('b')).toMatchObject({
    name: 'b',
    language: 'en',
    books: [{ short: '5', chapters: [[], ['', 'Two']] }],
  })
})

test('standard book names follow an edited language', () => {
  const { repo, names } = withGospels()
  expect(repo.updateBibleInfo('b', { name: '  King James  ', language: 'es' })).toEqual({
    id: 'b',
    name: 'King James',
    abbreviation: 'V',
    language: 'es',
  })
  expect(names()).toEqual(['Juan', 'The Gospel of Matthew'])
  repo.updateBibleInfo('b', { language: 'French' })
  // Clearing the language leaves the French book names, and detection afterwards finds nothing to
  // examine, because cleared is not the same as never looked for.
  const cleared = repo.updateBibleInfo('b', { language: null, abbreviation: 'KJV1611' })
  expect(cleared).toStrictEqual({ id: 'b', name: 'King James', abbreviation: 'KJV1611' })
  expect(repo.listBibles()).toEqual([cleared])
  expect(names()?.[0]).toBe('Jean')
  expect(repo.detectBibleLanguages()).toBe(0)
})

// The first two rows pair a bad field with a good one, so a partial write would show in the final
// comparison.
test.each<[string, BibleInfoPatch, string]>([
  ['b', { name: ' ', language: 'es' }, 'Invalid bible name'],
  ['b', { name: 'New', language: 'not a language' }, 'Invalid language'],
  ['other', {}, 'Unknown bible'],
  ['../x', {}, 'Invalid bible id'],
])('editing %s with %j is refused', (id, patch, message) => {
  const { repo } = withGospels()
  expect(() => repo.updateBibleInfo(id, patch)).toThrow(message)
  expect(repo.loadBible('b')).toEqual(GOSPELS)
})

test('the language of a Bible without one is guessed once', () => {
  const { repo, names } = withGospels()
  repo.saveBible(
    bible('it', 'Genesis', ['Nel principio Dio creò i cieli e la terra.', 'E la terra era informe']),
  )
  repo.saveBible(bible('none', 'Genesis', ['1 2 3']))
  // Two are examined, since 'b' already has a language. The Bible of digits yields none, yet it is
  // not examined again.
  expect([repo.detectBibleLanguages(), repo.detectBibleLanguages()]).toEqual([2, 0])
  expect([repo.loadBible('it')?.language, repo.loadBible('none')?.language]).toEqual(['it', undefined])
  expect([names('it'), names('none')]).toEqual([['Genesi'], ['Genesis']])
})
