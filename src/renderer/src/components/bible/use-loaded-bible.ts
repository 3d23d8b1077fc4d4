import { useEffect } from 'react'
import type { BibleData } from '#core/bible/bible.ts'
import { extendVerseIndex } from '#core/bible/search.ts'
import { reportFailure } from '../../store/toasts.ts'
import { useAnswer } from '../../utils/hooks/use-answer.ts'
import { loadBibleCached } from '../../utils/library/bible-cache.ts'
import { useBibleList } from './bible-list.ts'

/** An idle period may be 50 ms long, and a key pressed meanwhile would wait for all of it. */
const INDEX_SLICE_MS = 6

async function load(id: string | undefined): Promise<{ bible?: BibleData; error?: unknown }> {
  try {
    if (!id) return {}
    const bible = await loadBibleCached(id, true)
    return bible ? { bible } : { error: new Error('Unknown bible') }
  } catch (error) {
    return { error }
  }
}

/** The Bible with this id and never the one before it: null while it loads, and after a failure. */
export function useLoadedBible(id: string | undefined, failure: string) {
  const version = useBibleList((list) => list.infoVersion)
  const answer = useAnswer(`${id} ${version}`, () => load(id))
  useEffect(() => {
    if (answer?.error) reportFailure(failure, answer.error, 'bible.loadFailed')
  }, [answer, failure])
  return { bible: answer?.bible ?? null, loading: !!id && !answer }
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
