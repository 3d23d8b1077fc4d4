import { useEffect } from 'react'
import { create } from 'zustand'
import type { ServiceItem } from '#core/running-order/service-item.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { HeaderButton } from '../slides/header-button.tsx'
import { ArrangementEditor } from './arrangement-editor.tsx'

/** Not the button's own state: the slide grid follows the show to another item while the editor is open. */
const useArrangedItemId = create<string | null>(() => null)

const arrange = (itemId: string | null) => useArrangedItemId.setState(itemId, true)

export function ArrangementButton({ item }: { item: ServiceItem }) {
  const t = useT()
  if (item.type !== 'song') return null
  return <HeaderButton icon="list" label={t('arrangement.button')} onClick={() => arrange(item.id)} />
}

export function ArrangementOverlay() {
  const itemId = useArrangedItemId()
  const item = useStore((state) => state.serviceItems.find(({ id }) => id === itemId))
  // An item that an Undo brings back must not open the editor again.
  useEffect(() => {
    if (itemId && !item) arrange(null)
  }, [itemId, item])
  return item ? <ArrangementEditor key={item.id} item={item} onClose={() => arrange(null)} /> : null
}
