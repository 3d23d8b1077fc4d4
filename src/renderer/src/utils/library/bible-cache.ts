// A whole Bible is megabytes from the main process: the last few stay here for drops, look-ups and searches.
import type { BibleData } from '#core/bible/bible.ts'
import { autoMapBookNames } from '#core/bible/new-bible.ts'
import { lookupParallel } from '#core/bible/parallel.ts'
import { searchText } from '#core/bible/search.ts'
import { type Passage, passageFromRange } from './passages.ts'

export const BIBLE_CACHE_MAX = 3

/** In order of loading. */
const loaded = new Map<string, BibleData>()
const loading = new Map<string, Promise<BibleData | null>>()

function remember(id: string, bible: BibleData): void {
  loaded.set(id, bible)
  for (const oldest of [...loaded.keys()].slice(0, -BIBLE_CACHE_MAX)) loaded.delete(oldest)
}

function startLoad(id: string, persistFix: boolean): Promise<BibleData | null> {
  const load: Promise<BibleData | null> = window.api
    .loadBible(id)
    .then((stored) => {
      if (!stored) return null
      const { bible, changed } = autoMapBookNames(stored)
      // Forgotten meanwhile: saving this copy would undo a rename or bring a deleted Bible back.
      if (loading.get(id) !== load) return bible
      remember(id, bible)
      if (changed && persistFix) {
        window.api.saveBible(bible).catch((error) => console.error('Failed to save the book names:', error))
      }
      return bible
    })
    .catch((error: unknown) => {
      // Drops, the palette and the phones only show that they found nothing.
      console.warn('A Bible could not be loaded:', error)
      throw error
    })
    .finally(() => loading.get(id) === load && loading.delete(id))
  loading.set(id, load)
  return load
}

/** Blank book names are filled in; with `persistFix` a load that filled some also saves them. */
export const loadBibleCached = async (id: string, persistFix = false): Promise<BibleData | null> =>
  loaded.get(id) ?? loading.get(id) ?? startLoad(id, persistFix)

/** Call it whenever a stored Bible changes. */
export function forgetBible(id: string): void {
  loaded.delete(id)
  loading.delete(id)
}

export const loadSecond = async (bibleId: string, secondaryId?: string | null): Promise<BibleData | null> =>
  secondaryId && secondaryId !== bibleId ? loadBibleCached(secondaryId) : null

export async function lookupPassage(
  bibleId: string,
  reference: string,
  secondaryId?: string | null,
): Promise<Passage | null> {
  const bible = await loadBibleCached(bibleId)
  return bible && lookupParallel(bible, reference, await loadSecond(bibleId, secondaryId))
}

/** The first verses that hold the words, each as a passage of its own. */
export async function searchPassagesByText(
  bibleId: string,
  text: string,
  secondaryId: string | null | undefined,
  limit: number,
): Promise<Passage[]> {
  const bible = await loadBibleCached(bibleId)
  const hits = bible ? searchText(bible, text, limit).hits : []
  if (!bible || hits.length === 0) return []
  const second = await loadSecond(bibleId, secondaryId)
  return hits.flatMap(
    ({ bookIndex, chapter, verse }) =>
      passageFromRange(bible, bookIndex, chapter - 1, verse - 1, verse - 1, second) ?? [],
  )
}
