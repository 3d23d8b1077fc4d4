/*
 * Checks how the names of books lead to standard ids, and how a name is carried over into another
 * language. The canon is tested first, then lists of books as a Bible may hold them, then single
 * names.
 */
import { expect, test } from 'vitest'
import { assignOsisIds, foldName, localizedBookName, osisForName } from './book-names.ts'
import { CANON, canonNames } from './canon.ts'

const books = (...names: string[]) => names.map((name) => ({ name, short: '' }))

test('every name and every alias belongs to one book', () => {
  for (const book of CANON) {
    for (const name of [...canonNames(book), book.osis])
      expect(osisForName(name.toUpperCase())).toBe(book.osis)
  }
  // A set as large as the list proves that no alias stands for two books.
  const aliases = CANON.flatMap(({ abbr }) => abbr)
  expect([CANON.length, aliases.length, new Set(aliases).size]).toEqual([66, 295, 295])
  expect(CANON[1]?.abbr).toEqual(['ex', 'exo', 'exod', 'es', 'eso'])
  expect(foldName(' 1. Könige! ')).toBe('1 konige')
})

// Positions count from 1. "Genesis" comes third and gets X3, because "Genesi" has already taken
// Gen.
test('books are known by name or short; unknown and repeated ones get their position', () => {
  expect(assignOsisIds(books('Genesi', 'Tobia', 'Genesis', '1. Samuel', 'II Samuel', 'Gv'))).toEqual([
    'Gen',
    'X2',
    'X3',
    '1Sam',
    'X5',
    'X6',
  ])
  expect(assignOsisIds([{ name: 'Vangelo di Giovanni', short: 'John' }])).toEqual(['John'])
})

// The name that gave X2 above gets a standard id here, because a list of exactly 66 follows the
// order of the canon.
test('66 books are known by position alone', () => {
  expect(assignOsisIds(books(...CANON.map(() => 'Tobia')))).toEqual(CANON.map(({ osis }) => osis))
})

// A name is replaced when it is empty or a standard name in the previous language. Other names
// stay, as do books without a standard id.
test.each([
  ['Gen', 'Genesi', 'es', 'en', 'Génesis'],
  ['Gen', 'GENESI', 'it', 'it', 'Genesi'],
  ['Gen', '', 'fr', null, 'Genèse'],
  ['Exod', 'Éxodo', 'fr', 'es', 'Exode'],
  ['Exod', 'Éxodo', 'fr', null, 'Éxodo'],
  ['John', 'The Gospel of John', 'es', 'en', 'The Gospel of John'],
  ['Gen', 'Genesi', 'pt-BR', 'it', 'Genesi'],
  ['X3', 'Genesi', 'en', 'it', 'Genesi'],
])('%s named "%s", into %s from %s, is %s', (osis, name, language, previous, expected) => {
  expect(localizedBookName(osis, name, language, previous)).toBe(expected)
})
