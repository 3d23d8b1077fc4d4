/*
 * Feeds files built in memory to the parser and compares what comes out as one flat list of
 * strings. Songs stand in it by their source path, issues by their values joined with spaces. The
 * limits are small enough for short archives to reach them, and a test overrides just the one it
 * is about.
 */
import { expect, test } from 'vitest'
import { bytesOf, chordProSong, type Content, numberedSongs, openSong, zipOf } from './files.fixture.ts'
import { type ArchiveLimits, parseFile } from './parse-file.ts'

/**
 * A song of about a hundred bytes fits easily; the same song repeated a hundred times exceeds the
 * entry limit.
 */
const LIMITS = { maxEntries: 5, maxEntryBytes: 2000, maxExpandedBytes: 100_000 }
const SONG = chordProSong('T')

/**
 * Songs come before issues, whatever their order in the archive. An empty detail still adds its
 * space, hence "no_title " for a file without an extension.
 */
async function outcome(name: string, content: Content, limits?: Partial<ArchiveLimits>) {
  const { songs, issues } = await parseFile(name, bytesOf(content), { ...LIMITS, ...limits })
  return [...songs.map((song) => song.sourceFile), ...issues.map((issue) => Object.values(issue).join(' '))]
}

// The third column is the issue without the file name. Cutting 30 bytes off a ZIP removes its end
// record, so reading it fails just as it does for an encrypted one.
test.each<[string, Content, string]>([
  ['a.cho', '', 'empty_file'],
  ['a.cho', ' \n', 'empty_file'],
  ['a.docx', await zipOf({ 'a.cho': SONG }), 'unsupported_format word'],
  ['a.rtf', '{\\rtf1 [G]a [C]b [D]c [G]d}', 'unsupported_format rtf'],
  ['a.png', Uint8Array.of(1, 0), 'unsupported_format png'],
  ['a.pro', Uint8Array.of(10, 0, 18), 'binary_file propresenter7'],
  ['a.sng', '<?xml version="1.0"?><song><verses><verse>a</verse></verses></song>', 'unsupported_format sng'],
  ['a.txt', '<set><song>a</song></set>', 'unsupported_format txt'],
  ['a', openSong('', 'words'), 'no_title '],
  ['a.xml', openSong('T', 'words').slice(0, -4), 'parse_failed xml'],
  ['a.json', '{"Title":"T","Themes":[]}', 'parse_failed json'],
  ['a.csv', 'Author,Lyrics\na,b', 'no_title csv'],
  ['a.zip', await zipOf({ 'a.cho': SONG }, 'secret'), 'encrypted_archive'],
  ['b.zip', (await zipOf({ 'a.cho': SONG })).slice(0, -30), 'encrypted_archive'],
])('%s gives no song (%#)', async (name, content, issue) => {
  expect(await outcome(name, content)).toEqual([`${name} ${issue}`])
})

// ASCII letters in UTF-16 carry a zero byte each, so without the mark this would count as binary.
test('UTF-16 with its mark is text', async () => {
  expect(await outcome('a.cho', Buffer.from(`\uFEFF${SONG}`, 'utf16le'))).toEqual(['a.cho'])
})

test('every entry of an archive is read, reported or is no file of the user', async () => {
  const archive = await zipOf({
    'x/a.cho': SONG,
    'x/Songs.db': 'x',
    'big.cho': SONG.repeat(100),
    '__MACOSX/a.cho': SONG,
    'x/.hidden': SONG,
    'Thumbs.db': 'x',
    'b.osz': await zipOf({ 'b.cho': SONG, 'c.zip': await zipOf({ 'c.cho': SONG }) }),
  })
  expect(await outcome('a.zip', archive)).toEqual([
    'a.zip/x/a.cho',
    'a.zip/b.osz/b.cho',
    'a.zip/x/Songs.db unsupported_format easyworship',
    'a.zip/big.cho too_large',
    'a.zip/b.osz/c.zip archive_failed nested',
  ])
})

test('an archive of too many entries says so once', async () => {
  const limits = { maxEntries: 2 }
  // Two entries under a limit of two raise no issue; it takes a third to report the limit.
  const read = ['a.zip/0.cho', 'a.zip/1.cho']
  expect(await outcome('a.zip', await zipOf(numberedSongs(2)), limits)).toEqual(read)
  expect(await outcome('a.zip', await zipOf(numberedSongs(4)), limits)).toEqual([...read, 'a.zip song_limit'])
})

test('archives inside an archive share its budget', async () => {
  const inner = await zipOf({ 'a.cho': SONG.padEnd(2000), 'b.cho': SONG.padEnd(2000) })
  const outer = await zipOf({ '1.zip': inner, '2.zip': inner, 'last.cho': SONG })
  // Both inner archives are paid for by the second term. Of the 6500 left, three songs take 6000;
  // the fourth needs 2000 and overdraws, so the last entry of the outer archive is not read
  // either.
  expect(await outcome('a.zip', outer, { maxExpandedBytes: 6500 + 2 * inner.length })).toEqual([
    'a.zip/1.zip/a.cho',
    'a.zip/1.zip/b.cho',
    'a.zip/2.zip/a.cho',
    'a.zip too_large',
  ])
})
