/*
 * Checks how a language is normalised, read from a file's declaration, guessed from its words and
 * set on a Bible. Several rows sit right at a limit, so a shifted limit makes them fail.
 */
import { expect, test } from 'vitest'
import { normalizeBibleLanguage } from './language-codes.ts'
import { applyBibleLanguage, declaredBibleLanguage, detectBibleLanguage } from './language.ts'

test.each([
  ['en', ['en-US', ' EN ', 'en_GB', 'ENG', 'English', 'inglese']],
  ['fr', ['fre', 'fra', 'Français']],
  ['he', ['iw', 'heb']],
  ['grc', ['grc']],
  [null, ['English-US', 'not a language', 'constructor', `en-${'x'.repeat(38)}`, ' ', 7]],
])('normalises to %s', (code, spellings) => {
  for (const spelling of spellings) expect(normalizeBibleLanguage(spelling), `${spelling}`).toBe(code)
})

// The value "unknown" does not stop the search, so the next declaration wins. The JSON key is
// matched with its case, and the last two rows put the declaration just out of reach.
test.each([
  ['<osisText osisIDWork="x" XML:LANG = \'en-GB\'><language>ita</language>', 'en'],
  ['<osisText xml:lang="unknown"><languageCode> spa </languageCode>', 'es'],
  ['<language type="x">\n ENG </language>', 'en'],
  [' [{"name": "x",\n"lang" : "Deutsch"}]', 'de'],
  ['{"Language": "de"}', null],
  [`{${' '.repeat(2001)}"lang": "de"}`, null],
  [`${' '.repeat(20_000)}<language>de</language>`, null],
])('reads the language that a file declares (%#)', (text, code) => {
  expect(declaredBibleLanguage(text)).toBe(code)
})

// The first row has 50 words: 5 hits are exactly a tenth, and exactly 1.25 times the 4 of German.
// With 51 words, 5 hits are too few.
test.each([
  [{ the: 5, und: 4, word: 41 }, 'en'],
  [{ the: 5, word: 46 }, null],
  [{ the: 4 }, null],
  [{ und: 20, the: 16, word: 114 }, 'de'],
  [{ und: 19, the: 16, word: 115 }, null],
  [{ the: 4000, und: 9000 }, 'en'],
  [{}, null],
])('guesses from the words %j: %s', (counts, code) => {
  // The words come in the order of the keys, so 4000 times "the" fills the word limit before any
  // "und" is read.
  const verse = Object.entries(counts)
    .map(([word, count]) => `${word.toUpperCase()}, 1 `.repeat(count))
    .join('')
  expect(detectBibleLanguage({ books: [{ chapters: [[], [verse]] }] })).toBe(code)
})

test('a language is set on a copy, with the standard names in it', () => {
  const books = ['Éxodo', 'El Apocalipsis'].map((name) => ({ name, short: 'Rev', chapters: [] }))
  const bible = { id: 'b', name: 'B', abbreviation: '', language: 'es', books }
  expect(applyBibleLanguage(bible, 'fra')).toMatchObject({
    language: 'fr',
    books: [{ name: 'Exode' }, books[1]],
  })
  // The strict comparison also fails on a `language` key that is present but undefined.
  expect(applyBibleLanguage(bible, '?')).toStrictEqual({ id: 'b', name: 'B', abbreviation: '', books })
  expect(books[0]?.name).toBe('Éxodo')
})
