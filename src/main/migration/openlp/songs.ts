/*
 * Reads the songs of one database, ordered by title, into parsed songs. The authors are gathered
 * by song id beforehand; then each row's lyrics are scanned into verses and built into sections,
 * and its other cells are added. Text cells pass through cellText, so an odd value in an optional
 * one becomes an absent field and not an error.
 */
import type { DatabaseSync } from 'node:sqlite'
import { type ParsedSong, songIfTitled } from '#song-formats/parsed-song.ts'
import { cellText, columnsOf, hasTables, readDatabase } from './database.ts'
import { parseOpenLpLyrics } from './lyrics.ts'
import { openLpStructure } from './structure.ts'

const OPTIONAL_COLUMNS = ['verse_order', 'copyright', 'ccli_number']

function authorsBySong(db: DatabaseSync): Map<unknown, Set<string>> {
  const authors = new Map<unknown, Set<string>>()
  if (!hasTables(db, 'authors', 'authors_songs')) return authors
  const links = db.prepare(
    'SELECT song_id, display_name FROM authors_songs JOIN authors ON authors.id = author_id',
  )
  for (const link of links.all()) {
    const name = cellText(link.display_name)
    // The set drops a repeated link and keeps the names in the order they came.
    if (name) authors.set(link.song_id, (authors.get(link.song_id) ?? new Set<string>()).add(name))
  }
  return authors
}

/** Leaves out the songs without a title or without words. */
export function readOpenLpSongs(file: string): ParsedSong[] {
  return readDatabase(file, (db) => {
    const present = columnsOf(db, 'songs')
    if (present.length === 0) return []
    // Naming an absent column would fail the whole query; one left out reads as empty below.
    const columns = ['id', 'title', 'lyrics', ...OPTIONAL_COLUMNS.filter((name) => present.includes(name))]
    const rows = db.prepare(`SELECT ${columns.join()} FROM songs ORDER BY title`).all()
    const authors = authorsBySong(db)

    return rows.flatMap((row) => {
      const structure = openLpStructure(parseOpenLpLyrics(cellText(row.lyrics)), cellText(row.verse_order))
      if (structure.sections.length === 0) return []
      // The ccli_number must be one to ten digits as a whole: a longer one is dropped, not cut.
      return songIfTitled({
        title: cellText(row.title),
        author: [...(authors.get(row.id) ?? [])].join(', ') || undefined,
        copyright: cellText(row.copyright) || undefined,
        ccliNumber: /^\d{1,10}$/.exec(cellText(row.ccli_number))?.[0],
        ...structure,
        sourceFormat: 'openlyrics',
        sourceFile: `songs.sqlite #${cellText(row.id)}`,
      })
    })
  })
}
