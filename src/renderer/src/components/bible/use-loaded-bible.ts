import { useEffect, useState } from 'react'
import type { BibleData } from '#core/bible/bible.ts'
import { extendVerseIndex } from '#core/bible/search.ts'
import { reportFailure } from '../../store/toasts.ts'
import { loadBibleCached } from '../../utils/bible-cache.ts'
import { useBibleList } from './bible-list.ts'

/** An idle period may be 50 ms long, and a key pressed meanwhile would wait for all of it. */
const INDEX_SLICE_MS = 6

/** The Bible with this id and never the one before it: null while it loads, and after a failure. */
export function useLoadedBible(id: string | undefined, failure: string) {
  const version = useBibleList((list) => list.infoVersion)
  const [answer, setAnswer] = useState<{ id: string; version: number; bible: BibleData | null } | null>(null)

  useEffect(() => {
    if (!id) return
    let wanted = true
    async function load(bibleId: string) {
      try {
        const bible = await loadBibleCached(bibleId, true)
        if (!bible) throw new Error('Unknown bible')
        if (wanted) setAnswer({ id: bibleId, version, bible })
      } catch (error) {
        if (!wanted) return
        setAnswer({ id: bibleId, version, bible: null })
        reportFailure(failure, error, 'bible.loadFailed')
      }
    }
    void load(id)
    return () => {
      wanted = false
    }
  }, [id, version, failure])

  const current = answer?.id === id && answer?.version === version ? answer : null
  return { bible: current?.bible ?? null, loading: !!id && !current }
}

/** Gets the Bible ready for its first word search while the window has nothing else to do. */
export function useIdleVerseIndex(bible: BibleData | null): void {
  useEffect(() => {
    if (!bible) return
    let request = requestIdleCallback(function slice() {
      const end = performance.now() + INDEX_SLICE_MS
      if (!extendVerseIndex(bible, () => performance.now() < end)) request = requestIdleCallback(slice)
    })
    return () => cancelIdleCallback(request)
  }, [bible])
}
