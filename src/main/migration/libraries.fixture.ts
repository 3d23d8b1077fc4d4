// Writes the libraries of other programs into a home folder.
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { DatabaseSync, type SQLInputValue } from 'node:sqlite'
import { candidateLocations } from './locations.ts'

type Row = Record<string, SQLInputValue>

/**
 * The platform is the real one, while all folders lie under `home`, so a search for libraries
 * stays within the test's own folder.
 */
export const foldersIn = (home: string) => ({
  platform: process.platform,
  home,
  appData: join(home, '.config'),
  documents: join(home, 'Documents'),
})

/**
 * Takes the first candidate, so a library written there is found at the first place in the list.
 */
export const openLpDirIn = (home: string): string => candidateLocations(foldersIn(home))[0]?.dir ?? ''

/** By their paths under `dir`. */
export function writeFiles(dir: string, files: Record<string, string | Uint8Array>): void {
  for (const [name, content] of Object.entries(files)) {
    // Names may contain folders, which are created on the way.
    mkdirSync(dirname(join(dir, name)), { recursive: true })
    writeFileSync(join(dir, name), content)
  }
}

/** Each table gets the columns of its first row. Answers `file`. */
export function writeDatabase(file: string, tables: Record<string, Row[]>): string {
  mkdirSync(dirname(file), { recursive: true })
  // `using` closes the database when the function ends, so the caller gets the path of a finished
  // file.
  using db = new DatabaseSync(file)
  // One transaction for everything, or SQLite would commit after each insert.
  db.exec('BEGIN')
  for (const [table, rows] of Object.entries(tables)) {
    // A table needs at least one row: without columns the statement below would be no valid SQL.
    // Names go into it unquoted, so they have to be plain identifiers.
    const columns = Object.keys(rows[0] ?? {})
    db.exec(`CREATE TABLE ${table} (${columns.join()})`)
    const insert = db.prepare(`INSERT INTO ${table} VALUES (${columns.map(() => '?').join()})`)
    // Values follow the order of the columns, not that of the row's own keys. A key the row lacks
    // becomes null, and one that the first row did not have is left out.
    for (const row of rows) insert.run(...columns.map((column) => row[column] ?? null))
  }
  db.exec('COMMIT')
  return file
}

/** Each verse is its name, such as "v1" or "v1 it" for a translation, and its text. */
export function songXml(...verses: [name: string, text: string][]): string {
  const elements = verses.map(([name, text]) => {
    // "v1 it" gives type "v", label "1" and language "it"; plain "v1" gives an empty language. The
    // type is a single letter. The text goes in unescaped, so it must not contain the end mark of
    // a CDATA section.
    const [label, lang = ''] = name.slice(1).split(' ')
    return `<verse type="${name[0]}" label="${label}" lang="${lang}"><![CDATA[${text}]]></verse>`
  })
  return `<?xml version='1.0'?>\n<song version="1.0"><lyrics>${elements.join('')}</lyrics></song>`
}

/**
 * `{ name: 'King James' }` becomes one row with the key "name" and the value "King James". The
 * single verse carries markup inside its text.
 */
export const bibleTables = (metadata: Record<string, string>) => ({
  metadata: Object.entries(metadata).map(([key, value]) => ({ key, value })),
  book: [{ id: 1, book_reference_id: 43, name: 'John' }],
  verse: [{ book_id: 1, chapter: 3, verse: 16, text: 'For God so <i>loved</i> the world' }],
})

/** Two songs, one of them untitled; a Bible and a web Bible; a picture, and one that is gone. */
export function writeOpenLpLibrary(home: string) {
  const dir = openLpDirIn(home)
  // The label "v1" occurs twice with different texts, with a chorus in between.
  const lyrics = songXml(['v1', '[G]Amazing grace'], ['c1', 'Praise Him'], ['v1', 'That saved a wretch'])
  const picture = join(home, 'sky.svg')
  writeFiles(home, { 'sky.svg': '<svg xmlns="http://www.w3.org/2000/svg"/>' })
  // The second song has no verse order, which is stored as null, and its title is a single space.
  // The picture is listed twice, so a reader meets a duplicate as well as a missing file.
  const databases = {
    songs: writeDatabase(join(dir, 'songs', 'songs.sqlite'), {
      songs: [
        { id: 1, title: 'Grace Abounding', lyrics, verse_order: 'v1 c1' },
        { id: 2, title: ' ', lyrics },
      ],
    }),
    bible: writeDatabase(join(dir, 'bibles', 'kjv.sqlite'), bibleTables({ name: 'King James' })),
    webBible: writeDatabase(join(dir, 'bibles', 'web.sqlite'), bibleTables({ Download_Source: 'Online' })),
    images: writeDatabase(join(dir, 'images', 'images.sqlite'), {
      image_filenames: [picture, picture, join(home, 'gone.png')].map((filename) => ({ filename })),
    }),
  }
  return { dir, databases }
}

/**
 * The verse is put in as it stands, so a test can pass markup, or text that breaks the XML.
 */
export const openSongBible = (verse: string): string =>
  `<bible><b n="John"><c n="1"><v n="1">${verse}</v></c></b></bible>`
