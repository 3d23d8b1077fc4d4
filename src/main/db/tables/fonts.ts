/*
 * Stores custom fonts as JSON beside their family, which serves to sort them, and skips rows that
 * no longer parse.
 */
import { type CustomFont, parseCustomFont } from '#core/themes/custom-font.ts'
import { now, parseJson } from '../cells.ts'
import type { Sql } from '../sql.ts'

export function listFonts(sql: Sql): CustomFont[] {
  return sql
    .all<{ data_json: string }>('SELECT data_json FROM fonts ORDER BY family COLLATE NOCASE')
    .flatMap((row) => parseCustomFont(parseJson(row.data_json, null)) ?? [])
}

export function upsertFont(sql: Sql, font: CustomFont): void {
  // REPLACE removes the row it clashes with, so saving 'alpha' after 'ALPHA' leaves only 'alpha'.
  sql.run(
    'REPLACE INTO fonts (id, family, data_json, updated_at) VALUES (?, ?, ?, ?)',
    font.id,
    font.family,
    JSON.stringify(font),
    now(),
  )
}

export function deleteFont(sql: Sql, id: string): void {
  sql.run('DELETE FROM fonts WHERE id = ?', id)
}
