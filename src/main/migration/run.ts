/*
 * Carries out one import: the chosen parts of a scanned library are read and handed to the
 * application through the functions in deps. Songs, Bibles and media run one after the other, and
 * each adds to the shared result. A song or Bible already known counts as skipped, an unreadable
 * one as failed, and neither ends the run. Quitting does: it is checked before anything is stored
 * and makes import reject, without undoing what was stored before.
 */
import { readFile } from 'node:fs/promises'
import { basename } from 'node:path'
import { prepareImportedBible } from '#core/bible/prepare.ts'
import { emptyResult, type MigrationPart, type MigrationResult } from '#core/library/migration.ts'
import { PLAYLIST_LIMITS } from '#core/limits.ts'
import { lyricKey } from '#core/songs/chord-sheet.ts'
import type { Song } from '#core/songs/song.ts'
import { decodeSongText } from '#song-formats/decode.ts'
import { SONG_IMPORT_LIMITS } from '../songs/import-limits.ts'
import { parsedToSong } from '../songs/parsed-to-song.ts'
import { fileSize } from '../support/file-size.ts'
import type { MigrationDeps } from './deps.ts'
import { MIGRATION_LIMITS } from './limits.ts'
import { countsOf, type SourceContent } from './sources.ts'

/** Songs of one title are told apart by their first line. */
export const songKey = ({ title, slides }: Pick<Song, 'title' | 'slides'>): string =>
  `${lyricKey(title)}|${lyricKey(slides[0]?.lines[0] ?? '')}`

/** True the first time that it meets a key. */
const isNew = (known: Set<string>, key: string) => !known.has(key) && !!known.add(key)

/** One import of one library. The other program's files are only read. */
export class MigrationRun {
  readonly #deps: MigrationDeps
  readonly #source: SourceContent
  readonly #result = emptyResult()

  constructor(deps: MigrationDeps, source: SourceContent) {
    this.#deps = deps
    this.#source = source
  }

  async import(parts: readonly MigrationPart[]): Promise<MigrationResult> {
    const { unreadable } = this.#source
    const counts = countsOf(this.#source)
    if (parts.includes('songs')) await this.#importSongs()
    if (parts.includes('bibles')) await this.#importBibles()
    if (parts.includes('media')) await this.#importMedia()
    // What the scan could not read was not there to be chosen, and must not pass for imported.
    if (parts.length > 0 && !parts.includes('songs')) this.#result.failed += unreadable.songs
    // These are added when Bibles were chosen too, unlike the songs above, whose failures are
    // counted as they are read. If there were Bibles to choose and they were not chosen, nothing
    // is added.
    if (parts.includes('bibles') || (parts.length > 0 && counts.bibles === 0)) {
      this.#result.failed += unreadable.bibles
    }
    this.#stopWhenQuitting()
    return this.#result
  }

  /** The library is about to close. */
  #stopWhenQuitting(): void {
    if (this.#deps.quitting()) throw new Error('The application is quitting')
  }

  async #importSongs(): Promise<void> {
    const batches = [await this.#readSongsDatabase()]
    const files = this.#source.songFiles.toSorted()
    for (let from = 0; from < files.length; from += SONG_IMPORT_LIMITS.maxFiles) {
      batches.push(await this.#readSongFiles(files.slice(from, from + SONG_IMPORT_LIMITS.maxFiles)))
    }
    // No wait follows, so the list of known songs cannot go stale before the import.
    this.#stopWhenQuitting()

    const known = new Set(this.#deps.listSongs().map(songKey))
    const read = batches.flat()
    // Keys are added as they are met, so of two equal songs the first is kept, and the database
    // comes before the files.
    const fresh = read.filter((song) => isNew(known, songKey(song)))
    this.#result.songsSkipped = read.length - fresh.length
    if (fresh.length > 0) this.#result.songs = this.#deps.importSongs(fresh)
  }

  async #readSongsDatabase(): Promise<Song[]> {
    const file = this.#source.songsDb
    if (!file) return []
    try {
      const labels = this.#deps.labels()
      const parsed = await this.#deps.env.readOpenLp({ kind: 'songs', file })
      // A song whose order is longer than the slides allowed for one playlist item counts as
      // failed.
      const showable = parsed.filter(({ verseOrder }) => verseOrder.length <= PLAYLIST_LIMITS.slidesPerItem)
      this.#result.failed += parsed.length - showable.length
      return showable.map((song) => parsedToSong(song, labels))
    } catch (error) {
      console.error('[migration] OpenLP songs unreadable', error)
      // One failure for the whole database, however many songs it holds; the song files are still
      // read.
      this.#result.failed++
      return []
    }
  }

  async #readSongFiles(paths: string[]): Promise<Song[]> {
    this.#stopWhenQuitting()
    const { songs, issues } = await this.#deps.parseSongFiles(paths)
    const overflowed = issues.some(({ file, problem }) => problem === 'song_limit' && !file)
    if (overflowed && paths.length > 1) {
      // An issue without a file name means that the batch gave too many songs. Its result is
      // discarded and the halves are read anew, 5 files as 3 and 2, until each fits or is a single
      // file. Reading them in turn keeps the order of the songs.
      const half = Math.ceil(paths.length / 2)
      const first = await this.#readSongFiles(paths.slice(0, half))
      return [...first, ...(await this.#readSongFiles(paths.slice(half)))]
    }
    // The issue without a name now stands for the one file that overflowed.
    this.#result.failed += new Set(issues.map(({ file }) => file || basename(paths[0] ?? ''))).size
    return songs
  }

  async #importBibles(): Promise<void> {
    const known = new Set(this.#deps.listBibles().map(({ name }) => lyricKey(name)))
    // Sorted, so that which of two Bibles of one name is kept does not depend on the order of the
    // scan.
    for (const file of this.#source.bibleDbs.toSorted()) {
      const bible = await this.#deps.env
        .readOpenLp({ kind: 'bible', file, name: basename(file, '.sqlite') })
        .catch((error: unknown) => console.error('[migration] OpenLP Bible unreadable', file, error))
      this.#stopWhenQuitting()
      // Null for a file that holds no whole Bible, undefined after a caught error: both count as
      // failed.
      if (!bible) this.#result.failed++
      else if (isNew(known, lyricKey(bible.name))) {
        this.#deps.saveBible(prepareImportedBible(bible))
        this.#result.bibles++
      } else this.#result.biblesSkipped++
    }

    // These go back as text: their formats are read in the operator window.
    for (const path of this.#source.bibleFiles.toSorted()) {
      this.#stopWhenQuitting()
      // A file whose size cannot be found counts as too large.
      const fits = ((await fileSize(path)) ?? Infinity) <= MIGRATION_LIMITS.maxBibleFileBytes
      const bytes = fits && (await readFile(path).catch(() => null))
      if (bytes) this.#result.bibleFiles.push({ name: basename(path), content: decodeSongText(bytes) })
      else this.#result.failed++
    }
  }

  async #importMedia(): Promise<void> {
    for (const { path } of this.#source.mediaFiles) {
      this.#stopWhenQuitting()
      // A file that is refused is counted, and the loop goes on with the next.
      await this.#deps.registerMedia(path).then(
        () => this.#result.media++,
        () => this.#result.failed++,
      )
    }
  }
}
