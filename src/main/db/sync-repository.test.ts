/*
 * Checks against a real database how pages of songs and plans from the cloud service are merged
 * into the library. Each test opens its own library and puts a `Repository` and a `SyncRepository`
 * on the same connection, the first standing for changes made by the user and the second for what
 * arrives from the service. Pages are built with times given in seconds, so that the order of
 * versions and deletions can be read from the numbers. The tests cover local edits, the choice
 * between competing records, the checking of texts, plans, the undoing of a failed page, and
 * cursors.
 */
import { expect, test } from 'vitest'
import type { OrvantaSyncPage } from '#core/calvesta/records.ts'
import { orvantaSongToSlides } from '#song-formats/cloud-song.ts'
import { at, cloudPlan, cloudSong, cursorAt } from '../calvesta/church-data.fixture.ts'
import { idsOf, openTestLibrary, song } from './library.fixture.ts'
import { SyncRepository } from './sync-repository.ts'

const CURSOR = cursorAt(at(0), 'a')
/**
 * The title tells which version won: `version('a', 7)` is called a7.
 */
const version = (id: string, second: number, title = `${id}${second}`) =>
  cloudSong(id, { title, updatedAt: at(second) })
const tombstone = (id: string, second: number) => ({ id, deletedAt: at(second) })
const page = (items: unknown[], tombstones: unknown[] = [], nextCursor = CURSOR): OrvantaSyncPage => ({
  items,
  tombstones,
  nextCursor,
  hasMore: false,
})

function setUp() {
  const { db, repo } = openTestLibrary()
  const sync = new SyncRepository(db)
  return {
    db,
    repo,
    sync,
    // Takes the arguments of `page`, so a test can leave out tombstones and cursor. The church is
    // `c` throughout.
    applySongs: (...args: Parameters<typeof page>) =>
      sync.applySongPage('c', page(...args), (each) => orvantaSongToSlides(each)),
    titles: () => repo.listSongs().map(({ title }) => title),
  }
}

type Library = ReturnType<typeof setUp>

test.each<[string, (library: Library) => unknown, unknown]>([
  [
    'tombstones',
    ({ applySongs }) =>
      applySongs(
        [],
        ['a', 'b', 'c'].map((id) => tombstone(id, 2)),
      ),
    [],
  ],
  ['a reset', ({ sync }) => sync.pruneUnseen('c', 'songs', new Set()), 3],
  [
    'a sign-out, after which the next sign-in fetches everything anew',
    ({ sync }) => ({ ...sync.wipeChurch('c'), cursor: sync.getCursor('c', 'songs') }),
    { songsKept: 1, songsRemoved: 2, plansRemoved: 0, cursor: '' },
  ],
])('changes made here outlast new versions and %s', (_, end, answer) => {
  const library = setUp()
  const { db, repo, sync, applySongs, titles } = library
  repo.upsertSong(song('local'))
  applySongs(['a', 'b', 'c'].map((id) => version(id, 1)))
  // One edit and one deletion made here. Both must hold against the versions of second 2 that
  // follow, while the untouched `c` takes its new one.
  repo.upsertSong(song('a', { title: 'edited' }))
  repo.deleteSong('b')
  applySongs(['a', 'b', 'c'].map((id) => version(id, 2)))
  // The deletion of `c` dates from second 1 and its stored version from second 2, so `c2` stays.
  applySongs([], [tombstone('a', 1), tombstone('c', 1)])
  expect(titles()).toEqual(['local', 'edited', 'c2'])
  // Only `a` is found: `b` was deleted here, and `local` never came from the church.
  expect([...sync.songsByRemoteId('c', ['a', 'b', 'local']).values()]).toMatchObject([{ title: 'edited' }])

  // Pruning answers 3 because the row of `b`, though deleted here, still counts as one of the
  // church's. The sign-out splits the same three into one kept, `a`, and two removed.
  expect(end(library)).toEqual(answer)
  expect(titles()).toEqual(['local', 'edited'])
  // The edited song is now an ordinary local one, and `b` has left no row behind, not even one
  // marked as deleted.
  expect(
    db.prepare('SELECT id FROM songs WHERE church_id IS NOT NULL OR deleted_at IS NOT NULL').all(),
  ).toEqual([])
})

// Each case gives its name, the page's items, its tombstones and the titles left afterwards. The
// time written with an offset, 08:00:06 at -01:00, is 09:00:06 in UTC, so times have to be
// compared as instants and not as text.
test.each<[string, unknown[], unknown[], string[]]>([
  ['the later version', [version('a', 7), version('a', 6)], [], ['a7']],
  ['at equal times the last in the page', [version('a', 7), version('a', 7, 'last')], [], ['last']],
  ['the stored version over one of its own time', [version('a', 5, 'again')], [], ['a5']],
  [
    'the later instant, however written',
    [{ ...version('a', 6), updatedAt: '2026-01-01T08:00:06-01:00' }],
    [],
    ['a6'],
  ],
  ['a deletion over a version of its time', [version('b', 6)], [tombstone('b', 6)], ['a5']],
  ['a version over an earlier deletion', [version('a', 7)], [tombstone('a', 6)], ['a7']],
  ['the latest of two deletions', [], [tombstone('a', 5), tombstone('a', 4)], []],
  [
    'no invalid record',
    [null, version('../x', 6), { ...version('a', 6), title: 1 }, { ...version('b', 6), updatedAt: 'soon' }],
    [7, { id: 'a', deletedAt: null }],
    ['a5'],
  ],
])('of a page counts %s', (_, items, tombstones, expected) => {
  const { applySongs, titles } = setUp()
  // All cases start with `a` stored at second 5, so an expected `a5` means that the page changed
  // nothing.
  applySongs([version('a', 5)])
  applySongs(items, tombstones)
  expect(titles()).toEqual(expected)
})

test('a song is stored with checked texts, and never over a local one with its id', () => {
  const { repo, sync, applySongs } = setUp()
  repo.upsertSong(song('a'))
  // Both texts are just past a limit: of the 301 letters of the title 300 are kept, and the lyrics
  // are cut before their second paragraph.
  const long = cloudSong('long', { lyrics: `${'x'.repeat(100_000)}\n\nbeyond`, title: 't'.repeat(301) })
  // Fields of the wrong type do not cost the song its place. With a number for lyrics, the slides
  // come from the chord text, less its chords.
  const odd = { ...cloudSong('odd'), lyrics: 7, chordPro: '[G]Sung', author: {}, tags: 'x' }
  expect(applySongs([cloudSong('a', { author: 'Anon' }), long, odd])).toEqual(['a', 'long', 'odd'])
  expect(applySongs([long, cloudSong('endless', { lyrics: 'La\n\n'.repeat(2001) })])).toEqual([
    'long',
    'endless',
  ])

  // The local song and the church's song both have the id `a`. The local one is unchanged, and the
  // other is found by its remote id.
  expect(repo.getSong('a')).toEqual(song('a'))
  expect(sync.songsByRemoteId('c', ['a']).get('a')).toMatchObject({
    artist: 'Anon',
    slides: [{ id: 'a-0', label: 'Verse 1', lines: ['Words of a'] }, { label: 'Chorus' }],
    sections: [{ kind: 'verse' }, { kind: 'chorus' }],
  })
  expect(repo.getSong('long')?.title).toHaveLength(300)
  expect(JSON.stringify(repo.getSong('long'))).not.toContain('beyond')
  expect(repo.getSong('endless')?.slides).toHaveLength(2000)
  expect(repo.getSong('odd')?.slides).toMatchObject([{ lines: ['Sung'] }])
})

test('plans are listed by date and title, read back in order, replaced and removed', () => {
  const { sync } = setUp()
  const event = { id: 'e', title: 'Easter', startAt: at(0) }
  const items = [
    { order: 2, durationMin: 1.5 },
    { order: 1, songId: '?' },
    { order: 3, durationMin: 4 },
  ]
  // `z` has its items out of order, `b` an unusable event id, `past` an early date, and `bad` an
  // item whose order is not a number.
  const seen = sync.applyPlanPage(
    'c',
    page([
      cloudPlan('z', items, { event }),
      cloudPlan('b', [], { event: { ...event, id: '?' } }),
      cloudPlan('past', [], { serviceDate: at(0) }),
      cloudPlan('bad', [{}, { order: Number.NaN }]),
    ]),
  )
  // One bad item rules out the whole plan, so `bad` is not answered. `past` is, although the list
  // below starts at a later date.
  expect(seen).toEqual(['z', 'b', 'past'])
  expect(sync.listPlans('c', at(1))).toMatchObject([
    { id: 'b', eventTitle: null, itemCount: 0 },
    { id: 'z', eventTitle: 'Easter', itemCount: 3 },
  ])
  // Items are sorted by the order sent, 2, 1, 3, and numbered anew from 0, so `i1` comes first.
  // The song id `?` and the duration 1.5 become null, while 4 is kept.
  expect(sync.getPlan('c', 'z')?.items).toMatchObject([
    { id: 'i1', order: 0, songId: null },
    { id: 'i0', order: 1, durationMin: null },
    { id: 'i2', order: 2, durationMin: 4 },
  ])

  // The new version has one item and no event. The three old items and the event title must go
  // with the old version, and the tombstone removes `b`.
  sync.applyPlanPage(
    'c',
    page([cloudPlan('z', [{}], { updatedAt: at(1), title: 'New' })], [tombstone('b', 0)]),
  )
  expect(sync.listPlans('c', at(1))).toMatchObject([{ title: 'New', eventTitle: null, itemCount: 1 }])
})

test('a page that fails is undone with its cursor', () => {
  const { sync, applySongs } = setUp()
  // Gives the songs their sync time. A time left behind by the failed plan page would then be the
  // second one, and `lastSyncedAt` would no longer be null.
  applySongs([])
  const twice = cloudPlan('twice', [{ id: 'i' }, { id: 'i' }])
  // The plan `good` comes first in the page and has nothing wrong with it, yet it must be undone
  // together with `twice`, whose two items share an id.
  expect(() => sync.applyPlanPage('c', page([cloudPlan('good'), twice]))).toThrow('UNIQUE')
  expect([idsOf(sync.listPlans('c', '')), sync.getCursor('c', 'plans'), sync.lastSyncedAt('c')]).toEqual([
    [],
    '',
    null,
  ])
})

test.each([
  [cursorAt(at(0), 'é?>>~~'), true],
  [cursorAt('soon', 'a'), false],
  [cursorAt(at(0), 'x'.repeat(200)), false],
  [`${CURSOR}=`, false],
  ['bnVsbA', false],
  ['abcde', false],
])('the cursor %s is kept: %s', (cursor, kept) => {
  const { sync, applySongs } = setUp()
  applySongs([], [], cursor)
  // A refused cursor does not fail the page. It reads back as empty text, as for a scope that has
  // had no page yet.
  expect(sync.getCursor('c', 'songs')).toBe(kept ? cursor : '')
})
