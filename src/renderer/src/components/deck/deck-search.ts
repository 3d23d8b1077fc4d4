import type { SlideDeck } from '#core/decks/deck.ts'
import { fold } from '#core/fold.ts'
import { oncePer } from '#core/once-per.ts'

/** One text to a line: a query has no line break, so it never matches across two of them. */
const searchedText = oncePer((deck: SlideDeck): string => {
  const texts = deck.slides.flatMap(({ design }) =>
    design.elements.flatMap((element) => (element.kind === 'text' ? element.text : [])),
  )
  return fold([deck.name, ...texts].join('\n'))
})

/** By the name and by the texts on the slides. */
export function searchDecks(decks: readonly SlideDeck[], query: string): readonly SlideDeck[] {
  const folded = fold(query.trim())
  return folded ? decks.filter((deck) => searchedText(deck).includes(folded)) : decks
}

/** Folds the texts in idle time, so that the first key does not have to. Returns the function that stops it. */
export function prepareSearch(decks: readonly SlideDeck[]): () => void {
  const waiting = [...decks]
  let request = requestIdleCallback(work)
  function work(deadline: IdleDeadline) {
    while (waiting.length > 0 && deadline.timeRemaining() > 0) searchedText(waiting.pop()!)
    if (waiting.length > 0) request = requestIdleCallback(work)
  }
  return () => cancelIdleCallback(request)
}
