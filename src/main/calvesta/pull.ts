// One sync's requests and writes: the account, then the songs, then the plans.
import { isSyncPage, type OrvantaSyncPage, type SyncScope } from '#core/calvesta/records.ts'
import type { SectionLabels } from '#core/songs/section-labels.ts'
import { orvantaSongToSlides } from '#song-formats/cloud-song.ts'
import type { SyncRepository } from '../db/sync-repository.ts'
import type { CalvestaClient } from './client.ts'
import { ApiError, reauthError } from './errors.ts'

/** For each scope. A larger backlog goes on at the next sync. */
export const MAX_PAGES = 200

export interface Pull {
  client: CalvestaClient
  sync: SyncRepository
  churchId: string
  labels: SectionLabels
  /** Once it is aborted nothing more is written. */
  signal: AbortSignal
  /** Called as soon as the library has changed, since a later page may fail. */
  changed: () => void
}

async function pullScope(
  { sync, churchId, signal, changed }: Pull,
  scope: SyncScope,
  fetchPage: (cursor: string) => Promise<unknown>,
  applyPage: (page: OrvantaSyncPage) => string[],
): Promise<void> {
  const seen = new Set<string>()
  let cursor = sync.getCursor(churchId, scope)
  let cursorBeforeReset: string | undefined

  for (let count = 1; count <= MAX_PAGES; count++) {
    const page = await fetchPage(cursor)
    signal.throwIfAborted()
    if (!isSyncPage(page)) throw new ApiError(502, 'BAD_SYNC_PAGE')
    if (page.reset === true) cursorBeforeReset ??= cursor

    // What a reset has seen is only in memory. Its old cursor stays, so that an interrupted one begins again.
    const goesOn = page.hasMore && count < MAX_PAGES
    const nextCursor = goesOn ? (cursorBeforeReset ?? page.nextCursor) : page.nextCursor
    const completesReset = cursorBeforeReset !== undefined && !page.hasMore
    const pruned = sync.transaction(() => {
      for (const id of applyPage({ ...page, nextCursor })) seen.add(id)
      return completesReset ? sync.pruneUnseen(churchId, scope, seen) : 0
    })

    if (page.items.length + page.tombstones.length + pruned > 0) changed()
    if (!goesOn) return
    cursor = page.nextCursor
  }
}

export async function pullChurch(pull: Pull): Promise<void> {
  const { client, sync, churchId, labels, signal } = pull
  const account = await client.me(signal)
  signal.throwIfAborted()
  if (account.church.id !== churchId) throw reauthError('church changed')
  sync.saveMe(account)

  await pullScope(
    pull,
    'songs',
    (cursor) => client.syncSongs(cursor, signal),
    (page) =>
      sync.applySongPage(churchId, page, (song, structure) => orvantaSongToSlides(song, labels, structure)),
  )
  signal.throwIfAborted()
  await pullScope(
    pull,
    'plans',
    (cursor) => client.syncPlans(cursor, signal),
    (page) => sync.applyPlanPage(churchId, page),
  )
}
