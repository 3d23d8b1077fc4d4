import type { BibleMeta } from '#core/bible/bible.ts'
import { useT } from '../../i18n.tsx'
import { Button, cn, DropdownMenu, Icon, MENU_SEPARATOR, Tooltip, useConfirm } from '../../ui/index.ts'
import { LibraryHeader } from '../library/library-header.tsx'
import { bibleInfoSaved, deleteBible, importBible, useBibleList } from './bible-list.ts'
import { type BibleVersion, BibleVersionsPopover } from './versions-popover.tsx'

export interface ChosenBibles {
  primary: BibleMeta | undefined
  second: BibleMeta | undefined
}

export function BibleHeader({ primary, second }: ChosenBibles) {
  const t = useT()
  const confirm = useConfirm()
  const importing = useBibleList((list) => list.importing)
  const versions: BibleVersion[] = []
  if (primary) versions.push({ role: 'primary', meta: primary })
  if (second) versions.push({ role: 'secondary', meta: second })

  const actions = (
    <>
      {primary && <BibleVersionsPopover versions={versions} onSaved={bibleInfoSaved} />}
      <Tooltip label={t('bible.importTitle')}>
        <Button
          variant="outline"
          busy={importing}
          aria-label={t('library.import')}
          className={cn('h-7 rounded-inner px-2 text-caption', primary && 'w-7 px-0')}
          onClick={() => void importBible()}
        >
          {!importing && <Icon name="upload" size={14} />}
          {!primary && t('library.import')}
        </Button>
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
              onSelect: () => void importBible(),
            },
            MENU_SEPARATOR,
            {
              label: t('bible.delete'),
              icon: 'trash',
              danger: true,
              onSelect: () => void deleteBible(primary, confirm),
            },
          ]}
        />
      )}
    </>
  )
  return <LibraryHeader tab="bible" actions={actions} />
}
