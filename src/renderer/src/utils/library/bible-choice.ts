import type { BibleMeta, BibleSelection } from '#core/bible/bible.ts'

/** The stored choice among the installed Bibles: one that was deleted reads as the first, or as no second. */
export function installedChoice(bibles: readonly BibleMeta[], stored: BibleSelection): BibleSelection {
  const installed = (wanted: string | null) => bibles.find(({ id }) => id === wanted)?.id
  const primary = installed(stored.primary) ?? bibles[0]?.id ?? null
  return { primary, secondary: stored.secondary === primary ? null : (installed(stored.secondary) ?? null) }
}

export const listBibles = (): Promise<BibleMeta[]> =>
  window.api.getBibleList().catch((error: unknown) => {
    console.error('Failed to list Bibles:', error)
    return []
  })
