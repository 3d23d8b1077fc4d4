/*
 * Kills a process that writes to a library and checks that what it reported as saved is still
 * there. Each round builds a library of schema version 1, kills the writer once around the upgrade
 * and once amid saves and backups, then reopens the folder and compares it with the last reported
 * number.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { globSync } from 'node:fs'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { DatabaseSync } from 'node:sqlite'
import { expect, test } from 'vitest'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { openDatabase } from './database.ts'
import { FIRST_SCHEMA } from './first-schema.ts'
import { openTestLibrary } from './library.fixture.ts'

/** Set `KILL_ROUNDS` to some hundreds after a change to transactions, migrations or backups. */
const ROUNDS = Number(process.env.KILL_ROUNDS ?? 3)

/** Enough that the copy before the upgrade and the rebuilding of their table take a while. */
const MEDIA_ROWS = 10_000

/**
 * Version 1 makes the writer skip the first script and, since it is above 0, copy the library
 * before upgrading it.
 */
function firstVersionLibrary(): string {
  const dir = temporaryDirectory()
  const db = openDatabase(join(dir, 'orvanta.sqlite'))
  db.exec(`${FIRST_SCHEMA} PRAGMA user_version = 1;
    WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n LIMIT ${MEDIA_ROWS})
    INSERT INTO media SELECT printf('%064x', i), 'png', 'image', 'a.png', 1, 't' FROM n`)
  db.close()
  return dir
}

/** Kills the writer some time after it reported `rounds`, and answers the last round that it reported. */
async function killAfter(dir: string, rounds: number, withinMs: number): Promise<number> {
  const script = join(import.meta.dirname, 'endless-writer.fixture.ts')
  const writer = spawn(process.execPath, ['--no-warnings', script, dir], {
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  // Listens before the output is read, because a close event that fired during the loop would be
  // missed and awaited forever.
  const closed = once(writer, 'close')
  const reported: string[] = []
  for await (const line of createInterface(writer.stdout)) {
    // The writer prints 0 first, so `rounds` = 2 starts the timer at the third line, and the
    // equality starts it only once.
    if (reported.push(line) === rounds + 1) setTimeout(() => writer.kill('SIGKILL'), Math.random() * withinMs)
  }
  await closed
  expect(writer.killed, 'the writer ended by itself').toBe(true)
  return Number(reported.at(-1))
}

function expectIntact(db: DatabaseSync): void {
  expect(db.prepare('PRAGMA integrity_check').all()).toEqual([{ integrity_check: 'ok' }])
  expect(db.prepare('SELECT COUNT(*) AS count FROM media').get()?.count).toBe(MEDIA_ROWS)
}

test.each(Array.from({ length: ROUNDS }, (_, round) => round))(
  'a killed program loses nothing (%i)',
  async () => {
    const dir = firstVersionLibrary()
    await killAfter(dir, 0, 50)
    const saved = await killAfter(dir, 2, 150)

    const { db, repo, backups } = openTestLibrary(dir)
    expectIntact(db)
    // A round may be saved but killed before it is reported, so there can be more songs than
    // `saved`.
    expect(repo.listSongs().length).toBeGreaterThanOrEqual(saved)
    const titles = repo.listServiceItems().map(({ title }) => title)
    expect(titles).toEqual(Array(100).fill(titles[0]))
    const bible = repo.loadBible('b')
    expect(bible?.books[0]?.chapters).toEqual([Array(1000).fill(bible?.name)])
    // The two may differ: killed between the saves of round 8, the items say 8 and the Bible 7,
    // with 7 reported.
    expect(Math.min(Number(titles[0]), Number(bible?.name))).toBeGreaterThanOrEqual(saved)

    for (const file of globSync('*.sqlite', { cwd: backups })) {
      const copy = new DatabaseSync(join(backups, file), { readOnly: true })
      expectIntact(copy)
      copy.close()
    }
  },
)
