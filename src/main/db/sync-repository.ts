/*
 * Merges pages of songs and plans into the library and remembers for each church and scope how far
 * the sync has come. A page passes through one path: invalid records are dropped, competing ones
 * reduced, and the rest written in one transaction with the next cursor. The ids answered for each
 * page are what a caller collects over a whole pass and hands to `pruneUnseen`, which deals with
 * the records that no longer appeared. Signing a church out clears its songs, plans, cursors and
 * cached profile together.
 */
import type { DatabaseSync } from 'node:sqlite'
import {
  type OrvantaMe,
  type OrvantaPlan,
  type OrvantaSyncPage,
  type SyncScope,
  type Tombstone,
  validPlan,
  validSong,
  validTombstone,
  type Version,
} from '#core/calvesta/records.ts'
import type { CalvestaPlanSummary } from '#core/calvesta/status.ts'
import { dedupePage, sanitizeCursor } from '#core/calvesta/sync-rules.ts'
import type { Song } from '#core/songs/song.ts'
import { now, parseJson } from './cells.ts'
import { Sql } from './sql.ts'
import { getPlan, listPlans, removePlan, writePlans } from './tables/plans.ts'
import { releaseSongs, type SlideMaker, songsByRemoteId, writeSongs } from './tables/synced-songs.ts'

/** The only writer of what the cloud service sends. A page and its cursor are written together or not at all. */
export class SyncRepository {
  readonly #sql: Sql

  constructor(db: DatabaseSync) {
    this.#sql = new Sql(db)
  }

  /**
   * Joins several calls into one. The transactions that the methods open themselves then become
   * savepoints inside it.
   */
  transaction<T>(work: () => T): T {
    return this.#sql.transaction(work)
  }

  getCursor(churchId: string, scope: SyncScope): string {
    const query = 'SELECT cursor FROM sync_state WHERE church_id = ? AND scope = ?'
    // The cursor is checked on reading as well as on writing, and a scope without a row takes the
    // same way.
    return sanitizeCursor(this.#sql.get<{ cursor: string }>(query, churchId, scope)?.cursor)
  }

  /** The older time of the two scopes; null until each has had a page. */
  lastSyncedAt(churchId: string): string | null {
    // Without GROUP BY all the rows form one group, and HAVING drops it while fewer than two
    // scopes have a row. MIN alone would already answer after the first scope. With songs synced
    // at 10:00 and plans at 10:05 the answer is 10:00.
    const query = 'SELECT MIN(last_synced_at) AS at FROM sync_state WHERE church_id = ? HAVING COUNT(*) >= 2'
    return this.#sql.get<{ at: string | null }>(query, churchId)?.at ?? null
  }

  /** Answers the service's ids of the page's valid songs, written or not. */
  applySongPage(churchId: string, page: OrvantaSyncPage, makeSlides: SlideMaker): string[] {
    return this.#applyPage(churchId, 'songs', page, validSong, (checked) =>
      writeSongs(this.#sql, churchId, checked, makeSlides),
    )
  }

  applyPlanPage(churchId: string, page: OrvantaSyncPage): string[] {
    return this.#applyPage(churchId, 'plans', page, validPlan, (checked) =>
      writePlans(this.#sql, churchId, checked),
    )
  }

  /** `seen` must hold the ids of a whole pass. Answers how many rows were removed or became local. */
  pruneUnseen(churchId: string, scope: SyncScope, seen: ReadonlySet<string>): number {
    const drop = scope === 'songs' ? releaseSongs : removePlan
    // The scope doubles as the name of the table. Rows without a remote id are not the service's
    // and stay out of it.
    const query = `SELECT remote_id AS id FROM ${scope} WHERE church_id = ? AND remote_id IS NOT NULL`
    return this.transaction(() => {
      // The ids are all read before the first one is dropped, as dropping changes the table being
      // read. An empty `seen` drops everything the church has in this scope.
      const unseen = this.#sql.all<{ id: string }>(query, churchId).filter(({ id }) => !seen.has(id))
      for (const { id } of unseen) drop(this.#sql, churchId, id)
      return unseen.length
    })
  }

  songsByRemoteId(churchId: string, remoteIds: readonly string[]): Map<string, Song> {
    return songsByRemoteId(this.#sql, churchId, remoteIds)
  }

  /** `from` is compared as text. */
  listPlans(churchId: string, from: string): CalvestaPlanSummary[] {
    return listPlans(this.#sql, churchId, from)
  }

  getPlan(churchId: string, planId: string): OrvantaPlan | null {
    return getPlan(this.#sql, churchId, planId)
  }

  saveMe(me: OrvantaMe): void {
    const { id, slug, name } = me.church
    // The church id is the primary key, so a later profile replaces the earlier one.
    const write =
      'REPLACE INTO church_cache (church_id, slug, name, me_json, fetched_at) VALUES (?, ?, ?, ?, ?)'
    this.#sql.run(write, id, slug, name, JSON.stringify(me), now())
  }

  getMe(churchId: string): OrvantaMe | null {
    const query = 'SELECT me_json FROM church_cache WHERE church_id = ?'
    return parseJson<OrvantaMe | null>(this.#sql.get<{ me_json: string }>(query, churchId)?.me_json, null)
  }

  wipeChurch(churchId: string): { songsRemoved: number; songsKept: number; plansRemoved: number } {
    const empty = (table: string) => this.#sql.changes(`DELETE FROM ${table} WHERE church_id = ?`, churchId)
    return this.transaction(() => {
      // Called without an id, `releaseSongs` goes through all the church's songs. Those edited
      // here stay as local songs and are counted as kept.
      const counts = { ...releaseSongs(this.#sql, churchId), plansRemoved: empty('plans') }
      // With its cursors gone, the church is fetched from the start at the next sign-in.
      empty('sync_state')
      empty('church_cache')
      return counts
    })
  }

  #applyPage<Item extends Version>(
    churchId: string,
    scope: SyncScope,
    page: OrvantaSyncPage,
    isValid: (item: unknown) => item is Item,
    write: (checked: OrvantaSyncPage<Item, Tombstone>) => void,
  ): string[] {
    // Validity is checked first, so that a record with an unreadable time cannot compete with a
    // valid one of the same id.
    const checked = dedupePage({
      ...page,
      items: page.items.filter(isValid),
      tombstones: page.tombstones.filter(validTombstone),
    })
    this.transaction(() => {
      write(checked)
      // Inside the transaction, so that a failed write leaves the old cursor in place. A cursor
      // stored ahead of its page would skip those records for good.
      this.#setCursor(churchId, scope, page.nextCursor)
    })
    // Tombstones are not among the ids: a page of deletions alone answers an empty list.
    return checked.items.map(({ id }) => id)
  }

  #setCursor(churchId: string, scope: SyncScope, cursor: string): void {
    const write = 'REPLACE INTO sync_state (church_id, scope, cursor, last_synced_at) VALUES (?, ?, ?, ?)'
    // The time is renewed by an empty page too, since that also shows the scope to be up to date.
    this.#sql.run(write, churchId, scope, sanitizeCursor(cursor), now())
  }
}
