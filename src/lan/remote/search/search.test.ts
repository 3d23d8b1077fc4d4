/*
 * Checks that the song search ignores accents and case, needs every word and puts title matches
 * first, and that a series of taps ends in the expected verse selection.
 */
import { expect, test } from 'vitest'
import { findSongs, indexSong } from './find-songs.ts'
import { afterTap, type VerseSelection } from './verse-selection.ts'

const song = (title: string, line = '') =>
  indexSong({ id: title, title, slides: [{ id: 's', label: '', lines: [line] }] })

test('songs are found by all their words, whatever the accents, and titles come first', () => {
  // These 300 songs match by their lyrics alone and exceed the limit of 200. The one title match
  // stands last in the index and must still come first, followed by 199 of them.
  const inLyrics = Array.from({ length: 300 }, (_, number) => song(`Hymn ${number}`, 'Perché vivo'))
  const index = [...inLyrics, song('Perche', 'Città santa')]
  const titles = (query: string) => findSongs(index, query).map(({ title }) => title)
  expect(titles(' CITTA  perché ')).toEqual(['Perche'])
  expect(titles('perche')).toEqual(['Perche', ...titles('').slice(0, 199)])
  expect(titles('')).toHaveLength(200)
  expect(titles('vivo santa')).toEqual([])
})

test.for<[number[], VerseSelection | null]>([
  [[7, 3], { from: 3, to: 7 }],
  [[3, 7, 5], { from: 5, to: 5 }],
  [[3, 7, 5, 5], null],
  [[59, 0], { from: 0, to: 49 }],
])('taps on the verses %j', ([taps, selection]) => {
  expect(taps.reduce(afterTap, null)).toEqual(selection)
})
