/*
 * Lists the stored timer presets, each of which can be turned into a timer, edited, moved or
 * deleted. The component reads the presets from the store and sends changes through timerPresets,
 * so the list is drawn again from the store and keeps no copy. Creating and editing are only
 * requested here: onEdit hands a request to the parent, which opens the dialog.
 */
import { memo } from 'react'
import type { TimerPreset } from '#core/timers/presets.ts'
import { timerSpecOf } from '#core/timers/timer.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Icon, IconButton, useConfirm } from '../../ui/index.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { LibraryRow, RowButton, RowText } from '../library/library-row.tsx'
import { confirmDelete, editEntry, moveEntries, placeOf } from '../library/row-entries.ts'
import { RowList } from '../library/row-list.tsx'
import { ListHeading } from '../library/split-body.tsx'
import { addTimer, type EditorRequest, timerPresets } from './timer-actions.ts'
import { NEW_SPEC, specSummary, TIMER_MODE_META } from './timer-specs.ts'

/**
 * The memo spares the list a redraw when the parent draws for other reasons, which holds only
 * while onEdit stays the same function.
 */
export const PresetList = memo(function PresetList({ onEdit }: { onEdit: (request: EditorRequest) => void }) {
  const t = useT()
  const confirm = useConfirm()
  const presets = useStore((state) => state.timerPresets)

  // Nothing is removed unless the confirmation is accepted. The name goes into both the question
  // and the message passed along with the removal.
  async function remove({ id, name }: TimerPreset) {
    if (await confirmDelete(t, confirm, name, t('timers.presets.deleteBody'))) {
      await timerPresets.remove(id, t('timers.presets.deleted', { name }))
    }
  }

  return (
    <>
      <ListHeading title={t('timers.presets.title')}>
        <IconButton
          icon="plus"
          size="iconSm"
          label={t('timers.presets.new')}
          onClick={() => onEdit({ kind: 'newPreset', spec: NEW_SPEC })}
        />
      </ListHeading>
      {presets.length === 0 && (
        <p className="px-3 pb-2 text-caption text-ink-3">{t('timers.presets.empty')}</p>
      )}
      <RowList aria-label={t('timers.presets.title')}>
        {presets.map((preset, index) => {
          const { id, name } = preset
          const label = t('timers.presets.use', { name })
          // Shared by the row's main button and its direct action. No start argument is passed, so
          // the timer is created without being started; only the main button wraps it in
          // onceOnClick.
          const use = () => void addTimer(preset)
          return (
            <LibraryRow
              key={id}
              name={name}
              menuLabel={t('timers.actions', { name })}
              directActions={[{ label, icon: 'plus', onSelect: use }]}
              menu={[
                editEntry(t, () => onEdit({ kind: 'editPreset', id, spec: timerSpecOf(preset) })),
                ...moveEntries(t, placeOf(index, presets), (step) => timerPresets.move(id, step)),
              ]}
              onDelete={() => remove(preset)}
            >
              <RowButton aria-label={label} className="gap-2" onClick={onceOnClick(use)}>
                <Icon name={TIMER_MODE_META[preset.mode].icon} className="text-ink-3" />
                <RowText title={name}>{specSummary(t, preset)}</RowText>
                <Icon name="plus" size={14} className="text-ink-4" />
              </RowButton>
            </LibraryRow>
          )
        })}
      </RowList>
    </>
  )
})
