// The running order and the saved services: playlists that each own a full copy of their items.
import { validId } from '#core/ids.ts'
import { asList, asRecord, compact, isList, isObject } from '#core/parse.ts'
import {
  parseServiceItemPlan,
  type SavedService,
  type ServiceItem,
  type ServiceItemType,
} from '#core/running-order/service-item.ts'
import { normalizeTransition } from '#core/show/transition.ts'
import type { Slide } from '#core/slide.ts'
import { normalizeTranspose } from '#core/songs/transpose.ts'
import { assertId } from '../../security/guards.ts'
import { asText, now, parseJson, present } from '../cells.ts'
import type { Sql } from '../sql.ts'

/**
 * The running order is an ordinary playlist row under this id. Listing saved services leaves it
 * out, and saving or deleting one under this id is refused.
 */
export const CURRENT_PLAYLIST_ID = 'current'

interface ServiceItemRow {
  id: string
  type: ServiceItemType
  title: string
  song_id: string | null
  theme_id: string | null
  slides_json: string
  options_json: string | null
}

/** The fields without a column. Filtered both ways, because a row may come from an earlier version. */
function itemOptions(raw: unknown, hasTransition: (value: unknown) => boolean) {
  const { deckId, loop, transition, macroId, transpose } = asRecord(raw)
  // A field left undefined is dropped by compact, so a loop that is off and a transpose of 0 are
  // stored as no option at all, while a transpose of -3 is kept.
  return {
    ...compact({
      deckId: validId(deckId),
      loop: loop === true || undefined,
      transition: hasTransition(transition) ? normalizeTransition(transition) : undefined,
      macroId: validId(macroId),
      transpose: normalizeTranspose(transpose) || undefined,
    }),
    ...parseServiceItemPlan(raw),
  }
}

/**
 * On writing, any truthy transition is normalised; on reading it must be an object. When no option
 * is left the cell is NULL instead of an empty object.
 */
function optionsCell(item: ServiceItem): string | null {
  const options = itemOptions(item, Boolean)
  return Object.keys(options).length > 0 ? JSON.stringify(options) : null
}

/**
 * Slides that cannot be parsed become an empty list, so one damaged cell does not make the whole
 * list fail.
 */
function itemFromRow(row: ServiceItemRow): ServiceItem {
  return {
    id: row.id,
    type: row.type,
    title: row.title,
    slides: asList(parseJson(row.slides_json, [])) as Slide[],
    ...compact({ songId: present(row.song_id), themeId: present(row.theme_id) }),
    ...itemOptions(parseJson(row.options_json, null), isObject),
  }
}

export function listServiceItems(sql: Sql, playlistId = CURRENT_PLAYLIST_ID): ServiceItem[] {
  return sql
    .all<ServiceItemRow>(
      `SELECT id, type, title, song_id, theme_id, slides_json, options_json
       FROM service_items WHERE playlist_id = ? ORDER BY position`,
      playlistId,
    )
    .map(itemFromRow)
}

/** Asked while a slide goes on air, so it reads no slides. */
export function songIdOfItem(sql: Sql, itemId: string): string | undefined {
  // An item id is unique within one playlist only, as saved services hold copies with the same
  // ids, so the playlist has to be part of the search.
  const query = 'SELECT song_id FROM service_items WHERE playlist_id = ? AND id = ?'
  return present(
    sql.get<Pick<ServiceItemRow, 'song_id'>>(query, CURRENT_PLAYLIST_ID, itemId)?.song_id ?? null,
  )
}

/** Of a repeated id the later item stays. */
export function replaceServiceItems(
  sql: Sql,
  items: readonly ServiceItem[],
  playlistId = CURRENT_PLAYLIST_ID,
): void {
  if (!isList(items)) throw new Error('Invalid service items')
  // All ids are checked before the transaction starts, so one bad id leaves the stored items
  // untouched.
  for (const item of items) assertId(asRecord(item).id, 'service item id')
  sql.transaction(() => {
    // Creates the playlist on first use under a placeholder name. On a known one just updated_at
    // moves, so the name and date given by saveService stay.
    sql.run(
      `INSERT INTO playlists (id, name, created_at, updated_at) VALUES (?1, 'Service', ?2, ?2)
       ON CONFLICT (id) DO UPDATE SET updated_at = ?2`,
      playlistId,
      now(),
    )
    sql.run('DELETE FROM service_items WHERE playlist_id = ?', playlistId)
    // REPLACE removes the earlier row of a repeated id, and the position is the index in the given
    // list. So a, b, a ends as b at 1 and a at 2; the gap at 0 does no harm, since positions are
    // only sorted by.
    items.forEach((item: ServiceItem, position) => {
      sql.run(
        `REPLACE INTO service_items
         (playlist_id, id, position, type, title, song_id, theme_id, slides_json, options_json)
         VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
        playlistId,
        item.id,
        position,
        asText(item.type),
        asText(item.title),
        asText(item.songId) || null,
        asText(item.themeId) || null,
        JSON.stringify(asList(item.slides)),
        optionsCell(item),
      )
    })
  })
}

/** The latest date first, undated services last. */
export function listSavedServices(sql: Sql): SavedService[] {
  // Services of the same date are listed with the last updated first.
  return sql.records<SavedService>(
    `SELECT id, name, service_date AS serviceDate, updated_at AS updatedAt,
       (SELECT COUNT(*) FROM service_items WHERE playlist_id = playlists.id) AS itemCount
     FROM playlists WHERE id <> ? ORDER BY service_date DESC NULLS LAST, updated_at DESC`,
    CURRENT_PLAYLIST_ID,
  )
}

export function saveService(
  sql: Sql,
  id: string,
  name: string,
  serviceDate: string | null,
  items: readonly ServiceItem[],
): void {
  if (assertId(id, 'service id') === CURRENT_PLAYLIST_ID) throw new Error('Reserved service id')
  sql.transaction(() => {
    // Must run before the UPDATE, because it creates the playlist row. The other way round, a new
    // service would keep the placeholder name and have no date. The outer transaction joins both,
    // so a failure leaves neither half.
    replaceServiceItems(sql, items, id)
    sql.run('UPDATE playlists SET name = ?, service_date = ? WHERE id = ?', name, serviceDate, id)
  })
}

/** The items go with it, by the foreign key. */
export function deleteSavedService(sql: Sql, id: string): boolean {
  // Answers false for the running order without touching the database, and also when no such
  // service exists. A malformed id throws.
  return (
    assertId(id, 'service id') !== CURRENT_PLAYLIST_ID && sql.run('DELETE FROM playlists WHERE id = ?', id)
  )
}
