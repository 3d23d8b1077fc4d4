import { useState } from 'react'
import { type Translator, useT } from '../../i18n.tsx'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import type { ChapterPick } from './bible-picker.tsx'
import { type BiblesInUse, type Found, lookUp, NOTHING_FOUND, type OpenedChapter } from './look-up.ts'
import { previewPassage } from './passage-actions.ts'

interface Search {
  serial: number
  bibles: BiblesInUse | null
  text: string
  opened: OpenedChapter | null
  found: Found
  /** Asked for with Enter, and not typed over since. Only then is it an error to find nothing. */
  explicit: boolean
}

const NO_SEARCH: Search = {
  serial: 0,
  bibles: null,
  text: '',
  opened: null,
  found: NOTHING_FOUND,
  explicit: false,
}

function searchAfter(last: Search, change: Partial<Pick<Search, 'bibles' | 'text' | 'opened'>>): Search {
  const { bibles, text, opened } = { ...last, ...change }
  if (bibles === last.bibles && text === last.text && opened === last.opened) return last
  const found = bibles && text ? lookUp(bibles, text, opened) : NOTHING_FOUND
  return { serial: last.serial + 1, bibles, text, opened, found, explicit: false }
}

function errorText({ bibles, text, found, explicit }: Search, t: Translator): string | null {
  if (!explicit || !text || found.passage || found.words?.total) return null
  if (!bibles) return t('bible.selectBible')
  if (found.words) return t('bible.noTextMatch', { query: text })
  const books = bibles.primary.books.slice(0, 4).map(({ name }) => name)
  return t('bible.notFound', { bible: bibles.primary.name, books: books.join(', ') })
}

/** What the section shows for the text of its field. The functions stay the same for its life. */
export function useBibleSearch(bibles: BiblesInUse | null) {
  const t = useT()
  const [search, setSearch] = useState(NO_SEARCH)
  // While rendering, so that no frame shows one Bible's verses under another's name.
  if (search.bibles !== bibles) setSearch(searchAfter(search, { bibles }))

  function ask(text: string, opened: OpenedChapter | null) {
    const asked = searchAfter(search, { text: text.trim(), opened })
    setSearch({ ...asked, explicit: true })
    if (asked.found.passage) previewPassage(asked.found.passage)
  }

  return {
    serial: search.serial,
    passage: search.found.passage,
    words: search.found.words?.total ? search.found.words : null,
    error: errorText(search, t),
    keyTyped: useLatest(() => search.explicit && setSearch((old) => ({ ...old, explicit: false }))),
    typingPaused: useLatest((text: string) => setSearch(searchAfter(search, { text: text.trim() }))),
    submit: useLatest((text: string) => ask(text, search.opened)),
    /** Answers the text for the field. */
    openChapter: useLatest((pick: ChapterPick): string | null => {
      const book = bibles?.primary.books[pick.bookIndex]
      if (!book) return null
      const label = `${book.name} ${pick.chapter}`
      ask(label, { ...pick, bibleId: bibles.primary.id, label })
      return label
    }),
  }
}
