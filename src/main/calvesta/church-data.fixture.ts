import type { OrvantaPlan, OrvantaPlanItem, OrvantaSong, OrvantaSyncPage } from '#core/calvesta/records.ts'

export const cursorAt = (t: string, id: string): string =>
  Buffer.from(JSON.stringify({ t, id })).toString('base64url')

/** A second of one morning. */
export const at = (second: number): string => new Date(Date.UTC(2026, 0, 1, 9, 0, second)).toISOString()

export const cloudSong = (id: string, more: Partial<OrvantaSong> = {}): OrvantaSong => ({
  id,
  title: `Song ${id}`,
  lyrics: `Verse 1\nWords of ${id}\n\nChorus\nRefrain of ${id}`,
  updatedAt: at(0),
  ...more,
})

export const cloudPlan = (
  id: string,
  items: Partial<OrvantaPlanItem>[] = [],
  more: Partial<OrvantaPlan> = {},
): OrvantaPlan => ({
  id,
  title: `Plan ${id}`,
  serviceDate: '2099-01-04T10:00:00.000Z',
  updatedAt: at(0),
  items: items.map((item, order) => ({ id: `i${order}`, order, kind: 'SONG', title: '', ...item })),
  ...more,
})

/** The songs or the plans of one church, as the service keeps them: every change at a later time. */
class Collection<Item extends { id: string }> {
  /** In the order of their times; a deleted one has no item. */
  readonly #changes = new Map<string, { t: string; id: string; item?: Item }>()
  #clock = 0
  /** A cursor before this time begins a reset. */
  #remembersFrom = ''

  put(...items: Item[]): void {
    for (const item of items) this.#record(item.id, item)
  }

  remove(...ids: string[]): void {
    for (const id of ids) this.#record(id)
  }

  /** Forgets the deletions. What is left counts as changed now, so that a reset's own cursors are not too old. */
  forgetDeletions(): void {
    const items = [...this.#changes.values()].flatMap(({ item }) => item ?? [])
    this.#changes.clear()
    this.#remembersFrom = at(++this.#clock)
    this.put(...items)
  }

  page(cursor: string, size: number): OrvantaSyncPage {
    const { t = '' } = JSON.parse(Buffer.from(cursor, 'base64url').toString() || '{}') as { t?: string }
    const reset = t !== '' && t < this.#remembersFrom
    const waiting = [...this.#changes.values()].filter((change) => change.t > t)
    const sent = waiting.slice(0, size)
    const last = sent.at(-1)
    return {
      items: sent.flatMap((change) => (change.item ? { ...change.item, updatedAt: change.t } : [])),
      tombstones: sent.flatMap((change) => (change.item ? [] : { id: change.id, deletedAt: change.t })),
      nextCursor: last ? cursorAt(last.t, last.id) : reset ? cursorAt(this.#remembersFrom, '') : cursor,
      hasMore: waiting.length > size,
      ...(reset && { reset }),
    }
  }

  #record(id: string, item?: Item): void {
    this.#changes.delete(id)
    this.#changes.set(id, { t: at(++this.#clock), id, ...(item && { item }) })
  }
}

export const church = (slug: string, name: string) => ({
  me: {
    user: { id: 'u1', name: 'Ruth Miller', email: 'ruth@church.example' },
    church: { id: `c-${slug}`, slug, name },
  },
  songs: new Collection<OrvantaSong>(),
  plans: new Collection<OrvantaPlan>(),
})
