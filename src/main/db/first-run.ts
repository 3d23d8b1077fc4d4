import { isList } from '#core/parse.ts'
import type { Song } from '#core/songs/song.ts'
import type { PresentationTheme } from '#core/themes/theme.ts'
import { parseJson } from './cells.ts'
import type { SchemaMigrationResult } from './database.ts'
import { hasLegacyData, importLegacyJson, type LegacyImportResult } from './legacy-import.ts'
import type { Repository } from './repository.ts'
import { transaction } from './sql.ts'

export interface BootstrapResult {
  /** Null when no legacy file was present. */
  legacy: LegacyImportResult | null
  seeded: boolean
}

const OFFERED_KEY = 'builtInThemeIds'

/** What the releases that did not yet record their offer had seeded. */
const ORIGINAL_BUILT_IN_THEMES = ['default-dark', 'default-navy', 'default-light', 'default-minimal']

/** Only a brand-new install gets the samples, so that a deleted one never comes back. */
export function prepareLibrary(
  repo: Repository,
  userDataDir: string,
  migration: SchemaMigrationResult,
  samples: { songs: readonly Song[]; themes: readonly PresentationTheme[] },
): BootstrapResult {
  const legacy = hasLegacyData(userDataDir) ? importLegacyJson(userDataDir, repo) : null
  const seeded = migration.from === 0 && !legacy && repo.isEmpty()
  if (seeded) {
    transaction(repo.db, () => {
      repo.importSongs(samples.songs)
      repo.replaceThemes(samples.themes)
      repo.setSetting('activeThemeId', samples.themes[0]?.id ?? '')
    })
  }
  return { legacy, seeded }
}

/**
 * Offers each built-in theme once, after the user's own, and answers the ids it appended.
 * An empty list stays empty: the operator window fills it with the whole set.
 */
export function addNewBuiltInThemes(repo: Repository, themes: readonly PresentationTheme[]): string[] {
  const recorded = parseJson<unknown>(repo.getKv(OFFERED_KEY), null)
  const offered = isList(recorded)
    ? recorded.filter((id) => typeof id === 'string')
    : ORIGINAL_BUILT_IN_THEMES
  const stored = repo.listThemes()
  const known = new Set([...offered, ...idsOf(stored)])
  const added = stored.length > 0 ? themes.filter(({ id }) => !known.has(id)) : []
  const record = JSON.stringify([...new Set([...offered, ...idsOf(themes)])])
  // An ordinary start writes nothing, so that a service can still be run from a full disk.
  if (record === repo.getKv(OFFERED_KEY)) return []
  transaction(repo.db, () => {
    if (added.length > 0) repo.replaceThemes([...stored, ...added])
    repo.setKv(OFFERED_KEY, record)
  })
  return idsOf(added)
}

const idsOf = (themes: readonly PresentationTheme[]): string[] => themes.map(({ id }) => id)
