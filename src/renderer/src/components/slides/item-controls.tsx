/*
 * Puts an item's arrangement, transpose, media and timing controls in one row that does not
 * shrink, memoised so that a parent's render with the same item object draws none of them again.
 */
import { memo } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { MediaOptions } from '../media/media-options.tsx'
import { ArrangementButton } from '../songs/arrangement-button.tsx'
import { TransposeControl } from '../songs/transpose-control.tsx'
import { ItemTiming } from './item-timing.tsx'

/** Each draws nothing for an item that it does not concern. */
export const ItemControls = memo(function ItemControls({ item }: { item: ServiceItem }) {
  return (
    <div className="flex shrink-0 items-center gap-1">
      <ArrangementButton item={item} />
      <TransposeControl item={item} />
      <MediaOptions item={item} />
      <ItemTiming item={item} />
    </div>
  )
})
