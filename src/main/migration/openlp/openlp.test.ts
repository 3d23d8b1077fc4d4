/*
 * Checks the OpenLP readers from raw text or small databases up to the songs, Bibles, paths and
 * settings they yield. Verse XML goes through parseOpenLpLyrics and openLpStructure, and sungOrder
 * turns the sections into the slides that are compared. Databases and settings files are first
 * written into temporary directories, and system commands are replaced by a function that echoes
 * them.
 */
import { join, posix, win32 } from 'node:path'
import { expect, test } from 'vitest'
import { sungOrder } from '#core/songs/structure.ts'
import { temporaryDirectory } from '../../support/temporary-directory.fixture.ts'
import { songXml, writeDatabase, writeFiles } from '../libraries.fixture.ts'
import { readOpenLpBible } from './bible.ts'
import { parseOpenLpLyrics } from './lyrics.ts'
import { mediaPathsInSettings, openLpPath } from './media-paths.ts'
import { readOpenLpSettings } from './settings.ts'
import { readOpenLpSongs } from './songs.ts'
import { openLpStructure } from './structure.ts'

const structure = (xml: string, order = '') => openLpStructure(parseOpenLpLyrics(xml), order)

/**
 * One string per slide: its lines, then those of the second language, so 'a/A' is a verse with its
 * translation.
 */
const sung = (xml: string, order?: string) =>
  sungOrder(structure(xml, order)).map(({ lines, secondaryLines = [] }) =>
    [...lines, ...secondaryLines].join('/'),
  )

// An unknown name such as x9 is passed over, a bare c means the first chorus, and v2 stands for
// v2a and v2b. When no name is known, everything is sung once in stored order.
test.each([
  ['V1, C1 x9 v2 c', ['a/A', 'b/B', 'c', 'd', 'e', 'c']],
  ['v2b', ['e']],
  ['x9', ['a/A', 'b/B', 'c', 'd', 'e']],
])('in the order "%s" every part of a verse is sung', (order, slides) => {
  const xml = songXml(
    ['v1', 'a'],
    ['c1', 'c'],
    ['v1', 'b'],
    ['v1 it', 'A'],
    ['v1 it', 'B'],
    ['v2A', 'd'],
    ['v2b', 'e'],
  )
  expect(sung(xml, order)).toEqual(slides)
})

test('marks leave the words, breaks part them, and chords go to the sheet', () => {
  const xml = songXml(['v1', '[G]One {r}two{/r}[br]three{BR}four\r[---]\n[--}{--]'], ['x', 'Amen'])
  expect(sung(xml)).toEqual(['One two/three/four', 'Amen'])
  expect(structure(xml).chordPro).toBe(
    '{comment: Verse 1}\n[G]One two\nthree\nfour\n\n{comment: Other 1}\nAmen',
  )
  // A section of chords alone has no words and is dropped, and its chords do not call for a sheet.
  expect(structure(songXml(['i1', '[G] [C]'], ['v1', 'a']))).not.toHaveProperty('chordPro')
  // Only the closed verse with content is read, and the reference to character 0 stays as written.
  expect(sung('<verse/><verse>R &AMP; <b>B</b> &#233;&#0;</verse><verse>cut')).toEqual(['R & B é&#0;'])
})

test('songs are read whatever their cells hold', () => {
  const lyrics = songXml(['v1', 'a'])
  const file = writeDatabase(join(temporaryDirectory(), 'songs.sqlite'), {
    songs: [
      { id: 1, title: 'B', lyrics, ccli_number: 22_025n, copyright: ' Free ' },
      { id: 2, title: 1000, lyrics, ccli_number: 'n/a', copyright: Uint8Array.of(1) },
      { id: 3, title: 'No words', lyrics: null },
    ],
    authors: [' X ', 'Y', null].map((display_name, id) => ({ id, display_name })),
    authors_songs: [0, 1, 0, 2].map((author_id) => ({ song_id: 1, author_id })),
  })
  // Song 3 has no words, the repeated author link adds no second X, and neither 'n/a' nor bytes
  // give a value.
  expect(
    readOpenLpSongs(file).map((song) => [song.title, song.author, song.copyright, song.ccliNumber]),
  ).toEqual([
    ['1000', undefined, undefined, undefined],
    ['B', 'X, Y', 'Free', '22025'],
  ])
})

test('a Bible has its books in order and its verses in their places', () => {
  const verse = (book_id: number, chapter: number, number: number, text: string | null) => ({
    book_id,
    chapter,
    verse: number,
    text,
  })
  const file = writeDatabase(join(temporaryDirectory(), 'a.sqlite'), {
    book: [
      { id: 1, book_reference_id: 43, name: 'Giovanni' },
      { id: 2, book_reference_id: 1, name: null },
      { id: 3, book_reference_id: 2, name: 'Esodo' },
    ],
    verse: [verse(1, 3, 2, ' a  <i>b</i>'), verse(2, 1, 1, 'c'), verse(3, 1, 1, null), verse(3, 999, 1, 'x')],
  })
  // Reference 1 comes before 43 although its id is higher, and it names the nameless book. Esodo
  // is left without verses: one is null, and chapter 999 is not kept.
  expect(readOpenLpBible(file, 'La mia Bibbia')).toMatchObject({
    name: 'La mia Bibbia',
    abbreviation: 'LamiaBib',
    books: [
      { name: 'Genesis', chapters: [['c']] },
      { name: 'Giovanni', short: 'Giov', chapters: [[], [], ['', 'a b']] },
    ],
  })
})

test.each([
  ['{"parts": ["/", "a", "b.png"], "json_meta": {}}', '/a/b.png'],
  ['{"__Path__": ["/", "b.png"]}', '/b.png'],
  ['a.mp4', null],
  ['{"parts": [1]}', null],
  ['{"parts', null],
])('the path %s', (raw, path) => {
  expect(openLpPath(raw, posix)).toBe(path)
})

test.each([
  [String.raw`a="[{\"parts\": [\"/\", \"V\", \"a.mp4\"]}]"`, posix, ['/V/a.mp4']],
  ['a=/x/notes.txt, /x/a, b.MOV, /x/c.mp4x', posix, ['/x/notes.txt, /x/a, b.MOV', '/x/a, b.MOV']],
  ['<string>/x/a.mov</string>', posix, ['/x/a.mov']],
  [String.raw`  REG_MULTI_SZ  C:\V\a.mp4\0D:\b.mov`, win32, [String.raw`C:\V\a.mp4`, String.raw`D:\b.mov`]],
  [String.raw`REG_SZ [{"parts": ["C:\\", "a.mp4"]}]`, win32, [String.raw`C:\a.mp4`]],
])('the media in the settings %s', (text, paths, found) => {
  expect(mediaPathsInSettings(text, ['mp4', 'mov'], paths)).toEqual(found)
})

test('the settings come from where each system keeps them', async () => {
  const home = temporaryDirectory()
  const read = (platform: string) =>
    readOpenLpSettings(platform, home, (command, args) => Promise.resolve(`${command} ${args[0]}`))
  // Nothing exists yet, so plutil must not be run.
  expect(await read('darwin')).toBeNull()
  writeFiles(home, { '.config/openlp/openlp.conf': 'ini', 'Library/Preferences/org.openlp.plist': 'binary' })
  expect(await Promise.all(['linux', 'darwin', 'win32'].map(read))).toEqual([
    'ini',
    'ini\n/usr/bin/plutil -convert',
    'reg query',
  ])
})
