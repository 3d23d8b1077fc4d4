/*
 * Shows the saved copies of the running order in a modal, with a form above them that saves the
 * current one under a name and an optional date. The list is fetched at each opening and dropped
 * on closing. Saving, overwriting and deleting each answer with a fresh list or null, and all
 * three answers go through `onAnswer`, so the modal holds the only list. Opening a copy instead
 * closes the modal once it has succeeded.
 */
import { useEffect, useState } from 'react'
import { localDay } from '#core/day.ts'
import { SERVICE_NAME_MAX } from '#core/limits.ts'
import type { SavedService } from '#core/running-order/service-item.ts'
import { useFormatter, useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import {
  Button,
  DropdownMenu,
  type DropdownMenuEntry,
  EmptyState,
  Field,
  Form,
  Input,
  MENU_SEPARATOR,
  Modal,
  ModalCloseButton,
  SkeletonRows,
  useConfirm,
  useContextMenu,
} from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { newItemId } from '../../utils/ids.ts'
import { OpenableService } from '../openable-service.tsx'
import { deleteCopy, listCopies, openCopy, overwriteCopy, saveCopy } from './saved-services.ts'

const DAY_FORMAT = { weekday: 'short', day: 'numeric', month: 'short', year: 'numeric' } as const

/**
 * `onAnswer` takes the list as it stands after a change, or null when there is no new list to
 * show. `onOpened` is called only after a copy has really been opened.
 */
interface CopyRowProps {
  copy: SavedService
  canOverwrite: boolean
  onAnswer: (copies: SavedService[] | null) => void
  onOpened: () => void
}

/**
 * Builds one set of entries for both the menu button and the context menu, so the two cannot drift
 * apart. The row changes no list itself: it passes each result up.
 */
function CopyRow({ copy, canOverwrite, onAnswer, onOpened }: CopyRowProps) {
  const t = useT()
  const formatter = useFormatter()
  const confirm = useConfirm()
  const openMenu = useContextMenu()
  // When `openCopy` answers with a falsy value, `onOpened` is not called and the modal stays as it
  // was.
  const open = () => void openCopy(copy, confirm).then((opened) => opened && onOpened())
  const label = t('libraryDrawer.rowActions', { title: copy.name })
  const entries: DropdownMenuEntry[] = [
    { label: t('services.open'), icon: 'folder', onSelect: open },
    {
      label: t('services.overwrite'),
      icon: 'refresh',
      disabled: !canOverwrite,
      // Disabled while the running order has no items, the same bound that saving has, so an empty
      // one cannot replace a copy from here.
      onSelect: () => void overwriteCopy(copy, confirm).then(onAnswer),
    },
    MENU_SEPARATOR,
    {
      label: t('common.delete'),
      icon: 'trash',
      danger: true,
      onSelect: () => void deleteCopy(copy, confirm).then(onAnswer),
    },
  ]
  // At noon no time zone moves it to another day.
  const day = copy.serviceDate && formatter.dateTime(new Date(`${copy.serviceDate}T12:00`), DAY_FORMAT)
  return (
    <li>
      <div role="presentation" onContextMenu={(event) => openMenu(event, entries, label)} className="-mr-1.5">
        <OpenableService
          title={copy.name}
          facts={[day, t('services.items', { count: copy.itemCount })]}
          open={{ children: t('services.open'), onClick: open }}
          menu={<DropdownMenu label={label} items={entries} />}
        />
      </div>
    </li>
  )
}

/**
 * Stays mounted while closed, as `open` is a prop, so a half-typed name and the chosen date are
 * still there at the next opening. The list is not kept.
 */
export function ServicesModal({ open, onClose }: { open: boolean; onClose: () => void }) {
  const t = useT()
  const count = useStore((state) => state.serviceItems.length)
  // Null means not yet listed and draws the skeleton. An empty array means listed with nothing
  // found and draws the empty state.
  const [copies, setCopies] = useState<SavedService[] | null>(null)
  const [name, setName] = useState('')
  // Passed as a function so that the day is worked out once at mount, not at each render.
  const [date, setDate] = useState(() => localDay())
  const [busy, run] = useBusy()
  // A name of spaces alone does not count. The form's submit tests this again besides the button,
  // because Enter in a field can send a form too.
  const canSave = name.trim() !== '' && count > 0
  // Set during the render, so the next opening starts with the skeleton and not with the old list.
  // The test for `copies` ends it: once the list is null the condition is false and no further
  // render is asked for.
  if (!open && copies) setCopies(null)

  useEffect(() => {
    // A null answer becomes an empty list, otherwise the skeleton would stay for good. An answer
    // that comes after closing is cleared again by the line above.
    if (open) void listCopies().then((listed) => setCopies(listed ?? []))
  }, [open])

  // Null keeps the list on show. The updater form takes the newest list, not the one from the
  // render in which the action began.
  const onAnswer = (fresh: SavedService[] | null) => setCopies((shown) => fresh ?? shown)

  async function save() {
    // Each save gets a new id, so saving twice under one name asks for two copies. A cleared date
    // field is sent as null.
    const fresh = await saveCopy({ id: newItemId(), name: name.trim(), serviceDate: date || null })
    onAnswer(fresh)
    // `name` is the text as it was when the save began. If "Easter" was sent and the field now
    // reads "Easter evening", the two differ and the new text stays; if it still reads "Easter",
    // the field is emptied.
    if (fresh) setName((now) => (now === name ? '' : now))
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      size="lg"
      icon="folder"
      title={t('services.title')}
      description={t('services.description')}
      bodyClassName="flex flex-col"
      footer={<ModalCloseButton variant="outline">{t('ui.done')}</ModalCloseButton>}
    >
      <Form className="flex items-end gap-2 border-b pb-4" onSubmit={() => canSave && run(save)}>
        <Field label={t('services.name')} className="flex-1">
          <Input
            maxLength={SERVICE_NAME_MAX}
            placeholder={t('services.namePlaceholder')}
            value={name}
            onChange={({ target }) => setName(target.value)}
          />
        </Field>
        <Field label={t('services.date')} className="w-38">
          <Input type="date" max="9999-12-31" value={date} onChange={({ target }) => setDate(target.value)} />
        </Field>
        <Button type="submit" inactive={!canSave} busy={busy}>
          {t('services.saveCurrent', { count })}
        </Button>
      </Form>
      <div className="-mx-2 -mb-4 h-72 short:h-52 overflow-y-auto px-2">
        {!copies ? (
          <SkeletonRows rows={4} className="px-0" />
        ) : copies.length === 0 ? (
          <EmptyState
            icon="folder"
            title={t('services.emptyTitle')}
            description={t('services.emptyBody')}
            className="h-full"
          />
        ) : (
          <ul aria-label={t('services.title')} className="divide-y">
            {copies.map((copy) => (
              <CopyRow
                key={copy.id}
                copy={copy}
                canOverwrite={count > 0}
                onAnswer={onAnswer}
                onOpened={onClose}
              />
            ))}
          </ul>
        )}
      </div>
    </Modal>
  )
}
