import { BIBLE_NAME_MAX, type BibleData, type BibleFile } from '#core/bible/bible.ts'
import { FALLBACK_BIBLE_NAMES } from '#core/bible/formats/read-bible.ts'
import { defaultAbbreviation } from '#core/bible/new-bible.ts'
import {
  MIGRATION_PARTS,
  type MigrationPart,
  type MigrationResult,
  type MigrationSource,
} from '#core/library/migration.ts'
import { isOneOf } from '#core/parse.ts'
import { lyricKey } from '#core/songs/chord-sheet.ts'
import { loadMedia } from '../../store/media.ts'
import { bibleListChanged } from '../../store/panels.ts'
import { reloadSongs } from '../../store/songs.ts'
import { readBibleFiles } from '../bible/read-bible-files.ts'

export type MigrationSummary = Record<MigrationPart | 'skipped' | 'failed', number>

const RELOADS = { songs: reloadSongs, bibles: bibleListChanged, media: loadMedia }

/** Bibles are told apart by name, so those without one of their own are named after their files. */
function named(bible: BibleData, fileName: string): BibleData {
  if (!isOneOf(Object.values(FALLBACK_BIBLE_NAMES), bible.name)) return bible
  // "Luther 1912.1" and "St. John" have no extension.
  const name = fileName.replace(/\.[a-z]\w{1,3}$/i, '').slice(0, BIBLE_NAME_MAX)
  return { ...bible, name, abbreviation: defaultAbbreviation(name) }
}

/** Empties `files` as it goes: each text may be 60 MiB. */
async function storeBibleFiles(files: BibleFile[], summary: MigrationSummary): Promise<void> {
  const known = new Set((await window.api.getBibleList()).map(({ name }) => lyricKey(name)))
  for (let file = files.shift(); file; file = files.shift()) {
    const read = await readBibleFiles([file])
    const bible = read && named(read, file.name)
    if (!bible) summary.failed++
    else if (known.has(lyricKey(bible.name))) summary.skipped++
    else {
      known.add(lyricKey(bible.name))
      await window.api.saveBible(bible)
      summary.bibles++
    }
  }
}

/** Goes on to its end whether or not its card is still shown. */
export async function runMigration(
  source: MigrationSource,
  parts: MigrationPart[],
): Promise<MigrationResult & { summary: MigrationSummary }> {
  // A run that fails may have stored some of whatever was asked for.
  let changed = parts
  try {
    const result = await window.api.migrationRun({ sourceId: source.id, parts })
    const { songs, bibles, media, failed, songsSkipped, biblesSkipped, bibleFiles } = result
    const summary = { songs, bibles, media, failed, skipped: songsSkipped + biblesSkipped }
    if (bibleFiles.length > 0) await storeBibleFiles(bibleFiles, summary)
    changed = MIGRATION_PARTS.filter((part) => summary[part] > 0)
    return { ...result, summary }
  } finally {
    for (const part of changed) void RELOADS[part]()
  }
}
