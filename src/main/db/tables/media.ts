import { isMediaHash } from '#core/ids.ts'
import type { MediaRecord } from '#core/library/media.ts'
import { assertMediaHash } from '../../security/guards.ts'
import type { Sql } from '../sql.ts'

const SELECT_MEDIA =
  'SELECT hash, ext, kind, original_name AS originalName, size, created_at AS createdAt FROM media'

/** Nothing else in a record looks like a hash, so a search of its text finds every field that names it. */
const IS_REFERENCED = `SELECT
  EXISTS (SELECT 1 FROM service_items WHERE slides_json GLOB ?1)
  OR EXISTS (SELECT 1 FROM songs WHERE deleted_at IS NULL AND slides_json GLOB ?1)
  OR EXISTS (SELECT 1 FROM themes WHERE data_json GLOB ?1)
  OR EXISTS (SELECT 1 FROM props WHERE data_json GLOB ?1)
  OR EXISTS (SELECT 1 FROM macros WHERE data_json GLOB ?1)
  OR EXISTS (SELECT 1 FROM decks WHERE data_json GLOB ?1)
  OR EXISTS (SELECT 1 FROM settings WHERE key = 'standby' AND value GLOB ?1)`

export function getMedia(sql: Sql, hash: string): MediaRecord | null {
  if (!isMediaHash(hash)) return null
  return sql.records<MediaRecord>(`${SELECT_MEDIA} WHERE hash = ?`, hash)[0] ?? null
}

export const listMedia = (sql: Sql): MediaRecord[] =>
  sql.records(`${SELECT_MEDIA} ORDER BY created_at DESC, hash`)

/** Knows only the stored library: ask the controller what is on air. */
export const isMediaReferenced = (sql: Sql, hash: string): boolean =>
  isMediaHash(hash) && sql.number(IS_REFERENCED, `*${hash}*`) === 1

/** The first record of a content stays: its file lies under that record's extension. */
export function insertMedia(sql: Sql, { hash, ext, kind, originalName, size, createdAt }: MediaRecord): void {
  sql.run(
    `INSERT INTO media (hash, ext, kind, original_name, size, created_at)
     VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT DO NOTHING`,
    assertMediaHash(hash),
    ext,
    kind,
    originalName,
    size,
    createdAt,
  )
}

export const deleteMedia = (sql: Sql, hash: string): boolean =>
  sql.run('DELETE FROM media WHERE hash = ?', assertMediaHash(hash))
