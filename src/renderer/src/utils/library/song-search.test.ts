import { expect, test } from 'vitest'
import { indexSongs, searchSongs } from './song-search.ts'

const song = (title: string, artist: string, ...lines: string[]) => ({
  id: title,
  title,
  artist,
  slides: lines.map((line) => ({ id: 'a', label: '', lines: [line] })),
})

const INDEX = indexSongs([
  song('Words', '', 'First', 'By Grâce', 'alone, by grace'),
  song('Artist', 'Grace Choir', 'grace'),
  song('Amazing Grace', ''),
  song('Grâce', ''),
  song('Gracious', '', 'L’œuvre'),
])

test.each([
  [' GRACE ', 1, ['Grâce', 'Amazing Grace', 'Artist', 'By Grâce']],
  ['grace alone', 1, ['By Grâce']],
  ["l'oeuvre", 1, ['L’œuvre']],
  ['by', 3, []],
  ['by ', 2, ['By Grâce']],
  [' ', 3, ['Words', 'Artist', 'Amazing Grace', 'Grâce', 'Gracious']],
])('searching %j, in the lyrics from %i characters', (query, minLyrics, found) => {
  expect(searchSongs(INDEX, query, minLyrics).map((match) => match.snippet ?? match.song.title)).toEqual(
    found,
  )
})
