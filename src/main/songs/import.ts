/*
 * Turns picked files into songs in two steps: `readSongFiles` loads them within the size limits,
 * and `importSongFiles` parses them and converts what it finds. A file that cannot be used travels
 * on as an entry without data, so it ends as an issue in the result and the others still go
 * through. `runSongImport` joins both steps, with section labels in the language of the job.
 */
import { randomUUID } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { basename } from 'node:path'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import type { Locale } from '#core/locale.ts'
import type { SongImportResult } from '#core/songs/import-result.ts'
import { ENGLISH_LABELS, songSectionLabels } from '#core/songs/section-labels.ts'
import { translator } from '#i18n/index.ts'
import { parseFile } from '#song-formats/parse-file.ts'
import { fileSize } from '../support/file-size.ts'
import { SONG_IMPORT_LIMITS } from './import-limits.ts'
import { parsedToSong } from './parsed-to-song.ts'

const { maxFiles, maxFileBytes, maxTotalBytes, maxSongs, archive } = SONG_IMPORT_LIMITS

export interface SongFileInput {
  /** Without its directory: no path reaches a page. */
  name: string
  data: Uint8Array | null
  /**
   * Set only where `data` is null; if it is left out there, the file counts as unreadable.
   */
  problem?: 'too_large' | 'unreadable'
}

export interface SongImportJob {
  paths: string[]
  locale: Locale
}

/** Takes one path more than is imported, by which `importSongFiles` knows that the pick was too long. */
export async function readSongFiles(paths: readonly string[]): Promise<SongFileInput[]> {
  const files: SongFileInput[] = []
  let budget: number = maxTotalBytes
  for (const path of paths.slice(0, maxFiles + 1)) {
    const name = basename(path)
    const size = await fileSize(path)
    // A file that is too large leaves the budget alone, so a smaller one after it can still be
    // read.
    if (size !== null && size > Math.min(maxFileBytes, budget)) {
      files.push({ name, data: null, problem: 'too_large' })
      continue
    }
    budget -= size ?? 0
    // The file can disappear or be locked after its size was taken, which must not fail the whole
    // import.
    const data = size === null ? null : await readFile(path).catch(() => null)
    // An empty file has a buffer of length zero, which is truthy, so it goes on to the parser.
    files.push(data ? { name, data } : { name, data, problem: 'unreadable' })
  }
  return files
}

export async function importSongFiles(
  files: readonly SongFileInput[],
  labels = ENGLISH_LABELS,
  makeId: () => string = randomUUID,
): Promise<SongImportResult> {
  const { songs, issues }: SongImportResult = { songs: [], issues: [] }
  let limitHit = files.length > maxFiles

  for (const { name, data, problem = 'unreadable' } of files.slice(0, maxFiles)) {
    if (!data) {
      issues.push({ file: name, problem })
      continue
    }
    const file = await parseFile(name, data, archive)
    for (const issue of file.issues) issues.push(issue)
    for (const parsed of file.songs) {
      // Tested before a song is added, so song 2001 sets the flag and song 2000 does not. The
      // break leaves this file only: later ones are still parsed and their issues kept.
      if (songs.length === maxSongs) {
        limitHit = true
        break
      }
      const song = parsedToSong(parsed, labels, makeId())
      // Songs refused here do not count towards `maxSongs`.
      if (song.slides.length === 0) issues.push({ file: parsed.sourceFile, problem: 'empty_file' })
      // The library would drop it without a word.
      else if (song.slides.length > PLAYLIST_LIMITS.slidesPerItem) {
        issues.push({ file: parsed.sourceFile, problem: 'too_large' })
      } else songs.push(song)
    }
  }
  // Reported once, with no file name, as it concerns the whole pick.
  if (limitHit) issues.push({ file: '', problem: 'song_limit' })
  return { songs, issues }
}

export async function runSongImport({ paths, locale }: SongImportJob): Promise<SongImportResult> {
  return importSongFiles(await readSongFiles(paths), songSectionLabels(translator(locale)))
}
