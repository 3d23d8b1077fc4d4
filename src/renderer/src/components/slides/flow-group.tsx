import { memo, useRef } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import type { Slide } from '#core/slide.ts'
import { useT } from '../../i18n.tsx'
import { cn, Dot, ITEM_TYPE_KEY, TypeTile, useActivated, useNearView } from '../../ui/index.ts'
import { cardGridHeight } from './card-layout.ts'
import { ItemControls } from './item-controls.tsx'
import { SlideCards } from './slide-cards.tsx'

interface FlowGroupProps {
  item: ServiceItem
  slides: readonly Slide[]
  index: number
  /** It holds the cue or the program, whose card must be there to be scrolled to. */
  eager: boolean
  selected: boolean
  onAir: boolean
}

function GroupHeading({ item, slides, index, selected, onAir }: FlowGroupProps) {
  const t = useT()
  return (
    <header className={cn('@container sticky top-0 z-2 h-13 border-b bg-well', selected && 'border-focus')}>
      <div className="flex h-full items-center gap-2.5 px-3">
        <span className="min-w-4 text-right text-2xs font-semibold text-ink-4 tabular-nums">{index + 1}</span>
        <TypeTile type={item.type} className="@max-sm:hidden" />
        <div className="min-w-0 flex-1">
          <div className="flex items-center gap-2">
            <h3 className="truncate font-display text-title font-semibold">{item.title}</h3>
            {onAir && <Dot tone="live" pulse label={t('service.onAir')} />}
          </div>
          <p className="truncate text-2xs text-ink-3">
            {t(`itemType.${ITEM_TYPE_KEY[item.type]}`)} · {t('grid.slides', { count: slides.length })}
          </p>
        </div>
        <ItemControls item={item} />
      </div>
    </header>
  )
}

/** Far from the view it is a blank of its final height, so that the scroll bar and every scroll to a page are right. */
export const FlowGroup = memo(function FlowGroup(props: FlowGroupProps) {
  const { item, slides, eager } = props
  const t = useT()
  const ref = useRef<HTMLElement>(null)
  const drawn = useNearView(ref) || eager
  // The heading stays: an editor that was opened from it must outlast the show's scrolling away.
  const hasHeading = useActivated(drawn)
  return (
    <section ref={ref} aria-label={item.title} data-group-of={item.id}>
      {item.section && <p className="truncate px-3 pt-4 eyebrow">{item.section}</p>}
      {hasHeading ? <GroupHeading {...props} /> : <div className="h-13" />}
      {slides.length === 0 ? (
        <p className="p-3 text-caption text-ink-4">{t('grid.noSlides')}</p>
      ) : drawn ? (
        <SlideCards item={item} slides={slides} />
      ) : (
        <div style={{ height: cardGridHeight(slides.length) }} />
      )}
    </section>
  )
})
