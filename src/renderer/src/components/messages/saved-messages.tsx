/*
 * Shows the stored message presets in one group per kind, with a dialog for editing. Presets come
 * from the store, while the send and edit callbacks come in as props and are spread on to each
 * row. A click on a row sends its text to the preset's own kind, and the row's menu puts it in the
 * field, edits it, moves it or deletes it. The edit entry passes the preset up to show, so one
 * dialog in the list serves all rows.
 */
import { memo } from 'react'
import { MESSAGE_PRESET_KINDS, type MessagePreset, type MessagePresetKind } from '#core/timers/presets.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { cn, Dot, Icon, useConfirm, useDialogRequest } from '../../ui/index.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { handleNavKeys } from '../../utils/input/list-keys.ts'
import { LibraryRow, RowButton } from '../library/library-row.tsx'
import { confirmDelete, editEntry, moveEntries, placeOf, type RowPlace } from '../library/row-entries.ts'
import { RowList } from '../library/row-list.tsx'
import { ListHeading } from '../library/split-body.tsx'
import { messagePresets } from './message-actions.ts'
import { PresetDialog } from './preset-dialog.tsx'
import { TARGETS, useTargetTone } from './targets.ts'

/**
 * Limits only the name in the delete question; the row itself is cut by its CSS.
 */
const MAX_NAME = 40

interface SavedMessagesProps {
  sending: boolean
  onSend: (text: string, target: MessagePresetKind) => void
  onEditBeforeSending: (preset: MessagePreset) => void
}

export const SavedMessages = memo(function SavedMessages(props: SavedMessagesProps) {
  const t = useT()
  const presets = useStore((state) => state.messagePresets)
  // shown keeps the requested preset together with an open flag, and its key gives PresetDialog a
  // fresh state when the key changes.
  const { shown, show, close } = useDialogRequest<MessagePreset>()

  return (
    <>
      <ListHeading title={t('libraryDrawer.messages.presets')} />
      {presets.length === 0 && (
        <p className="px-3 pb-2 text-caption text-ink-3">{t('libraryDrawer.messages.presetsEmpty')}</p>
      )}
      <div role="presentation" onKeyDown={handleNavKeys}>
        {MESSAGE_PRESET_KINDS.map((kind) => {
          // Filtering keeps the store's order. The index below counts within this group, so
          // placeOf judges a row's place among its own kind, not in the whole list.
          const group = presets.filter((preset) => preset.kind === kind)
          const title = t(TARGETS[kind].group)
          return (
            group.length > 0 && (
              <section key={kind} className="pb-2">
                <h4 className="flex h-6 items-center gap-1.5 px-3 text-2xs font-semibold text-ink-3">
                  <Icon name={TARGETS[kind].icon} size={13} />
                  {title}
                </h4>
                {/* Up and Down go on into the other group. */}
                <RowList aria-label={title} onKeyDown={undefined}>
                  {group.map((preset, index) => (
                    <SavedRow
                      key={preset.id}
                      preset={preset}
                      onEdit={show}
                      {...placeOf(index, group)}
                      {...props}
                    />
                  ))}
                </RowList>
              </section>
            )
          )
        })}
      </div>
      {shown && <PresetDialog key={shown.key} preset={shown.request} open={shown.open} onClose={close} />}
    </>
  )
})

interface SavedRowProps extends SavedMessagesProps, RowPlace {
  preset: MessagePreset
  onEdit: (preset: MessagePreset) => void
}

/**
 * The rest object place holds what placeOf spread into the row, and goes unchanged to moveEntries.
 */
function SavedRow({ preset, sending, onSend, onEditBeforeSending, onEdit, ...place }: SavedRowProps) {
  const { id, text, kind } = preset
  const t = useT()
  const confirm = useConfirm()
  const tone = useTargetTone(kind)
  // Compares texts, not ids: two presets of one kind with the same text both light up, and so does
  // a preset whose text was typed by hand. With nothing on air the value is null, which equals no
  // text.
  const onAir = useStore((state) => TARGETS[kind].onAir(state) === text)

  async function remove() {
    // A text of 50 characters becomes its first 40 and an ellipsis; one of exactly 40 stays whole.
    const name = text.length > MAX_NAME ? `${text.slice(0, MAX_NAME)}…` : text
    // Without a confirmed answer the preset stays as it is.
    if (await confirmDelete(t, confirm, name, t('libraryDrawer.messages.presetDeleteBody'))) {
      await messagePresets.remove(id, t('libraryDrawer.messages.presetDeleted'))
    }
  }

  return (
    <LibraryRow
      name={text}
      className="h-8"
      menu={[
        {
          label: t('libraryDrawer.messages.presetToField'),
          icon: 'message',
          // Passes the whole preset, not just its text, so the receiver knows the kind as well.
          onSelect: () => onEditBeforeSending(preset),
        },
        editEntry(t, () => onEdit(preset)),
        ...moveEntries(t, place, (step) => messagePresets.move(id, step, (other) => other.kind)),
      ]}
      onDelete={remove}
    >
      <RowButton
        aria-label={t('libraryDrawer.messages.presetSend', { text })}
        aria-current={onAir || undefined}
        aria-disabled={sending || undefined}
        title={text}
        onClick={onceOnClick(() => onSend(text, kind))}
      >
        <Dot tone={onAir ? tone : 'off'} className="mx-0.75" />
        <span className={cn('-ml-1 flex-1 truncate', onAir && 'font-semibold')}>{text}</span>
        <Icon name="send" size={14} className="text-ink-4" />
      </RowButton>
    </LibraryRow>
  )
}
