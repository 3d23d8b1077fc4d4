/*
 * Runs backups of real SQLite libraries in temporary directories and checks which files are left
 * afterwards. The first tests go through `backupDatabase`, which copies, verifies, names and
 * prunes in one go; the last calls `pruneBackups` alone on empty files. Expected names are built
 * with `stamp` or written out, because retention goes by the name and not by the file's own time.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { expect, onTestFinished, test, vi } from 'vitest'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { pruneBackups } from './backup-retention.ts'
import { backupDatabase, stamp } from './backup.ts'
import { openTestLibrary, song } from './library.fixture.ts'

function withFiles(names: string[], dir = temporaryDirectory()): string {
  mkdirSync(dir, { recursive: true })
  for (const name of names) writeFileSync(join(dir, name), '')
  return dir
}

test('overlapping copies of one second are each whole, stand alone and clear away partial ones', async () => {
  // Month 9 is October. Without fake timers only the date stands still, so both copies get the
  // same stamp while the asynchronous work goes on.
  vi.setSystemTime(new Date(2026, 9, 25, 2, 30, 5))
  onTestFinished(() => void vi.useRealTimers())
  const { db, repo, backups } = openTestLibrary()
  const partial = 'orvanta-20261001-100000.sqlite.12.34.ab.tmp'
  withFiles(
    [partial, `${partial}-journal`, 'pre-migration-v3-20261001-100000.sqlite.tmp', 'mine.tmp'],
    backups,
  )
  repo.upsertSong(song('backed-up'))

  const paths = await Promise.all([backupDatabase(db, backups), backupDatabase(db, backups)])
  const names = ['orvanta-20261025-023005.sqlite', 'orvanta-20261025-023005-1.sqlite']
  expect(paths.map((path) => basename(path))).toEqual(names)
  for (const path of paths) {
    const copy = new DatabaseSync(path, { readOnly: true })
    expect(copy.prepare('SELECT title FROM songs').all()).toEqual([{ title: 'backed-up' }])
    // The mode "delete" shows that the header was taken out of WAL, so the copy needs no companion
    // files.
    expect(copy.prepare('PRAGMA journal_mode').get()).toEqual({ journal_mode: 'delete' })
    copy.close()
  }
  expect(readdirSync(backups).toSorted()).toEqual(['mine.tmp', ...names].toSorted())
  // Both copies share a day and a week, so with `keep` 1 a single one survives. The suffix
  // decides: -1 is newer than the name without one.
  expect(await pruneBackups(backups, 1)).toEqual([names[0]])
})

test('a failed copy leaves no file, prunes nothing and does not stop the next', async () => {
  const { db, backups } = openTestLibrary()
  const old = ['orvanta-20260101-100000.sqlite', 'orvanta-20260101-110000.sqlite']
  withFiles(old, backups)
  const damaged = join(temporaryDirectory(), 'damaged.sqlite')
  const broken = new DatabaseSync(damaged)
  // The connection is already open, so it still answers the file's location; the failure comes
  // from copying these bytes.
  writeFileSync(damaged, 'no database'.repeat(100))

  await expect(backupDatabase(broken, backups, 1)).rejects.toThrow(Error)
  broken.close()
  // On a closed connection even asking for the location throws, before the directory is touched.
  await expect(backupDatabase(broken, backups, 1)).rejects.toThrow('not open')
  expect(readdirSync(backups)).toEqual(old)

  const made = await backupDatabase(db, backups, 1)
  // Now pruning runs: the 11:00 copy stays as the newest of its day, and the 10:00 one goes.
  expect(readdirSync(backups)).toEqual([old[1], basename(made)])
})

test('the copy of a damaged library is set aside and pushes no good one out', async () => {
  const { db, dir, backups, repo } = openTestLibrary()
  const good = ['orvanta-20260101-100000.sqlite', 'orvanta-20260101-110000.sqlite']
  withFiles(good, backups)
  repo.upsertSong(song('lost'))
  const page = db.prepare("SELECT pgoffset, pgsize FROM dbstat WHERE name = 'songs'").get()
  // Closed before the file is edited as bytes, so that no open connection holds pages or a WAL of
  // its own.
  db.close()
  const file = join(dir, 'orvanta.sqlite')
  const start = Number(page?.pgoffset)
  // Blanks one whole page of the songs table: with offset 8192 and size 4096, bytes 8192 to 12287.
  writeFileSync(file, readFileSync(file).fill(0, start, start + Number(page?.pgsize)))

  await expect(backupDatabase(openTestLibrary(dir).db, backups, 1)).rejects.toThrow('The library is damaged')
  // With `keep` 1 a pruning would have removed the older good copy, but the error is thrown before
  // it.
  expect(readdirSync(backups)).toEqual([...good, 'orvanta-damaged.sqlite'])
})

test('a copy outlives its own pruning when the clock was set back', async () => {
  const { db, backups } = openTestLibrary()
  // Seventy days fill the 24 latest, 14 days and 8 weeks with newer names, so only `justMade`
  // saves the new copy.
  withFiles(
    Array.from({ length: 70 }, (_, day) => `orvanta-${stamp(new Date(2999, 0, day))}.sqlite`),
    backups,
  )
  expect(existsSync(await backupDatabase(db, backups))).toBe(true)
})

/**
 * Days below 1 roll back into earlier months: 10 days back at hour 4 is 27 September, 14:00.
 */
const copyName = (daysBack: number, hour: number) =>
  `orvanta-${stamp(new Date(2026, 9, 7 - daysBack, 10 + hour))}.sqlite`

test('retention keeps the latest hours, then one copy a day, then one a week', async () => {
  // The newest day is a Wednesday: its week and the next two are already kept for their days.
  const all = Array.from({ length: 600 }, (_, index) => copyName(Math.floor(index / 5), 4 - (index % 5)))
  const others = ['notes.txt', 'pre-migration-v1-20200101-000000.sqlite']
  const dir = withFiles([...all, ...others])
  // The 24 latest, at five a day, reach into day 4. Of the 14 days kept, 5 to 13 remain to be
  // added.
  const days = [5, 6, 7, 8, 9, 10, 11, 12, 13]
  // Three of the eight weeks are covered already; the other five give their newest day, a Sunday.
  // That makes 24 + 9 + 5 = 38 copies.
  const sundays = [17, 24, 31, 38, 45]
  const kept = [...all.slice(0, 24), ...[...days, ...sundays].map((daysBack) => copyName(daysBack, 4))]

  expect(await pruneBackups(dir)).toHaveLength(600 - 38)
  expect(readdirSync(dir).toSorted()).toEqual([...kept, ...others].toSorted())
  expect(await pruneBackups(join(dir, 'missing'))).toEqual([])
})
