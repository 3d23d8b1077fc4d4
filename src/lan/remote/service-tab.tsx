/*
 * Draws the show's items as a searchable list in which each row unfolds into its slide cards.
 * Items and the program and preview references come from the show store, the query and the choices
 * from a store of this module. Typing narrows the list by title, a tap on a row records a choice
 * for that item's id, and a change of the program's item hands its row to `reveal`.
 */
import { memo, useLayoutEffect, useMemo, useRef } from 'react'
import { create } from 'zustand'
import { norm } from '#core/fold.ts'
import { dotted } from '../shared/texts.ts'
import { reveal } from './reveal.ts'
import { Row } from './row.tsx'
import { SearchField } from './search-field.tsx'
import { indexIn, useShow } from './show.ts'
import { SlideCards, type SlideCardsProps, tallyOf, TapHint } from './slide-cards.tsx'
import { count, L } from './texts.ts'

/** It outlives the tab. `choices` holds the items that were opened or folded by hand. */
const useService = create(() => ({ query: '', choices: new Map<string, boolean>() }))

/**
 * The two indexes are plain numbers so that `memo` can compare them: when the program moves within
 * one item, the others keep their -1 and are not drawn again.
 */
const ServiceItem = memo(function ServiceItem({
  choice,
  ...cards
}: SlideCardsProps & { choice: boolean | undefined }) {
  const { id, type, title, slides } = cards.item
  const tally = tallyOf(cards.programIndex >= 0, cards.previewIndex >= 0)
  // A choice by hand wins, even `false` for the item on air, since `??` passes over undefined
  // only. Without a choice the item is open just while it holds the program or preview slide.
  const open = choice ?? tally !== undefined
  return (
    <li>
      <Row
        type={type}
        title={title}
        meta={dotted(count(slides.length), L.types[type])}
        tally={tally}
        aria-expanded={open}
        onClick={() => useService.setState(({ choices }) => ({ choices: new Map(choices).set(id, !open) }))}
      />
      {open && <SlideCards {...cards} />}
    </li>
  )
})

export function ServiceTab() {
  const { state, items } = useShow()
  const { query, choices } = useService()
  const list = useRef<HTMLUListElement>(null)
  const found = useMemo(() => {
    const wanted = norm(query).trim()
    return items.filter(({ title }) => !wanted || norm(title).includes(wanted))
  }, [items, query])

  const programItemId = state.program?.itemId
  // Runs once the rows are in the DOM. It depends on the item alone, so stepping through the
  // slides of one item does not move the list.
  useLayoutEffect(() => {
    reveal(list.current?.querySelector(`.row[data-tally="${programItemId ? 'live' : 'cue'}"]`), 'top')
  }, [programItemId])

  return (
    <>
      <div className="tools">
        <SearchField
          label={L.searchService}
          value={query}
          onChange={(text) => useService.setState({ query: text })}
        />
        {items.length > 0 && <TapHint />}
      </div>
      <div className="scroller">
        {found.length === 0 && <p className="empty">{L.noItems}</p>}
        <ul ref={list} className="rows">
          {found.map((item) => (
            <ServiceItem
              key={item.id}
              item={item}
              choice={choices.get(item.id)}
              programIndex={indexIn(item, state.program)}
              previewIndex={indexIn(item, state.preview)}
            />
          ))}
        </ul>
      </div>
    </>
  )
}
