/*
 * Shows the slides of one item as cards, with chips above them that jump to a section. The show
 * store decides which item it is and which slides are on program or cued, and chips and cards get
 * the same two indexes, so their marks agree. After a change on program the live chip and card are
 * scrolled into view.
 */
import { useLayoutEffect, useRef } from 'react'
import { dotted } from '../../shared/texts.ts'
import { CommandButton } from '../command-button.tsx'
import { centreInRow, reveal } from '../reveal.ts'
import { sectionOf, sectionsOf } from '../sections.ts'
import { cueRef, indexIn, itemAt, useShow } from '../show.ts'
import { SlideCards, type SlideCardsProps, tallyOf, TapHint } from '../slide-cards.tsx'
import { count, L } from '../texts.ts'

function SectionChips({ item, programIndex, previewIndex }: SlideCardsProps) {
  const sections = sectionsOf(item.slides)
  if (sections.length === 0) return null
  // A chip is lit while any slide of its section is on, though a tap selects the slide paired with
  // the name.
  const [onProgram, inPreview] = [programIndex, previewIndex].map((index) => sectionOf(item.slides[index]))
  return (
    <div role="group" aria-label={L.sections} className="chips">
      {sections.map(([name, first]) => (
        <CommandButton
          key={name}
          command="select"
          payload={{ itemId: item.id, slideId: first.id }}
          className="chip"
          data-tally={tallyOf(name === onProgram, name === inPreview)}
        >
          {name}
        </CommandButton>
      ))}
    </div>
  )
}

/** The item on program, or before there is one the item in the preview. */
export function ItemPanel() {
  const { state, items } = useShow()
  const panel = useRef<HTMLElement>(null)
  const item = itemAt(items, state.program ?? state.preview)
  // A string such as "abc 3" compares by value, so a redraw with the same slide on program does
  // not run the effect again.
  const onProgram = item && state.program && `${item.id} ${state.program.slideIndex}`
  const drawn = useRef(onProgram)

  useLayoutEffect(() => {
    centreInRow(panel.current?.querySelector('.chip[data-tally="live"]'))
    // Not when the tab opens: it starts at its top.
    if (drawn.current !== onProgram)
      reveal(panel.current?.querySelector('.card[data-tally="live"]'), 'nearest')
    // Remembered for the next run, so that only a real change scrolls the card.
    drawn.current = onProgram
  }, [onProgram])

  // Stands after the hooks, which React needs in the same order on every draw.
  if (!item?.slides.length) return <p className="empty">{L.nothingOnAir}</p>
  const cards = {
    item,
    programIndex: indexIn(item, state.program),
    previewIndex: indexIn(item, cueRef(state)),
  }
  return (
    <section ref={panel} className="item">
      <header>
        <h2 className="cut">{item.title}</h2>
        <span className="meta">{dotted(count(item.slides.length), L.types[item.type])}</span>
      </header>
      <TapHint />
      <SectionChips {...cards} />
      <SlideCards {...cards} />
    </section>
  )
}
