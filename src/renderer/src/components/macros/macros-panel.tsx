/*
 * Lists the stored macros in the library and opens the editor for a new or an existing one. The
 * macros come from the store, and a dialog request carries the macro to edit from a button or tile
 * to the editor. Saving goes through saveMacro, and the editor closes itself through close when
 * that succeeds. While the store is loading, placeholders are shown in place of the tiles.
 */
import { MACRO_LIMITS } from '#core/limits.ts'
import type { MacroDef } from '#core/show/macro.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { EmptyState, PanelBody, SkeletonGrid, useDialogRequest } from '../../ui/index.ts'
import { HeaderAction } from '../library/header-action.tsx'
import { LibraryHeader } from '../library/library-header.tsx'
import { placeOf } from '../library/row-entries.ts'
import { RowList } from '../library/row-list.tsx'
import { newMacro, saveMacro } from './macro-actions.ts'
import { MacroEditor } from './macro-editor.tsx'
import { MacroTile } from './macro-tile.tsx'

export function MacrosPanel() {
  const t = useT()
  const macros = useStore((state) => state.macros)
  const isLoading = useStore((state) => state.isLoading)
  // The request's key is used as the editor's key, so a new key mounts a fresh editor whose state
  // starts from the new initial macro. The open flag is separate from shown, which lets the editor
  // stay mounted while it is closed.
  const { shown, show, close } = useDialogRequest<{ initial: MacroDef; isNew: boolean }>()
  // At the limit the button for a new macro goes away and the duplicate entry of each tile is
  // disabled; editing remains possible.
  const hasRoom = macros.length < MACRO_LIMITS.macros

  return (
    <>
      <LibraryHeader
        tab="macros"
        actions={
          hasRoom && (
            <HeaderAction onClick={() => show({ initial: newMacro(), isNew: true })}>
              {t('macros.new')}
            </HeaderAction>
          )
        }
      />
      <PanelBody className="scroll-py-2">
        <p className="px-3 py-2 text-2xs text-ink-3">{t('macros.hint')}</p>
        {isLoading ? (
          <SkeletonGrid count={4} aspect={3} />
        ) : macros.length === 0 ? (
          <EmptyState compact icon="zap" title={t('macros.emptyTitle')} description={t('macros.emptyBody')} />
        ) : (
          <RowList
            aria-label={t('libraryDrawer.tabs.macros')}
            className="grid-cols-[repeat(auto-fill,minmax(150px,1fr))] gap-1.5 px-3 pb-3"
          >
            {macros.map((macro, index) => (
              <MacroTile
                key={macro.id}
                macro={macro}
                canDuplicate={hasRoom}
                onEdit={(initial) => show({ initial, isNew: false })}
                {...placeOf(index, macros)}
              />
            ))}
          </RowList>
        )}
      </PanelBody>
      {shown && (
        <MacroEditor
          key={shown.key}
          {...shown.request}
          open={shown.open}
          onSave={saveMacro}
          onClose={close}
        />
      )}
    </>
  )
}
