/*
 * Builds the action row of the Bible tab and hands it to the shared library header. What appears
 * depends on whether a primary Bible is chosen: without one there is only a labelled import
 * button, with one a compact icon, the versions popover and a menu. The busy state comes from the
 * Bible list store, so an import begun elsewhere shows here too.
 */
import type { BibleMeta } from '#core/bible/bible.ts'
import { useT } from '../../i18n.tsx'
import { DropdownMenu, IconButton, MENU_SEPARATOR, Tooltip, useConfirm } from '../../ui/index.ts'
import { HeaderAction } from '../library/header-action.tsx'
import { LibraryHeader } from '../library/library-header.tsx'
import { bibleInfoSaved, deleteBible, importBible, useBibleList } from './bible-list.ts'
import { type BibleVersion, BibleVersionsPopover } from './versions-popover.tsx'

export interface ChosenBibles {
  primary: BibleMeta | undefined
  second: BibleMeta | undefined
}

/**
 * Nothing awaits the promise, because `importBible` reports its own failures. The wrapper also
 * keeps the click event from being passed on.
 */
const startImport = () => void importBible()

export function BibleHeader({ primary, second }: ChosenBibles) {
  const t = useT()
  const confirm = useConfirm()
  const importing = useBibleList((list) => list.importing)
  // The primary goes first, and a Bible that is not chosen leaves no entry.
  const versions: BibleVersion[] = []
  if (primary) versions.push({ role: 'primary', meta: primary })
  if (second) versions.push({ role: 'secondary', meta: second })

  const actions = (
    <>
      {primary && <BibleVersionsPopover versions={versions} onSaved={bibleInfoSaved} />}
      <Tooltip label={t('bible.importTitle')}>
        {primary ? (
          <IconButton
            noTooltip
            icon="upload"
            size="iconSm"
            label={t('library.import')}
            busy={importing}
            onClick={startImport}
          />
        ) : (
          <HeaderAction icon="upload" busy={importing} onClick={startImport}>
            {t('library.import')}
          </HeaderAction>
        )}
      </Tooltip>
      {primary && (
        <DropdownMenu
          label={t('ui.moreActions')}
          className="-mr-1.5"
          items={[
            {
              label: t('libraryDrawer.bible.importAction'),
              icon: 'upload',
              disabled: importing,
              onSelect: startImport,
            },
            MENU_SEPARATOR,
            {
              label: t('bible.delete'),
              icon: 'trash',
              danger: true,
              // The menu deletes the primary Bible, not the second; `deleteBible` asks through
              // `confirm` before anything is removed.
              onSelect: () => void deleteBible(primary, confirm),
            },
          ]}
        />
      )}
    </>
  )
  return <LibraryHeader tab="bible" actions={actions} />
}
