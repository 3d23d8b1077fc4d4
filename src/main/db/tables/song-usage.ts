/*
 * Records which song was used on which day, with its title and credits copied into the row, and
 * lists those rows for a span of days. The list is built from the copies alone, so editing or
 * deleting a song later does not change what was recorded.
 */
import { compact } from '#core/parse.ts'
import type { Song, SongUsage } from '#core/songs/song.ts'
import { present } from '../cells.ts'
import type { Sql } from '../sql.ts'

interface UsageRow {
  song_id: string
  used_on: string
  title: string
  artist: string | null
  ccli_number: string | null
  copyright: string | null
}

/** False when the song was already recorded that day: the first details stay. */
export function recordSongUsage(
  sql: Sql,
  song: Pick<Song, 'id' | 'title' | 'artist' | 'ccliNumber' | 'copyright'>,
  day: string,
  at: string,
): boolean {
  // A second record for the same song and day hits the conflict and writes nothing, which run
  // reports as false.
  return sql.run(
    `INSERT INTO song_usage (song_id, used_on, title, artist, ccli_number, copyright, used_at)
     VALUES (?, ?, ?, ?, ?, ?, ?) ON CONFLICT DO NOTHING`,
    song.id,
    day,
    song.title,
    song.artist ?? null,
    song.ccliNumber ?? null,
    song.copyright ?? null,
    at,
  )
}

/** Both days included. */
export function listSongUsage(sql: Sql, fromDay: string, toDay: string): SongUsage[] {
  // Days are compared as text, which matches the calendar for dates such as '2026-10-04'. Details
  // stored as NULL are left out of the result.
  return sql
    .all<UsageRow>(
      'SELECT * FROM song_usage WHERE used_on BETWEEN ? AND ? ORDER BY used_on, title',
      fromDay,
      toDay,
    )
    .map((row) =>
      compact({
        songId: row.song_id,
        usedOn: row.used_on,
        title: row.title,
        artist: present(row.artist),
        ccliNumber: present(row.ccli_number),
        copyright: present(row.copyright),
      }),
    )
}
