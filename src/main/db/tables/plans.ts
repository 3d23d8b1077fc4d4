// The church's service plans. They are never edited here, so a new version replaces the whole plan.
import {
  inPlanOrder,
  type OrvantaPlan,
  type OrvantaPlanItem,
  type OrvantaSyncPage,
  type Tombstone,
} from '#core/calvesta/records.ts'
import type { CalvestaPlanSummary } from '#core/calvesta/status.ts'
import { shouldApplyRow, shouldApplyTombstone } from '#core/calvesta/sync-rules.ts'
import { isValidId, MAX_ID_LENGTH, validId } from '#core/ids.ts'
import { asText, now, parseJson, textCell } from '../cells.ts'
import type { Sql } from '../sql.ts'

interface PlanRow {
  id: string
  title: string
  service_date: string
  notes: string | null
  event_json: string | null
  remote_updated_at: string
  deleted_at: string | null
}

/**
 * Filters by the service's own id and ignores deleted_at, so callers get soft-deleted rows too.
 * writePlans needs that to reuse their row id, and getPlan has to check the column itself.
 */
const findRow = (sql: Sql, churchId: string, remoteId: string) =>
  sql.get<PlanRow>('SELECT * FROM plans WHERE church_id = ? AND remote_id = ?', churchId, remoteId)

const storedEvent = (cell: string | null) => parseJson<OrvantaPlan['event']>(cell, null) ?? null

/**
 * An event whose id isValidId refuses is dropped whole and its cell becomes NULL. Otherwise these
 * three fields alone are stored, with the title cut to 300 characters.
 */
const eventCell = (event: OrvantaPlan['event']): string | null =>
  event && isValidId(event.id)
    ? JSON.stringify({
        id: event.id,
        title: asText(event.title).slice(0, 300),
        startAt: asText(event.startAt),
      })
    : null

/**
 * The items are split off first, so base_json holds the plan without them. A known row id turns
 * the insert into an update, which leaves church_id and remote_id alone and clears deleted_at, so
 * a soft-deleted plan comes back.
 */
function writePlan(sql: Sql, churchId: string, rowId: string, { items, ...plan }: OrvantaPlan): void {
  sql.run(
    `INSERT INTO plans (id, church_id, remote_id, title, service_date, notes, event_json, remote_updated_at,
       local_updated_at, base_json) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10)
     ON CONFLICT (id) DO UPDATE SET title = ?4, service_date = ?5, notes = ?6, event_json = ?7,
       remote_updated_at = ?8, local_updated_at = ?9, base_json = ?10, deleted_at = NULL`,
    rowId,
    churchId,
    plan.id,
    textCell(plan.title, 300),
    plan.serviceDate,
    textCell(plan.notes, 10_000),
    eventCell(plan.event),
    plan.updatedAt,
    now(),
    JSON.stringify(plan),
  )
  // The old items go before the new ones are written, so an item that the new version no longer
  // has does not linger.
  sql.run('DELETE FROM plan_items WHERE plan_id = ?', rowId)
  // The stored position is the loop index, 0, 1, 2, and not the order number the service sent. The
  // row id in front of the item's id keeps equal item ids of two plans apart.
  for (const [position, item] of inPlanOrder(items).entries()) {
    sql.run(
      `INSERT INTO plan_items (id, plan_id, remote_id, position, kind, title, song_id, song_key, duration_min,
         details, assignee_name) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      `${rowId}_${item.id}`.slice(0, MAX_ID_LENGTH),
      rowId,
      item.id,
      position,
      item.kind,
      asText(item.title).slice(0, 300),
      validId(item.songId) ?? null,
      textCell(item.songKey, 10),
      Number.isSafeInteger(item.durationMin) ? Number(item.durationMin) : null,
      textCell(item.details, 5000),
      textCell(item.assigneeName, 80),
    )
  }
}

/**
 * Deletes the row itself instead of setting deleted_at, and answers whether there was one.
 */
export const removePlan = (sql: Sql, churchId: string, remoteId: string): boolean =>
  sql.run('DELETE FROM plans WHERE church_id = ? AND remote_id = ?', churchId, remoteId)

export function writePlans(
  sql: Sql,
  churchId: string,
  { items, tombstones }: OrvantaSyncPage<OrvantaPlan, Tombstone>,
): void {
  for (const plan of items) {
    // Looked up anew for each plan, so a plan repeated in one page is compared with the version
    // just written.
    const row = findRow(sql, churchId, plan.id)
    // The service's id is free as the row's: the library holds one church at a time.
    if (!row || shouldApplyRow(row.remote_updated_at, plan.updatedAt))
      writePlan(sql, churchId, row?.id ?? plan.id, plan)
  }
  // Tombstones come after the items, so a plan found in both lists is judged by the update time
  // stored a moment ago. A tombstone for an unknown plan does nothing.
  for (const { id, deletedAt } of tombstones) {
    const row = findRow(sql, churchId, id)
    if (row && shouldApplyTombstone(row.remote_updated_at, deletedAt)) removePlan(sql, churchId, id)
  }
}

/**
 * The first day is included and compared as text: '2026-10-04' keeps a plan of that day and leaves
 * out '2026-10-03'. The event cell is fetched just for its title and is not passed on.
 */
export function listPlans(sql: Sql, churchId: string, from: string): CalvestaPlanSummary[] {
  return sql
    .all<Omit<CalvestaPlanSummary, 'eventTitle'> & Pick<PlanRow, 'event_json'>>(
      `SELECT remote_id AS id, title, service_date AS serviceDate, event_json,
         (SELECT COUNT(*) FROM plan_items WHERE plan_id = plans.id) AS itemCount
       FROM plans WHERE church_id = ? AND deleted_at IS NULL AND service_date >= ? ORDER BY service_date, title`,
      churchId,
      from,
    )
    .map(({ event_json, ...plan }) => ({ ...plan, eventTitle: storedEvent(event_json)?.title ?? null }))
}

/**
 * Takes the service's id, not the row's. A malformed id, an unknown one and a soft-deleted plan
 * all give null.
 */
export function getPlan(sql: Sql, churchId: string, id: string): OrvantaPlan | null {
  const row = isValidId(id) ? findRow(sql, churchId, id) : undefined
  if (!row || row.deleted_at !== null) return null
  return {
    id,
    title: row.title,
    serviceDate: row.service_date,
    notes: row.notes,
    updatedAt: row.remote_updated_at,
    event: storedEvent(row.event_json),
    items: sql.records<OrvantaPlanItem>(
      `SELECT remote_id AS id, position AS "order", kind, title, song_id AS songId, song_key AS songKey,
         duration_min AS durationMin, details, assignee_name AS assigneeName
       FROM plan_items WHERE plan_id = ? ORDER BY position`,
      row.id,
    ),
  }
}
