/*
 * Times the migration from other programs on libraries generated in one temporary home: importing
 * songs, scanning for sources, reading a Bible and finding media paths in settings. The rows must
 * be measured in the order given, because the song row writes the database that the scan row then
 * locks. Sources are read through a worker started from the environment, and most rows carry the
 * bare cost of the underlying work as their baseline.
 */
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { ENGLISH_LABELS } from '#core/songs/section-labels.ts'
import { removeDir, temporaryDir } from '../e2e/program.ts'
import {
  foldersIn,
  openLpDirIn,
  songXml,
  writeDatabase,
  writeFiles,
} from '../src/main/migration/libraries.fixture.ts'
import { readOpenLpBible } from '../src/main/migration/openlp/bible.ts'
import { readDatabase } from '../src/main/migration/openlp/database.ts'
import { mediaPathsInSettings } from '../src/main/migration/openlp/media-paths.ts'
import { openLpReader } from '../src/main/migration/openlp/off-thread.ts'
import { MigrationRun } from '../src/main/migration/run.ts'
import { detectSources } from '../src/main/migration/sources.ts'
import { generateBible, generateSongs, openLibraryIn } from './big-library.ts'
import { startWorker } from './built-worker.ts'
import { longestStall, medianMs, type Row } from './row.ts'

const envIn = (home: string) => ({ ...foldersIn(home), readOpenLp: openLpReader(startWorker) })

/**
 * Stands in for every dependency that importing songs should not touch. A call to it throws and so
 * ends the benchmark instead of distorting the figure.
 */
function unused(): never {
  throw new Error('Only songs of a database are measured')
}

async function songsRow(home: string, songsDb: string): Promise<Row> {
  const songs = generateSongs()
  const rows = songs.map(({ title, slides }, id) => {
    // The slides become verses tagged v1, v2 and so on, each with its lines joined by line breaks.
    const verses = slides.map(({ lines }, index): [string, string] => [`v${index + 1}`, lines.join('\n')])
    return { id, title, lyrics: songXml(...verses) }
  })
  writeDatabase(songsDb, { songs: rows })
  const env = envIn(home)
  // At this point the home holds only the song database just written, so the first source found is
  // the one to import.
  const [source] = await detectSources(env)
  const repo = openLibraryIn(home)
  const deps = {
    env,
    listSongs: () => repo.listSongs(),
    importSongs: (batch: typeof songs) => repo.importSongs(batch),
    labels: () => ENGLISH_LABELS,
    quitting: () => false,
    listBibles: unused,
    saveBible: unused,
    registerMedia: unused,
    parseSongFiles: unused,
    isLive: unused,
    getSeen: unused,
    setSeen: unused,
  }
  // Timed once, because a second import would meet the songs of the first. The baseline stores the
  // same songs directly, without reading them from the other database.
  const value = await medianMs(1, () => new MigrationRun(deps, source!).import(['songs']))
  const baseline = { what: 'storing them', value: await medianMs(1, () => repo.importSongs(songs)) }
  repo.db.close()
  return { what: 'migrate 5000 OpenLP songs', value, limit: 3000, baseline }
}

async function scanRow(home: string, songsDb: string): Promise<Row> {
  // The files are empty, so the scan is measured by their number and not by their size.
  const files = Array.from({ length: 20_000 }, (_, index) => [`Song ${index}`, ''] as const)
  writeFiles(join(home, 'Documents', 'OpenSong', 'Songs'), Object.fromEntries(files))
  using otherProgram = new DatabaseSync(songsDb)
  // Holds the lock from a second connection, as another running program could. The lock lasts
  // until both scans are done, since the connection is closed only when the function returns.
  otherProgram.exec('BEGIN EXCLUSIVE')
  return {
    what: 'longest stall of a scan (20,000 files, a locked database)',
    value: await longestStall(() => detectSources(envIn(home))),
    limit: 16,
    baseline: {
      what: 'an empty home',
      value: await longestStall(() => detectSources(envIn(join(home, 'none')))),
    },
  }
}

async function bibleRow(dir: string): Promise<Row> {
  const { books } = generateBible('a')
  // Ids are indexes plus 1, and the verses use the same rule for their book: the first book has id
  // 1 and its verses book_id 1.
  const file = writeDatabase(join(dir, 'bible.sqlite'), {
    book: books.map(({ name }, index) => ({ id: index + 1, name })),
    verse: books.flatMap(({ chapters }, book) =>
      chapters.flatMap((verses, chapter) =>
        verses.map((text, verse) => ({ book_id: book + 1, chapter: chapter + 1, verse: verse + 1, text })),
      ),
    ),
  })
  // Goes through the same way of opening the database as the real reader, so the difference is the
  // work of building the Bible. A selection of 40 ms allows 80 ms.
  const select = await medianMs(7, () => readDatabase(file, (db) => db.prepare('SELECT * FROM verse').all()))
  return {
    what: 'read an OpenLP Bible of 31,000 verses',
    value: await medianMs(7, () => readOpenLpBible(file, 'a')),
    limit: select * 2,
    baseline: { what: 'selecting all rows', value: select },
  }
}

async function settingsRow(): Promise<Row> {
  // Puts 4200 paths with an unwanted extension in front of the only wanted one, all on one line.
  // That punishes a search that starts over at each path.
  const line = `${'/some/folder/notes.txt, '.repeat(4200)}/videos/loop.mov\n`
  // A line has 100,817 characters, so 84 of them are needed to reach 8,388,608.
  const text = line.repeat(Math.ceil(2 ** 23 / line.length))
  return {
    what: 'paths in 8 MiB of settings',
    value: await medianMs(5, () => mediaPathsInSettings(text, ['mp4', 'mov'])),
    limit: 200,
    baseline: { what: 'finding the extensions', value: await medianMs(5, () => text.match(/\.(mp4|mov)/gi)) },
  }
}

export default async function migration(): Promise<Row[]> {
  const home = temporaryDir()
  const songsDb = join(openLpDirIn(home), 'songs', 'songs.sqlite')
  try {
    return [
      await songsRow(home, songsDb),
      await scanRow(home, songsDb),
      await bibleRow(home),
      await settingsRow(),
    ]
  } finally {
    removeDir(home)
  }
}
