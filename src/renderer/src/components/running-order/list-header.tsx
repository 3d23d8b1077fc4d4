/*
 * Draws the title bar of the running order, with its count and two menus. The first menu adds
 * media, slides or PDF pages; the second opens the saved services or clears the list. Actions go
 * to the edit and removal functions or to the panel store, and the only state held here is whether
 * the saved services dialog is open. The count turns into a position while an item of the list is
 * on air.
 */
import { memo, useState } from 'react'
import { useT } from '../../i18n.tsx'
import { openDeckEditor, openPdfImport } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { DropdownMenu, MENU_SEPARATOR, PanelHeader, useConfirm } from '../../ui/index.ts'
import { addMedia } from './edits.ts'
import { clearAll } from './removals.ts'
import { ServicesModal } from './services-modal.tsx'

function Count({ total }: { total: number }) {
  const t = useT()
  // The position is 1-based, and 0 means there is none: findIndex gives -1 for a programme item
  // that is not in the list, and adding 1 makes that 0. With the third of five rows on air the
  // header reads 3/5; otherwise it reads 5.
  const position = useStore(({ serviceItems, presentation: { isLive, program } }) =>
    isLive ? serviceItems.findIndex(({ id }) => id === program?.itemId) + 1 : 0,
  )
  return (
    <span className="relative">
      <span aria-hidden>{position > 0 ? `${position}/${total}` : total}</span>
      <span className="sr-only">
        {position > 0
          ? t('service.positionOnAir', { position, total })
          : t('service.count', { count: total })}
      </span>
    </span>
  )
}

export const ListHeader = memo(function ListHeader() {
  const t = useT()
  const confirm = useConfirm()
  const isLoading = useStore((state) => state.isLoading)
  // Selecting the length rather than the array spares a redraw when rows are only edited or
  // reordered.
  const total = useStore((state) => state.serviceItems.length)
  const [servicesOpen, setServicesOpen] = useState(false)
  return (
    <>
      <PanelHeader
        title={t('service.title')}
        meta={isLoading ? null : <Count total={total} />}
        className="pr-1.5"
        actions={
          <>
            <DropdownMenu
              kebab="plus"
              label={t('service.addMenu')}
              items={[
                { label: t('service.addImages'), icon: 'image', onSelect: () => void addMedia('image') },
                { label: t('service.addVideos'), icon: 'video', onSelect: () => void addMedia('video') },
                MENU_SEPARATOR,
                {
                  label: t('service.newSlide'),
                  icon: 'slides',
                  onSelect: () => openDeckEditor(null, { append: true }),
                },
                { label: t('service.importPdf'), icon: 'filePdf', onSelect: () => openPdfImport(true) },
              ]}
            />
            <DropdownMenu
              label={t('service.moreMenu')}
              items={[
                { label: t('services.menu'), icon: 'folder', onSelect: () => setServicesOpen(true) },
                MENU_SEPARATOR,
                {
                  label: t('service.clear'),
                  icon: 'trash',
                  danger: true,
                  disabled: total === 0,
                  // The confirm function is handed over because clearAll asks the question itself
                  // and lives outside React, where the hook cannot be called.
                  onSelect: () => void clearAll(confirm),
                },
              ]}
            />
          </>
        }
      />
      <ServicesModal open={servicesOpen} onClose={() => setServicesOpen(false)} />
    </>
  )
})
