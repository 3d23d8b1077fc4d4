/*
 * Stores the song library and turns its rows back into songs. Single saves and batch imports share
 * one path: a structural check, then an update or insert per song within one transaction. Deleted
 * songs that have a cloud id stay as hidden rows, so each read here filters on deleted_at, while
 * the upsert looks past that filter to revive them. Whole lists and slices share one order:
 * position, then creation time, then rowid.
 */
import { isValidId } from '#core/ids.ts'
import { asRecord, compact, isList, nonBlankText } from '#core/parse.ts'
import type { RemoteSong } from '#core/remote/library.ts'
import type { Slide } from '#core/slide.ts'
import type { Song, SongExtras, SongSection } from '#core/songs/song.ts'
import { assertId } from '../../security/guards.ts'
import { asText, now, parseJson, present } from '../cells.ts'
import type { Cell, Sql } from '../sql.ts'
import { nextPosition } from './ordered-list.ts'
import { CURRENT_PLAYLIST_ID } from './services.ts'

/**
 * Has to name the same columns as SongRow, since songFromRow reads each of them.
 */
export const SONG_COLUMNS =
  'id, title, author, slides_json, ccli_number, copyright, default_key, lyrics, chord_pro, sections_json, verse_order_json'

export interface SongRow {
  id: string
  title: string
  author: string | null
  slides_json: string
  ccli_number: string | null
  copyright: string | null
  default_key: string | null
  lyrics: string | null
  chord_pro: string | null
  sections_json: string | null
  verse_order_json: string | null
}

const text = (max: number) => (value: unknown) => nonBlankText(value, max) ?? null

/**
 * Filters before it cuts, so refused entries do not use up the limit: ['v1', 2] is stored as
 * ["v1"]. Anything but a list gives NULL.
 */
const list =
  (max: number, keep: (entry: unknown) => boolean = () => true) =>
  (value: unknown) =>
    isList(value) ? JSON.stringify(value.filter(keep).slice(0, max)) : null

/** A field that a record carries is written, even to clear its column; an absent one leaves it alone. */
const SONG_META = [
  { field: 'ccliNumber', column: 'ccli_number', cell: text(40) },
  { field: 'copyright', column: 'copyright', cell: text(1000) },
  { field: 'defaultKey', column: 'default_key', cell: text(10) },
  { field: 'lyrics', column: 'lyrics', cell: text(100_000) },
  { field: 'chordPro', column: 'chord_pro', cell: text(100_000) },
  { field: 'sections', column: 'sections_json', cell: list(200) },
  { field: 'verseOrder', column: 'verse_order_json', cell: list(500, (key) => typeof key === 'string') },
] as const satisfies { field: keyof Song; column: keyof SongRow; cell: (value: unknown) => Cell }[]

/**
 * NULL, damaged JSON and JSON that is not a list all give undefined, which compact then leaves out
 * of the song.
 */
function listCell(cell: string | null): unknown[] | undefined {
  const value = parseJson<unknown>(cell, null)
  return isList(value) ? value : undefined
}

export function songFromRow(row: SongRow): Song {
  return compact({
    id: row.id,
    title: row.title,
    artist: present(row.author),
    slides: (listCell(row.slides_json) ?? []) as Slide[],
    ccliNumber: present(row.ccli_number),
    copyright: present(row.copyright),
    defaultKey: present(row.default_key),
    lyrics: present(row.lyrics),
    chordPro: present(row.chord_pro),
    sections: listCell(row.sections_json) as SongSection[] | undefined,
    verseOrder: listCell(row.verse_order_json) as string[] | undefined,
  })
}

export function getSong(sql: Sql, id: string): Song | null {
  if (!isValidId(id)) return null
  const row = sql.get<SongRow>(`SELECT ${SONG_COLUMNS} FROM songs WHERE id = ? AND deleted_at IS NULL`, id)
  return row ? songFromRow(row) : null
}

/**
 * The rowid settles songs with equal position and creation time. songSlices repeats this order in
 * its own query, so the two must change together.
 */
const IN_LIBRARY_ORDER = 'FROM songs WHERE deleted_at IS NULL ORDER BY position, created_at, rowid'

export const listSongs = (sql: Sql): Song[] =>
  sql.all<SongRow>(`SELECT ${SONG_COLUMNS} ${IN_LIBRARY_ORDER}`).map(songFromRow)

export const listSongIds = (sql: Sql): string[] =>
  sql.all<{ id: string }>(`SELECT id ${IN_LIBRARY_ORDER}`).map(({ id }) => id)

/**
 * Selects from songs, not from the items, so a song used by several items is answered once and an
 * item whose song is gone adds nothing.
 */
export const listServiceSongExtras = (sql: Sql): SongExtras[] =>
  sql
    .all<Pick<SongRow, 'id' | 'ccli_number' | 'copyright' | 'chord_pro'>>(
      `SELECT id, ccli_number, copyright, chord_pro FROM songs
       WHERE deleted_at IS NULL AND id IN (SELECT song_id FROM service_items WHERE playlist_id = ?)`,
      CURRENT_PLAYLIST_ID,
    )
    .map((row) =>
      compact({
        id: row.id,
        ccliNumber: present(row.ccli_number),
        copyright: present(row.copyright),
        chordPro: present(row.chord_pro),
      }),
    )

/**
 * The three sorting columns are read along because the last row of a slice is where the next one
 * starts.
 */
type SliceRow = Pick<SongRow, 'id' | 'title' | 'author' | 'slides_json'> & {
  position: number
  created_at: string
  rowid: number
}

/** In the library's order. Each slice is a query of its own, so the library may be written between two. */
export function* songSlices(sql: Sql, size: number): Generator<RemoteSong[]> {
  let after: Cell[] = [Number.MIN_SAFE_INTEGER, '', 0]
  for (;;) {
    // Continues after the last row seen instead of counting an offset, so deleting a song that was
    // already handed out does not make the next slice skip one. After a row at (4, t, 9) come (4,
    // t, 10) and then position 5.
    const rows = sql.all<SliceRow>(
      `SELECT id, title, author, slides_json, position, created_at, rowid FROM songs
       WHERE deleted_at IS NULL AND (position, created_at, rowid) > (?, ?, ?)
       ORDER BY position, created_at, rowid LIMIT ?`,
      ...after,
      size,
    )
    const last = rows.at(-1)
    if (!last) return
    // Set before the yield, so the generator holds plain values and no open query while the
    // consumer works.
    after = [last.position, last.created_at, last.rowid]
    yield rows.map(({ id, title, author, slides_json }) =>
      compact({ id, title, artist: present(author), slides: (listCell(slides_json) ?? []) as Slide[] }),
    )
  }
}

/** Imports hand over songs that passed no other check. */
function structuralFault(song: unknown): string | undefined {
  // Anything may arrive here, null included; asRecord lets the fields be read all the same.
  const { id, title, slides } = asRecord(song)
  if (!isValidId(id)) return 'Invalid song id'
  if (typeof title !== 'string') return 'Invalid song title'
  return isList(slides) ? undefined : 'Invalid song slides'
}

/** A stored song keeps its place and its cloud identity; a tombstone comes back to life. */
function upsertSongStmt(sql: Sql, song: Song, newPosition: () => number): void {
  const time = now()
  // Presence decides, not the value: a field given as undefined counts as carried and clears its
  // column.
  const meta = SONG_META.filter(({ field }) => field in song)
  const columns = ['title', 'author', 'slides_json', 'local_updated_at', ...meta.map(({ column }) => column)]
  // Must stay in the same order as the columns above, as the two lists are matched by place. The
  // column names come from constants, never from the song.
  const cells = [
    song.title,
    asText(song.artist) || null,
    JSON.stringify(song.slides),
    time,
    ...meta.map(({ field, cell }) => cell(song[field])),
  ]
  // Finds tombstones as well. With a filter on deleted_at, a deleted song would go to the INSERT
  // and clash with its own id.
  if (sql.get('SELECT 1 FROM songs WHERE id = ?', song.id)) {
    const assignments = columns.map((column) => `${column} = ?`).join()
    // Position and remote_id are not among the assignments, which is how the song keeps both. The
    // row is marked dirty as a local change.
    sql.run(`UPDATE songs SET ${assignments}, dirty = 1, deleted_at = NULL WHERE id = ?`, ...cells, song.id)
  } else {
    // Three fixed marks and one for each cell: a song without metadata has 4 cells and so 7 marks.
    sql.run(
      `INSERT INTO songs (id, position, created_at, ${columns.join()}) VALUES (?, ?, ?${', ?'.repeat(cells.length)})`,
      song.id,
      newPosition(),
      time,
      ...cells,
    )
  }
}

/** Skips the songs that are structurally wrong and answers how many it wrote. */
export function importSongs(sql: Sql, songs: readonly Song[]): number {
  const kept = songs.filter((song) => !structuralFault(song))
  let last: number | undefined
  // Asks the database once, when the first new song turns up, and counts on from there: 7, 8, 9.
  // Songs that are already stored do not call it and so use up no number.
  const newPosition = () => (last = last === undefined ? nextPosition(sql, 'songs') : last + 1)
  sql.transaction(() => {
    for (const song of kept) upsertSongStmt(sql, song, newPosition)
  })
  // Counts records, not songs, so an id given twice counts twice.
  return kept.length
}

/**
 * Unlike a batch, which skips a bad song silently, this throws and names the fault.
 */
export function upsertSong(sql: Sql, song: Song): void {
  const fault = structuralFault(song)
  if (fault) throw new Error(fault)
  importSongs(sql, [song])
}

/** A synced song stays as a tombstone, so that the cloud can be told. */
export function deleteSong(sql: Sql, id: string): void {
  assertId(id, 'song id')
  sql.transaction(() => {
    // Only a song without a cloud id is really deleted. The UPDATE then finds no row for it, or
    // marks the synced song that was left. An unknown id changes nothing.
    sql.run('DELETE FROM songs WHERE id = ? AND remote_id IS NULL', id)
    sql.run('UPDATE songs SET deleted_at = ?1, local_updated_at = ?1, dirty = 1 WHERE id = ?2', now(), id)
  })
}
