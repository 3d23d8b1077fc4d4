import { useState } from 'react'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { useStore } from '../../store/state.ts'

/**
 * The item that a popover was opened for, while it is open; the slide grid may follow the show to another one. A popover
 * that went with its item would leave the keys that are being typed to the show.
 */
export function useItemWhileOpen(item: ServiceItem, open: boolean): ServiceItem {
  const [openedId, setOpenedId] = useState(item.id)
  if (!open && openedId !== item.id) setOpenedId(item.id)
  const opened = useStore(({ serviceItems }) => open && serviceItems.find(({ id }) => id === openedId))
  return opened || item
}
