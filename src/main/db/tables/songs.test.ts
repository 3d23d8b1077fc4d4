/*
 * Checks the song library through a test repository: imports with bad and repeated songs, metadata
 * that is kept or cleaned, deletion with and without a cloud id, and the usage record. Titles
 * double as markers, so a list of titles shows both the order and which version of a song won. The
 * raw database is used where a state cannot be reached through the calls made here, such as a song
 * that is already synced.
 */
import { expect, test } from 'vitest'
import type { Song } from '#core/songs/song.ts'
import { idsOf, item, openTestLibrary, song } from '../library.fixture.ts'

const META = {
  ccliNumber: '22025',
  copyright: ' Public domain ',
  defaultKey: 'G',
  lyrics: 'La',
  chordPro: '[G]La',
  sections: [{ key: 'v1', label: 'Verse', kind: 'verse', lines: ['La'] }],
  verseOrder: ['v1', 'v1'],
} satisfies Partial<Song>

test('a batch skips bad songs; stored songs keep their place and new ones follow', () => {
  const { repo } = openTestLibrary()
  // The first three fail one check each, in the order id, title, slides, which the loop at the end
  // relies on. The null entry is no record at all.
  const bad = [song('../bad'), { ...song('t'), title: 1 }, { ...song('s'), slides: null }, null] as Song[]
  expect(repo.importSongs([song('b'), ...bad, song('a')])).toBe(2)
  expect(
    repo.importSongs([song('d'), song('b', { title: 'New' }), song('c'), song('d', { title: 'Later' })]),
  ).toBe(4)
  // 'b' keeps its first place under its new title. 'd' is inserted ahead of 'c' and then updated
  // by its second record, so 'Later' stands before 'c'; both records count towards the 4.
  expect(repo.listSongs().map(({ title }) => title)).toEqual(['New', 'a', 'Later', 'c'])
  for (const [index, what] of ['id', 'title', 'slides'].entries()) {
    expect(() => repo.upsertSong(bad[index] as Song)).toThrow(`Invalid song ${what}`)
  }
})

test('the footers and chords are read for the songs of the running order alone', () => {
  const { repo } = openTestLibrary()
  repo.importSongs([song('sung', META), song('saved', META)])
  // 'sung' appears twice but must be answered once, and 'gone' has no song behind it.
  repo.replaceServiceItems(['sung', 'sung', 'gone'].map((songId, n) => item(`i${n}`, { songId })))
  repo.saveService('other', 'Other', null, [item('i', { songId: 'saved' })])
  const { ccliNumber, copyright, chordPro } = META
  expect(repo.listServiceSongExtras()).toEqual([{ id: 'sung', ccliNumber, copyright, chordPro }])
})

test('metadata that a record does not carry stays; what it carries is cleaned', () => {
  const { repo } = openTestLibrary()
  repo.upsertSong(song('a', { artist: 'Newton', ...META }))
  expect(repo.getSong('a')).toStrictEqual(song('a', { artist: 'Newton', ...META }))
  // The artist is not one of the optional metadata fields, so a record without one clears it,
  // while all of META stays.
  repo.upsertSong(song('a', { title: 'New' }))
  expect(repo.getSong('a')).toStrictEqual(song('a', { title: 'New', ...META }))

  // A number and a blank text clear their columns. The key is 11 UTF-16 units long, and the cut at
  // 10 splits the emoji, whose lone half reads back as the replacement character.
  const odd = {
    ccliNumber: 17,
    copyright: ' ',
    defaultKey: '123456789😀',
    sections: 'x',
    verseOrder: ['v1', 2],
  }
  repo.upsertSong({ ...song('a'), ...odd } as unknown as Song)
  expect(repo.getSong('a')).toStrictEqual(
    song('a', { lyrics: 'La', chordPro: '[G]La', defaultKey: '123456789\ufffd', verseOrder: ['v1'] }),
  )
})

test('a synced song is deleted to a tombstone, and comes back at its place', () => {
  const { db, repo } = openTestLibrary()
  repo.importSongs([song('synced'), song('local')])
  db.exec("UPDATE songs SET remote_id = 'r', dirty = 0 WHERE id = 'synced'")
  for (const id of ['synced', 'local', 'unknown']) repo.deleteSong(id)
  expect(db.prepare('SELECT id, dirty FROM songs').all()).toEqual([{ id: 'synced', dirty: 1 }])
  // The tombstone is hidden from reading, yet the library does not count as empty.
  expect([repo.listSongs(), repo.getSong('synced'), repo.isEmpty()]).toEqual([[], null, false])
  expect(() => repo.deleteSong('../x')).toThrow('Invalid song id')

  // 'synced' is handed over second but takes up its old position, ahead of the new song.
  repo.importSongs([song('new'), song('synced')])
  expect(idsOf(repo.listSongs())).toEqual(['synced', 'new'])
})

test('usage is recorded once a day with the details of that moment', () => {
  const { repo } = openTestLibrary()
  const record = (day: string, title: string) =>
    repo.recordSongUsage(song('a', { title, ccliNumber: '1' }), day, 't')
  expect([
    record('2026-10-11', 'Later'),
    record('2026-10-04', 'First'),
    record('2026-10-04', 'Again'),
  ]).toEqual([true, true, false])
  // The range ends on the 5th, so the use on the 11th is left out, and the title is that of the
  // first record of the day.
  expect(repo.listSongUsage('2026-10-04', '2026-10-05')).toStrictEqual([
    { songId: 'a', usedOn: '2026-10-04', title: 'First', ccliNumber: '1' },
  ])
  expect(repo.listSongUsage('2026-10-01', '2026-10-11').map(({ title }) => title)).toEqual(['First', 'Later'])
})
