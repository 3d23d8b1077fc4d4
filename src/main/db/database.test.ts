/*
 * Opens real library files at different schema versions and checks what opening makes of them.
 * `directoryAtVersion` builds an old library by running the raw migrations up to a version, and
 * `openTestLibrary` then takes it through the normal path of copy and upgrade. Other cases make
 * the opening fail and check that the file and its directory stay as they were. The last ones
 * cover nested transactions, which the upgrades and the repository depend on.
 */
import { spawnSync } from 'node:child_process'
import { chmodSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect, test } from 'vitest'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { migrate, openDatabase } from './database.ts'
import { openTestLibrary } from './library.fixture.ts'
import { MIGRATIONS } from './migrations.ts'
import { transaction } from './sql.ts'

const HASH = 'a'.repeat(64)

/**
 * These inserts name few columns, so they fit only the tables of the first migration. They must
 * run straight after it, and each later migration has to carry the rows along.
 */
const FIRST_ROWS = `
  INSERT INTO songs (id, title, created_at, local_updated_at) VALUES ('a', 'Old', 't', 't');
  INSERT INTO playlists VALUES ('current', 'Service', NULL, 't', 't');
  INSERT INTO service_items VALUES ('i', 'current', 0, 'song', 'Old', 'a', NULL, '[]');
  INSERT INTO bibles VALUES ('b', 'Old', 'O', NULL, NULL, 't');
  INSERT INTO bible_books VALUES ('b', 0, 'Gen', 'Genesis', 'Gn', 1);
  INSERT INTO bible_verses VALUES ('b', 'Gen', 1, 1, 'Light');
  INSERT INTO media VALUES ('${HASH}', 'mp4', 'video', 'old.mp4', 1, 't');
  INSERT INTO remote_devices VALUES ('d', 'Phone', 'hash', 't', NULL, NULL, NULL);`

function directoryAtVersion(version: number, more = ''): string {
  const dir = temporaryDirectory()
  const db = openDatabase(join(dir, 'orvanta.sqlite'))
  // `more` runs last, on the finished schema of that version. For version 15 the slice simply ends
  // with the list, so only the number is newer than the app.
  db.exec([MIGRATIONS[0], FIRST_ROWS, ...MIGRATIONS.slice(1, version), more].join(''))
  // The migrations run here as plain SQL, so the version has to be set by hand.
  db.exec(`PRAGMA user_version = ${version}`)
  db.close()
  return dir
}

const versionOf = (db: DatabaseSync) => db.prepare('PRAGMA user_version').get()?.user_version
const schemaOf = (db: DatabaseSync) => db.prepare('SELECT name, sql FROM sqlite_schema ORDER BY name').all()

test('a new library is made without a copy, even where its directory is missing', () => {
  const { db, dir, migration } = openTestLibrary(join(temporaryDirectory(), 'new'))
  expect(migration).toEqual({ from: 0, to: 14 })
  expect(db.prepare("SELECT name FROM sqlite_schema WHERE type = 'table'").all()).toHaveLength(23)
  expect(readdirSync(dir)).not.toContain('backups')
})

test('the schema is the one that released libraries have', () => {
  // SQLite keeps no SQL text for the indexes it makes by itself, so those rows are left out.
  const dump = schemaOf(openTestLibrary().db).flatMap(({ sql }) => (typeof sql === 'string' ? `${sql};` : []))
  const released = readFileSync(new URL('schema.fixture.sql', import.meta.url), 'utf8')
  // Compared word by word: line breaks and indentation may differ, the statements and their order
  // may not.
  expect(dump.join('\n').split(/\s+/)).toEqual(released.trim().split(/\s+/))
})

test('a read-only library is refused by name, before anything is left beside it', () => {
  const dir = directoryAtVersion(14)
  const file = join(dir, 'orvanta.sqlite')
  // Anyone may create files in the directory, so the refusal can only come from the mode of the
  // library file, and a stray companion file would show up below.
  chmodSync(dir, 0o777)
  chmodSync(file, 0o444)
  // In a process of its own, which can give up being root: root may write anything.
  const script = `
    const { openDatabase } = await import(${JSON.stringify(new URL('database.ts', import.meta.url))})
    if (process.getuid?.() === 0) process.setuid(65534)
    openDatabase(process.argv[1])`
  const { stderr } = spawnSync(process.execPath, ['--input-type=module', '-e', script, file], {
    encoding: 'utf8',
  })
  expect(stderr).toContain(`access '${file}'`)
  expect(readdirSync(dir)).toEqual(['orvanta.sqlite'])
})

// Versions 1 to 13, that is, each one older than the current 14.
test.each(Array.from({ length: 13 }, (_, index) => index + 1))(
  'version %i is copied once and upgraded whole',
  (from) => {
    const { db, dir, backups, migration, repo } = openTestLibrary(directoryAtVersion(from))
    expect(migration).toEqual({ from, to: 14 })
    // Names and SQL text must both match those of a new library, so an upgrade may not end in a
    // table that is merely equivalent.
    expect(schemaOf(db)).toEqual(schemaOf(openTestLibrary().db))
    expect(db.prepare('PRAGMA foreign_key_check').all()).toEqual([])
    expect(repo.listSongs()).toEqual([{ id: 'a', title: 'Old', slides: [] }])
    expect(repo.listServiceItems()).toEqual([
      { id: 'i', type: 'song', title: 'Old', songId: 'a', slides: [] },
    ])
    expect(repo.loadBible('b')?.books[0]?.chapters).toEqual([['Light']])
    expect(repo.getMedia(HASH)).toMatchObject({ kind: 'video', originalName: 'old.mp4' })
    // The device was stored before it had a scope, and the upgrade must give it this one.
    expect(repo.listDevices()).toMatchObject([{ id: 'd', scope: 'control' }])

    db.close()
    // The second opening finds nothing to upgrade and so must not add another copy.
    expect(openTestLibrary(dir).migration).toEqual({ from: 14, to: 14 })
    // `join` gives the bare name while there is a single copy. With two, the path would name no
    // file and opening it would fail.
    const copy = new DatabaseSync(join(backups, readdirSync(backups).join()), { readOnly: true })
    // The copy still has the old version, so it was taken before the first migration ran.
    expect(versionOf(copy)).toBe(from)
    expect(readdirSync(backups)).toEqual([
      expect.stringMatching(`^pre-migration-v${from}-\\d{8}-\\d{6}\\.sqlite$`),
    ])
    copy.close()
  },
)

test('a library of a newer release and a foreign file are refused and left as they are', () => {
  const dir = directoryAtVersion(15)
  const file = join(dir, 'orvanta.sqlite')
  const before = readFileSync(file)
  expect(() => openTestLibrary(dir)).toThrow(
    'Database schema v15 is newer than this app (v14). Update the app.',
  )
  expect(readFileSync(file).equals(before)).toBe(true)

  writeFileSync(file, 'a shopping list'.repeat(100))
  expect(() => openTestLibrary(dir)).toThrow('not a database')
  // Neither refusal has made a `backups` directory or a journal.
  expect(readdirSync(dir)).toEqual(['orvanta.sqlite'])
})

test('nothing is upgraded without its copy, and a migration that fails half-way leaves no trace', () => {
  // The extra table takes a name that a later migration wants to create, which makes that
  // migration fail.
  const dir = directoryAtVersion(7, 'CREATE TABLE song_usage (in_the_way);')
  // A plain file where the directory should be makes `mkdirSync` throw, so the copy fails before
  // any migration starts.
  writeFileSync(join(dir, 'backups'), '')
  expect(() => openTestLibrary(dir)).toThrow('EEXIST')

  const db = openDatabase(join(dir, 'orvanta.sqlite'))
  expect(versionOf(db)).toBe(7)
  expect(() => migrate(db)).toThrow('song_usage already exists')
  // Each migration commits by itself: the step from 7 to 8 stays, and the one after it is rolled
  // back when it meets the existing table.
  expect(versionOf(db)).toBe(8)
  expect(() => db.exec('SELECT options_json FROM service_items')).toThrow('no such column')
  db.close()
})

// Each row holds an accepted value, a refused one and a statement with one placeholder for either.
test.each([
  ['audio', 'doc', `INSERT INTO media VALUES ('h', 'e', ?, 'n', 1, 't')`],
  ['stage', 'admin', 'UPDATE remote_devices SET scope = ?'],
  ['toTime', 'stopwatch', `INSERT INTO timer_presets VALUES ('t', 'n', ?, 0, NULL, 0)`],
  ['stage', 'lobby', `INSERT INTO message_presets VALUES ('m', 'text', 0, ?)`],
  ['lowerThird', 'hologram', `INSERT INTO outputs VALUES ('o', 0, 'n', ?, NULL, 1, '{}', 't', '{}')`],
])('the tables take %s and refuse %s', (taken, refused, sql) => {
  // Starting from version 1 tests the constraints that the upgrades leave behind, not just those
  // of a new library.
  const statement = openTestLibrary(directoryAtVersion(1)).db.prepare(sql)
  // The refused value goes first and stores nothing. After a successful insert, the same key could
  // fail before the CHECK is seen.
  expect(() => statement.run(refused)).toThrow('CHECK')
  expect(statement.run(taken).changes).toBe(1)
})

test('an inner transaction fails alone, and commits only with the outer one', () => {
  const { db, repo } = openTestLibrary()
  // Answers a function that does the work inside a transaction and then throws, so whatever was
  // written has to be undone.
  const failing = (work: () => void) => () =>
    transaction(db, () => {
      work()
      throw new Error('stop')
    })
  transaction(db, () => {
    repo.setKv('outer', 'kept')
    expect(failing(() => repo.setKv('inner', 'lost'))).toThrow('stop')
  })
  // Here the inner transaction succeeds and the outer one fails, so the inner write must go too
  // and 'outer' keeps its earlier value.
  expect(failing(() => transaction(db, () => repo.setKv('outer', 'lost')))).toThrow('stop')
  expect([repo.getKv('outer'), repo.getKv('inner')]).toEqual(['kept', null])
})

test('a full disk is reported as such, and the library goes on', () => {
  const { db, repo } = openTestLibrary()
  // SQLite does not go below the present size, so this stops the file from growing while its
  // existing pages stay usable.
  db.exec('PRAGMA max_page_count = 1')
  // On a full disk SQLite may roll back the whole transaction by itself. Nested twice, this checks
  // that undoing the inner and outer one afterwards does not hide the first error.
  const tooMuch = () => transaction(db, () => transaction(db, () => repo.setKv('big', 'x'.repeat(100_000))))
  expect(tooMuch).toThrow('disk is full')
  // This fits into the present pages, and it would fail if the transaction before it had been left
  // open.
  transaction(db, () => repo.setKv('small', 'x'))
  expect(repo.getKv('small')).toBe('x')
})
