/*
 * Times the library database in a temporary folder filled with generated data and returns one row
 * per figure. The default export writes the library, opens it and passes the one repository to
 * measurements that run in turn on the same file. They therefore depend on their order: the Bible
 * is removed again after its row, while the imported songs stay for the rows that follow. The
 * folder is deleted even when a measurement fails.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { backup } from 'node:sqlite'
import { backupDatabase } from '../src/main/db/backup.ts'
import { parseServiceItemsInput } from '../src/main/db/input.ts'
import type { Repository } from '../src/main/db/repository.ts'
import { transaction } from '../src/main/db/sql.ts'
import {
  generateBible,
  generateRunningOrder,
  generateSongs,
  openLibraryIn,
  writeBigLibrary,
} from './big-library.ts'
import { longestStall, median, medianMs, type Row } from './row.ts'

const RUNS = 7

/** The median of runs that each start from the same rows and an empty log. */
async function fromSameState(repo: Repository, undo: () => void, work: () => void): Promise<number> {
  const durations: number[] = []
  for (let run = 0; run < RUNS; run++) {
    undo()
    // Empties the write-ahead log outside the timed part, so that no run pays for pages written by
    // the undo step or an earlier run.
    repo.db.exec('PRAGMA wal_checkpoint(TRUNCATE)')
    durations.push(await medianMs(1, work))
  }
  return median(durations)
}

async function saveBible(repo: Repository): Promise<Row> {
  const bible = generateBible('new')
  // The undo step saves this copy without chapters before each run, so both ways of inserting
  // start from a Bible that has no verses.
  const withoutVerses = { ...bible, books: bible.books.map((book) => ({ ...book, chapters: [] })) }
  const insert = repo.db.prepare('INSERT INTO bible_verses VALUES (?, ?, ?, ?, ?)')
  const insertRaw = () => {
    for (const { short, chapters } of bible.books) {
      chapters.forEach((verses, chapter) => {
        // Indexes count from 0 but the stored numbers from 1: the first verse of the first chapter
        // is stored as 1, 1.
        verses.forEach((text, verse) => insert.run(bible.id, short, chapter + 1, verse + 1, text))
      })
    }
  }
  const undo = () => repo.saveBible(withoutVerses)
  // One transaction around all inserts, as otherwise each of them would commit on its own and the
  // baseline would be far too slow. A raw time of 100 ms sets a limit of 150 ms.
  const raw = await fromSameState(repo, undo, () => transaction(repo.db, insertRaw))
  const value = await fromSameState(repo, undo, () => repo.saveBible(bible))
  repo.deleteBible(bible.id)
  return {
    what: 'save a Bible of 31,000 verses',
    value,
    limit: raw * 1.5,
    baseline: { what: 'raw insert', value: raw },
  }
}

async function measure(repo: Repository, dir: string): Promise<Row[]> {
  const songs = generateSongs()
  const items = generateRunningOrder()
  const deleteSongs = () => repo.db.exec('DELETE FROM songs')
  // The elements are evaluated in order, each await before the next. Songs are deleted before a
  // run and not after it, so the last import leaves 5000 for the listing. The backup's limit is
  // half a frame at 30 fps, about 16.7 ms.
  return [
    await saveBible(repo),
    {
      what: 'check and save a running order of 500 items',
      value: await medianMs(21, () => repo.replaceServiceItems(parseServiceItemsInput(items))),
      limit: 25,
    },
    {
      what: 'import 5000 songs',
      value: await fromSameState(repo, deleteSongs, () => repo.importSongs(songs)),
      limit: 300,
    },
    { what: 'list 5000 songs', value: await medianMs(RUNS, repo.listSongs), limit: 150 },
    {
      what: 'longest stall of the main thread during a backup',
      value: await longestStall(
        () => backupDatabase(repo.db, join(dir, 'backups'), 1),
        () => repo.getAppSettings(),
      ),
      limit: 1000 / 30 / 2,
      baseline: {
        what: "copying over the show's connection",
        value: await longestStall(
          () => backup(repo.db, join(dir, 'copy.sqlite')),
          () => repo.getAppSettings(),
        ),
      },
    },
  ]
}

export default async function library(): Promise<Row[]> {
  const dir = mkdtempSync(join(tmpdir(), 'orvanta-bench-'))
  writeBigLibrary(dir)
  const repo = openLibraryIn(dir)
  try {
    return await measure(repo, dir)
  } finally {
    // The database has to be closed first, because some platforms refuse to delete an open file.
    repo.db.close()
    rmSync(dir, { recursive: true })
  }
}
