/*
 * Checks that a search ignores case, accents and outer spaces, and looks at names and slide texts
 * but not at labels or QR contents. "notices welcome" finds nothing because its words stand in two
 * separate texts.
 */
import { expect, test } from 'vitest'
import { searchDecks } from './deck-search.ts'
import { newDeck, newElement, newSlide } from './defaults.ts'

const second = newSlide('Label', [newElement('text', 'Welcome friends'), newElement('qr', 'giving')])
const first = newDeck('Église', 'Notices')
const decks = [{ ...first, slides: [...first.slides, second] }, newDeck('Other', 'Café')]

test.for<[string, string[]]>([
  ['  ', ['Église', 'Other']],
  [' EGLI ', ['Église']],
  ['wélcome', ['Église']],
  ['cafe', ['Other']],
  ['notices welcome', []],
  ['giving', []],
  ['label', []],
])('"%s" finds %j', ([query, names]) => {
  expect(searchDecks(decks, query).map(({ name }) => name)).toEqual(names)
})
