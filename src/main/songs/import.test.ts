/*
 * Runs the import on real files in a temporary directory and on files made in memory. The first
 * kind covers reading and its size limits, the second what becomes of the parsed songs, up to the
 * limits on songs and files.
 */
import { truncateSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { parseSlides } from '#core/slide.ts'
import { withUniqueIds } from '#core/songs/arrangement.ts'
import { bytesOf, chordProSong, openSong } from '#song-formats/files.fixture.ts'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { importSongFiles, readSongFiles, runSongImport } from './import.ts'

const file = (name: string, text: string) => ({ name, data: bytesOf(text) })

test('a file becomes a song in the language of the job, and one that is missing costs only itself', async () => {
  const dir = temporaryDirectory()
  writeFileSync(join(dir, 'a.cho'), `{ccli: 7}\n{artist: A}\n${chordProSong('T')}`)
  // The second path is the directory itself: it exists, but has no size as a regular file, so it
  // is reported as unreadable like the missing one.
  const paths = [join(dir, 'missing.cho'), dir, join(dir, 'a.cho')]
  const { songs, issues } = await runSongImport({ paths, locale: 'it' })
  expect(songs).toMatchObject([
    { title: 'T', artist: 'A', ccliNumber: '7', verseOrder: ['v1', 'c1', 'v2', 'c1'] },
  ])
  expect(songs[0]?.slides.map(({ label }) => label).join()).toBe('Strofa 1,Ritornello,Strofa 2,Ritornello')
  expect(issues).toEqual([
    { file: 'missing.cho', problem: 'unreadable' },
    expect.objectContaining({ problem: 'unreadable' }),
  ])
})

test('files are read while they fit, each alone and all together', async () => {
  const dir = temporaryDirectory()
  const mib = 1024 * 1024
  // The total is 200 MiB. File 0 is one byte over the limit for a single file and uses none of it.
  // Files 1 to 4 take 199 MiB, so the 2 MiB of file 5 no longer fit, while file 6 fits exactly
  // into the last one.
  const paths = [50 * mib + 1, 50 * mib, 50 * mib, 50 * mib, 49 * mib, 2 * mib, mib].map((size, index) => {
    const path = join(dir, String(index))
    writeFileSync(path, '')
    // Stretches the empty file to its size without the test having to build the content.
    truncateSync(path, size)
    return path
  })
  const files = await readSongFiles(paths)
  expect(files.flatMap(({ name, problem }) => (problem === 'too_large' ? [name] : []))).toEqual(['0', '5'])
})

test('a song without slides or with more than the library takes is reported', async () => {
  const { songs, issues } = await importSongFiles([
    file('title.txt', 'Only a title'),
    file('long', openSong('T', '[V1]\n a', `<presentation>${'V1 '.repeat(2001)}</presentation>`)),
    file('chords.cho', 'G D\n\nEm C'),
  ])
  // The 2001 repeats in the presentation order make more slides than one item may have, though the
  // song has a single verse.
  expect(issues).toEqual([
    { file: 'title.txt', problem: 'empty_file' },
    { file: 'long', problem: 'too_large' },
  ])
  expect(songs[0]?.slides.map(({ lines }) => lines)).toEqual([['G D'], ['Em C']])
})

test('the library stores every line of a long text without blank lines', async () => {
  const lines = Array.from({ length: 450 }, (_, index) => `Line ${index}`)
  const { songs } = await importSongFiles([file('a.cho', `{title: T}\n${lines.join('\n')}`)])
  // Without a blank line the text is one block, which has to be split. Parsing must then drop no
  // line, and the ids of the parts must already be unique.
  const slides = parseSlides(songs[0]?.slides)
  expect(slides.flatMap((slide) => slide.lines)).toEqual(lines)
  expect(withUniqueIds(slides)).toEqual(slides)
})

/**
 * Each row is a song of its own, so `rows` is the number of songs in the file.
 */
const table = (rows: number) => file('a.csv', `Title,Lyrics\n${'T,la\n'.repeat(rows)}`)

// Exactly 2000 songs are no breach, as the limit is reported only when one more turns up. The
// 201st file is not parsed and just causes the report.
test.each([
  ['2000 songs', [table(2000)], 2000, false],
  ['2001 songs', [table(2000), table(1)], 2000, true],
  ['201 files', Array.from({ length: 201 }, () => table(1)), 200, true],
])('the limit of one import, with %s', async (_, files, count, limited) => {
  const { songs, issues } = await importSongFiles(files)
  expect(songs).toHaveLength(count)
  expect(issues).toEqual(limited ? [{ file: '', problem: 'song_limit' }] : [])
})
