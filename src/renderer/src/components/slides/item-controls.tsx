import { type ComponentType, memo } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { MediaOptions } from '../media/media-options.tsx'
import { ArrangementButton } from '../songs/arrangement-button.tsx'
import { TransposeControl } from '../songs/transpose-control.tsx'
import { ItemTiming } from './item-timing.tsx'

/** From left to right. Each draws nothing for an item that it does not concern. */
const CONTROLS: ComponentType<{ item: ServiceItem }>[] = [
  ArrangementButton,
  TransposeControl,
  MediaOptions,
  ItemTiming,
]

export const ItemControls = memo(function ItemControls({ item }: { item: ServiceItem }) {
  return (
    <div className="flex shrink-0 items-center gap-1">
      {CONTROLS.map((Control, place) => (
        // What is open belongs to its item: when the grid follows the show it must not pass to the next one.
        <Control key={`${item.id}:${place}`} item={item} />
      ))}
    </div>
  )
})
