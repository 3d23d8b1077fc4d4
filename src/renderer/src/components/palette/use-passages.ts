import { useEffect, useState } from 'react'
import type { BibleMeta } from '#core/bible/bible.ts'
import { getState } from '../../store/state.ts'
import { lookupPassage, searchPassagesByText } from '../../utils/library/bible-cache.ts'
import { installedChoice, listBibles } from '../../utils/library/bible-choice.ts'
import type { Passage } from '../../utils/library/passages.ts'
import { isReference, LIMIT } from './entries.ts'

const REFERENCE_DELAY_MS = 120
const WORDS_DELAY_MS = 250

const NONE: Passage[] = []

async function findPassages(text: string, bibles: Promise<BibleMeta[]>): Promise<Passage[]> {
  const { primary, secondary } = installedChoice(await bibles, getState().bibleSelection)
  if (!primary) return NONE
  try {
    if (!isReference(text)) return await searchPassagesByText(primary, text, secondary, LIMIT.verses)
    const passage = await lookupPassage(primary, text, secondary)
    return passage ? [passage] : NONE
  } catch {
    return NONE
  }
}

/** What the Bible has for a text, a moment after the typing has paused. Never an answer to another text. */
export function usePassages(typed: string) {
  const text = typed.trim()
  const [bibles] = useState(listBibles)
  const [found, setFound] = useState({ text: '', passages: NONE })

  useEffect(() => {
    if (!text) return
    let wanted = true
    const find = () =>
      void findPassages(text, bibles).then((passages) => wanted && setFound({ text, passages }))
    const timer = setTimeout(find, isReference(text) ? REFERENCE_DELAY_MS : WORDS_DELAY_MS)
    return () => {
      wanted = false
      clearTimeout(timer)
    }
  }, [text, bibles])

  const isCurrent = found.text === text
  return {
    passages: isCurrent ? found.passages : NONE,
    /** The first look into a Bible has to read it. */
    searching: text !== '' && !isCurrent,
    /** For an Enter that is faster than the pause: a reference that is still to be looked up. */
    pendingReference: () => (isReference(text) && !isCurrent ? findPassages(text, bibles) : null),
  }
}
