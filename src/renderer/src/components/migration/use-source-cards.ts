/*
 * Joins each migration source with what the user chose and how its import went, and returns cards
 * ready to draw. The state is kept by library key, not by position in the list, so a new search
 * that finds the same library finds its state again. Calling start marks the card as running, runs
 * the import and stores its outcome.
 */
import { useState } from 'react'
import {
  libraryKey,
  MIGRATION_PARTS,
  type MigrationPart,
  type MigrationSource,
} from '#core/library/migration.ts'
import { useT } from '../../i18n.tsx'
import { errorDetail } from '../../utils/errors.ts'
import { type MigrationSummary, runMigration } from './run-migration.ts'

const REFUSALS = {
  live: 'migration.live',
  busy: 'migration.busy',
  'unknown-source': 'migration.unknownSource',
} as const

type CardState =
  | { type: 'idle' | 'running' }
  | { type: 'done'; summary: MigrationSummary }
  | { type: 'error'; message: string }

interface Remembered {
  state: CardState
  /**
   * Stores what was switched off rather than on, so parts are chosen by default, including one
   * that a later search finds for the first time.
   */
  switchedOff: MigrationPart[]
}

export interface Card {
  key: string
  source: MigrationSource
  state: CardState
  /** The parts that the library has anything of. */
  offered: MigrationPart[]
  chosen: MigrationPart[]
  choose: (part: MigrationPart, on: boolean) => void
  start: () => void
}

const FRESH: Remembered = { state: { type: 'idle' }, switchedOff: [] }

/** Call it outside the dialog that shows the cards: a dialog forgets its content while it is hidden. */
export function useSourceCards(sources: readonly MigrationSource[]): Card[] {
  const t = useT()
  const [remembered, setRemembered] = useState<Record<string, Remembered>>({})

  async function outcome(source: MigrationSource, parts: MigrationPart[]): Promise<CardState> {
    try {
      // The default reason covers a refusal that names none; it is read only when ok is false.
      const { ok, reason = 'unknown-source', summary } = await runMigration(source, parts)
      return ok ? { type: 'done', summary } : { type: 'error', message: t(REFUSALS[reason]) }
    } catch (error) {
      console.error('Migration failed:', error)
      return { type: 'error', message: t('migration.error', { message: errorDetail(error) }) }
    }
  }

  return sources.map((source) => {
    const key = libraryKey(source.app, source.path)
    const { state, switchedOff } = remembered[key] ?? FRESH
    // Merges into the latest state, not the one from this render, so an import that ends late does
    // not undo changes to other cards.
    const update = (change: Partial<Remembered>) =>
      setRemembered((all) => ({ ...all, [key]: { ...(all[key] ?? FRESH), ...change } }))
    // Counts of 12 songs, 0 bibles and 3 media offer songs and media; with media switched off,
    // only songs are chosen.
    const offered = MIGRATION_PARTS.filter((part) => source.counts[part] > 0)
    const chosen = offered.filter((part) => !switchedOff.includes(part))
    return {
      key,
      source,
      state,
      offered,
      chosen,
      choose: (part, on) =>
        update({ switchedOff: on ? switchedOff.filter((other) => other !== part) : [...switchedOff, part] }),
      start() {
        update({ state: { type: 'running' } })
        // outcome turns a rejection into an error state, so the card leaves running either way.
        void outcome(source, chosen).then((next) => update({ state: next }))
      },
    }
  })
}
