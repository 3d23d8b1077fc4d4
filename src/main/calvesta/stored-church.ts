/*
 * Remembers the id of one cloud church in the settings and uses it to reach that church's rows in
 * the sync repository. `adopt` stores an account's church and first wipes a different one;
 * `forget` wipes the rows and clears the id. `status` and `plans` look the id up at each call and
 * answer empty values without one, while `openPlan` relies on the id its caller passes.
 */
import { planToServiceItems } from '#core/calvesta/plan-mapping.ts'
import type { OrvantaMe } from '#core/calvesta/records.ts'
import type { CalvestaOpenResult, CalvestaPlanSummary, CalvestaStatus } from '#core/calvesta/status.ts'
import type { SyncRepository } from '../db/sync-repository.ts'

const CHURCH_KEY = 'calvestaChurchId'

export interface StoredChurchDeps {
  sync: SyncRepository
  getSetting: (key: typeof CHURCH_KEY, fallback: null) => string | null
  setSetting: (key: typeof CHURCH_KEY, value: string | null) => void
  readingLabel: () => string
}

/** What the library holds of the cloud: one church at a time, as it was last synced. */
export class StoredChurch {
  readonly #deps: StoredChurchDeps

  constructor(deps: StoredChurchDeps) {
    this.#deps = deps
  }

  id(): string | null {
    return this.#deps.getSetting(CHURCH_KEY, null)
  }

  /** True when another church's data had to go. */
  adopt(account: OrvantaMe): boolean {
    const { sync, setSetting } = this.#deps
    const previous = this.id()
    // Adopting the same church again keeps its synced rows: after 'a', adopting 'a' answers false,
    // while adopting 'b' wipes 'a' and answers true.
    const replaces = !!previous && previous !== account.church.id
    sync.transaction(() => {
      if (replaces) sync.wipeChurch(previous)
      setSetting(CHURCH_KEY, account.church.id)
      sync.saveMe(account)
    })
    return replaces
  }

  forget(): void {
    const { sync, setSetting } = this.#deps
    // Read before the setting is cleared, or the wipe would have no id to go by.
    const churchId = this.id()
    sync.transaction(() => {
      if (churchId) sync.wipeChurch(churchId)
      setSetting(CHURCH_KEY, null)
    })
  }

  status(): Pick<CalvestaStatus, 'church' | 'user' | 'lastSyncAt'> {
    const churchId = this.id()
    const me = churchId ? this.#deps.sync.getMe(churchId) : null
    return {
      church: me && {
        id: me.church.id,
        name: me.church.name,
        slug: me.church.slug,
        logoUrl: me.church.logoUrl ?? null,
      },
      user: me && { name: me.user.name, email: me.user.email },
      lastSyncAt: churchId && this.#deps.sync.lastSyncedAt(churchId),
    }
  }

  /** From today on. */
  plans(): CalvestaPlanSummary[] {
    const churchId = this.id()
    // `setHours` answers local midnight in epoch milliseconds, so the query starts with the whole
    // of today. At UTC+2, midnight of 7 October is passed as 22:00Z on 6 October.
    const midnight = new Date().setHours(0, 0, 0, 0)
    return churchId ? this.#deps.sync.listPlans(churchId, new Date(midnight).toISOString()) : []
  }

  /** The church is named, since another may have been adopted after the plan was asked for. */
  openPlan(churchId: string, planId: string): CalvestaOpenResult {
    const { sync, readingLabel } = this.#deps
    const plan = sync.getPlan(churchId, planId)
    if (!plan) return { ok: false, error: 'plan-missing' }
    // Items without a song add no id to this list.
    const songs = sync.songsByRemoteId(
      churchId,
      plan.items.flatMap(({ songId }) => songId ?? []),
    )
    return {
      ok: true,
      title: plan.title,
      items: planToServiceItems(plan, songs, { reading: readingLabel() }),
    }
  }
}
