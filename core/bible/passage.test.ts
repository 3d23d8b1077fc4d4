/*
 * Runs passage lookup, text search and the marking of matches on small Bibles built in memory. The
 * Italian one is shared by the lookup and search tests, so its verses are chosen to serve both.
 */
import { expect, test } from 'vitest'
import type { BibleData } from './bible.ts'
import { lookupParallel } from './parallel.ts'
import { extendVerseIndex, searchText } from './search.ts'
import { matchRanges, parseTextQuery } from './text-query.ts'

const bible = (books: Record<string, string[][]>): BibleData => ({
  id: 'b',
  name: 'B',
  abbreviation: 'B',
  books: Object.entries(books).map(([name, chapters]) => ({ name, short: name, chapters })),
})

/**
 * The empty string keeps the place of Giovanni 1:2, so the verse after it is still number 3.
 */
const ITALIAN = bible({
  Genesi: [['Nel principio, Dio creò']],
  Giovanni: [['Nel principio era', '', 'Perché Dio è amore.'], ['il principio nel clamore']],
  Tobia: [['Libro di Tobi', 'de tout cœur']],
})

test('a second translation is paired by book and number, with holes where it lacks a verse', () => {
  // John comes first here and second in the Italian Bible, so pairing by position would fail. Its
  // first chapter has one verse, which leaves a null beside 1:3.
  const english = bible({ John: [['In the beginning'], ['the start']], Genesis: [[]] })
  expect(lookupParallel(ITALIAN, 'Gv 1:1-2:1', english)).toMatchObject({
    reference: 'Giovanni 1:1-2:1',
    verses: [{ verse: 1 }, { verse: 3 }, { chapter: 2, verse: 1 }],
    secondaryReference: 'John 1:1-2:1',
    secondaryVerses: [{ text: 'In the beginning' }, null, { book_name: 'John', text: 'the start' }],
  })
  expect(lookupParallel(ITALIAN, 'Gv 1:1; 2:1', english)?.secondaryReference).toBe('John 1:1; 2:1')
  // Genesis has a counterpart but no verses there, and Tobia has no counterpart. Both must leave
  // the secondary keys out, not set them to undefined.
  for (const text of ['Gen 1', 'Tobia 1']) {
    expect(Object.keys(lookupParallel(ITALIAN, text, english) ?? {})).toEqual(['reference', 'verses'])
  }
  // The only verse asked for is empty, which counts as nothing found.
  expect(lookupParallel(ITALIAN, 'Gv 1:2')).toBeNull()
})

// Unquoted words may stand in any order and match from the start of a word: "amor" finds "amore"
// but not "clamore". Quotes ask for the words in sequence, which drops Giovanni 2:1.
test.each([
  ['PERCHE', ['Giovanni 1:3']],
  ['amor', ['Giovanni 1:3']],
  ['nel principio', ['Genesi 1:1', 'Giovanni 1:1', 'Giovanni 2:1']],
  ['«nel principio»', ['Genesi 1:1', 'Giovanni 1:1']],
  ['"principio dio', ['Genesi 1:1']],
  ['coeur', ['Tobia 1:2']],
  ['n p', []],
])('searching %s', (text, expected) => {
  const { hits } = searchText(ITALIAN, text)
  expect(hits.map((hit) => `${hit.book_name} ${hit.chapter}:${hit.verse}`)).toEqual(expected)
})

test('a search finishes a half-built index and counts beyond its limit', () => {
  // A clone is a different object from ITALIAN, which earlier tests have already searched.
  const fresh = structuredClone(ITALIAN)
  expect(extendVerseIndex(fresh, () => false)).toBe(false)
  // The limit of 1 cuts the hits but not the total, which counts Genesi 1:1, Giovanni 1:1 and 2:1.
  expect(searchText(fresh, 'principio', 1)).toMatchObject({ hits: [{ bookIndex: 0 }], total: 3 })
})

// A marked phrase includes the punctuation between its words. In the last row each of the first
// two letters takes two UTF-16 units, so ranges counted in whole characters would slice the wrong
// text.
test.each([
  ['Dio è amore, non clamore.', 'amor', ['amor']],
  ['Dio è amore.', 'dio di', ['Dio']],
  ['«Dio» — è, amore.', '"è amore"', ['è, amore']],
  ['𐐀𐐁 ὁ Λόγος ἦν', 'λογοσ', ['Λόγος']],
])('in %s the query %s is marked', (text, query, expected) => {
  const ranges = matchRanges(text, parseTextQuery(query) ?? { terms: [] })
  expect(ranges.map(([start, end]) => text.slice(start, end))).toEqual(expected)
})
