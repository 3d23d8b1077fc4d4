/*
 * Draws an item's slides as buttons that send a `select` command with the ids of item and slide.
 * `SlideCards` turns the two indexes into a tally for each card, and `tallyOf` ranks program above
 * preview. `TapHint` reads from the show store whether a tap goes live or cues.
 */
import { memo } from 'react'
import type { PlaylistItem } from '#core/running-order/playlist.ts'
import type { Slide } from '#core/slide.ts'
import { CommandButton } from './command-button.tsx'
import { Icon } from './icon.tsx'
import { kindIcon } from './screen.tsx'
import { type Tally, useShow } from './show.ts'
import { L } from './texts.ts'

/**
 * The tally comes in ready-made instead of being read from the store here: when the program moves
 * from slide 2 to slide 3, the props of the other cards stay equal and `memo` skips them.
 */
const SlideCard = memo(function SlideCard(props: { itemId: string; slide: Slide; tally: Tally }) {
  const { itemId, slide, tally } = props
  const icon = kindIcon(slide)
  return (
    <CommandButton
      command="select"
      payload={{ itemId, slideId: slide.id }}
      className="card"
      data-tally={tally}
      aria-current={tally === 'live'}
    >
      <span className="eyebrow cut">{slide.label || '\u00a0'}</span>
      <span className="words" dir="auto">
        {icon ? <Icon name={icon} size={22} /> : slide.lines.join(' ')}
      </span>
    </CommandButton>
  )
})

export interface SlideCardsProps {
  item: PlaylistItem
  /** Of the slides on program and in the preview; -1 when they lie in another item. */
  programIndex: number
  previewIndex: number
}

/**
 * With both indexes at 4, card 4 is 'live' and no card is 'cue'.
 */
export const tallyOf = (onProgram: boolean, inPreview: boolean): Tally =>
  onProgram ? 'live' : inPreview ? 'cue' : undefined

export function SlideCards({ item, programIndex, previewIndex }: SlideCardsProps) {
  return (
    <div className="cards">
      {item.slides.map((slide, index) => (
        // By position: ids may repeat within an item.
        <SlideCard
          key={index}
          itemId={item.id}
          slide={slide}
          tally={tallyOf(index === programIndex, index === previewIndex)}
        />
      ))}
    </div>
  )
}

export function TapHint() {
  return <p className="hint">{useShow(({ state }) => (state.isLive ? L.tapGoesLive : L.tapCues))}</p>
}
