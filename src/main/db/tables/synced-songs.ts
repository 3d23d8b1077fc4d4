// The church's songs among the library's. `dirty` marks a change made on this computer, which always wins.
import { randomUUID } from 'node:crypto'
import type { OrvantaSong, OrvantaSyncPage, Tombstone } from '#core/calvesta/records.ts'
import { shouldApplyRow, shouldApplyTombstone } from '#core/calvesta/sync-rules.ts'
import { asList } from '#core/parse.ts'
import type { Slide } from '#core/slide.ts'
import type { Song } from '#core/songs/song.ts'
import type { SongStructure } from '#core/songs/structure.ts'
import { songStructure } from '#song-formats/cloud-song.ts'
import { now, textCell } from '../cells.ts'
import type { Cell, Sql } from '../sql.ts'
import { nextPosition } from './ordered-list.ts'
import { SONG_COLUMNS, songFromRow, type SongRow } from './songs.ts'

/**
 * Supplied by the caller of writeSongs. The song it gets already has its lyrics and chords capped,
 * and its slides are stored with the row as JSON.
 */
export type SlideMaker = (song: OrvantaSong, structure: SongStructure) => Slide[]

interface SyncedRow {
  id: string
  remote_updated_at: string | null
  dirty: number
}

/**
 * The cells of contentCells are bound by position, so this list and that array must keep the same
 * order and the same length, now 14 each.
 */
const CONTENT_COLUMNS = `title, author, ccli_number, copyright, default_key, tags_json, lyrics, chord_pro,
  slides_json, sections_json, verse_order_json, remote_updated_at, base_json, local_updated_at`
/**
 * Turns each column name into one question mark and keeps the commas, so the slots follow the list
 * when a column is added.
 */
const CONTENT_SLOTS = CONTENT_COLUMNS.replace(/\w+/g, '?')
/**
 * Takes the content cells, then the row's id. It also lifts a deletion mark, but leaves position,
 * created_at and dirty as they are.
 */
const UPDATE = `UPDATE songs SET (${CONTENT_COLUMNS}) = (${CONTENT_SLOTS}), deleted_at = NULL WHERE id = ?`
/**
 * After the content cells come id, position, created_at, church_id and remote_id, in that order; a
 * new row starts out not dirty.
 */
const INSERT = `INSERT INTO songs (${CONTENT_COLUMNS}, id, position, created_at, church_id, remote_id, dirty)
  VALUES (${CONTENT_SLOTS}, ?, ?, ?, ?, ?, 0)`

function contentCells(song: OrvantaSong, makeSlides: SlideMaker, time: string): Cell[] {
  const lyrics = textCell(song.lyrics, 100_000)
  const chordPro = textCell(song.chordPro, 100_000)
  // Structure and slides are made from the capped texts, so they match the stored lyrics and
  // chords. base_json below keeps the song as it arrived.
  const checked = { ...song, lyrics, chordPro }
  const structure = songStructure(checked)
  const tags = asList(song.tags).filter((tag) => typeof tag === 'string')
  return [
    textCell(song.title, 300),
    textCell(song.author, 300),
    textCell(song.ccliNumber, 40),
    textCell(song.copyright, 1000),
    textCell(song.defaultKey, 10),
    JSON.stringify(tags.slice(0, 50)),
    lyrics,
    chordPro,
    JSON.stringify(makeSlides(checked, structure)),
    JSON.stringify(structure.sections),
    JSON.stringify(structure.verseOrder),
    song.updatedAt,
    JSON.stringify(song),
    time,
  ]
}

/**
 * Finds rows marked as deleted too. Without that, a song deleted here would be inserted again when
 * its next version arrives.
 */
const findRow = (sql: Sql, churchId: string, remoteId: string) =>
  sql.get<SyncedRow>(
    'SELECT id, remote_updated_at, dirty FROM songs WHERE church_id = ? AND remote_id = ?',
    churchId,
    remoteId,
  )

/** Of the church's songs, or of one: what was edited here stays as a song of this computer, and the rest goes. */
export function releaseSongs(sql: Sql, churchId: string, remoteId?: string) {
  const which = remoteId ? 'church_id = ? AND remote_id = ?' : 'church_id = ?'
  const cells = remoteId ? [churchId, remoteId] : [churchId]
  // Must run before the DELETE: the rows kept here lose their church_id, so the DELETE no longer
  // matches them. A row that is both dirty and deleted here is not kept.
  const songsKept = sql.changes(
    `UPDATE songs SET church_id = NULL, remote_id = NULL, remote_updated_at = NULL, base_json = NULL
     WHERE ${which} AND dirty = 1 AND deleted_at IS NULL`,
    ...cells,
  )
  return { songsKept, songsRemoved: sql.changes(`DELETE FROM songs WHERE ${which}`, ...cells) }
}

export function writeSongs(
  sql: Sql,
  churchId: string,
  { items, tombstones }: OrvantaSyncPage<OrvantaSong, Tombstone>,
  makeSlides: SlideMaker,
): void {
  const time = now()
  // Asked once: it walks a whole index.
  let position: number | undefined
  for (const song of items) {
    const row = findRow(sql, churchId, song.id)
    if (!row) {
      // The remote id serves as the local one unless it is taken. A song released earlier keeps
      // its id but has no remote_id, so findRow misses it and the returning song needs a fresh id.
      const id = sql.get('SELECT 1 FROM songs WHERE id = ?', song.id) ? randomUUID() : song.id
      position ??= nextPosition(sql, 'songs')
      sql.run(INSERT, ...contentCells(song, makeSlides, time), id, position++, time, churchId, song.id)
    } else if (!shouldApplyRow(row.remote_updated_at, song.updatedAt)) continue
    else if (!row.dirty) sql.run(UPDATE, ...contentCells(song, makeSlides, time), row.id)
    else {
      // The row was edited here: its content and dirty mark stay, and only the version and the
      // remote copy move on, so the same version is not applied again.
      const noteVersion = 'UPDATE songs SET remote_updated_at = ?, base_json = ? WHERE id = ?'
      sql.run(noteVersion, song.updatedAt, JSON.stringify(song), row.id)
    }
  }
  for (const { id, deletedAt } of tombstones) {
    const row = findRow(sql, churchId, id)
    // An unedited song is deleted, while one edited here loses its link to the church and stays.
    if (row && shouldApplyTombstone(row.remote_updated_at, deletedAt)) releaseSongs(sql, churchId, id)
  }
}

/** As the operator sees them: with the edits made here, and without the songs deleted here. */
export function songsByRemoteId(sql: Sql, churchId: string, remoteIds: readonly string[]): Map<string, Song> {
  // An id without a visible row is left out of the map, so callers must expect gaps.
  const query = `SELECT ${SONG_COLUMNS} FROM songs WHERE church_id = ? AND remote_id = ? AND deleted_at IS NULL`
  return new Map(
    remoteIds.flatMap((remoteId) => {
      const row = sql.get<SongRow>(query, churchId, remoteId)
      return row ? [[remoteId, songFromRow(row)]] : []
    }),
  )
}
