/*
 * Shows the actions of a macro as an ordered list that can be added to, edited, moved and removed
 * from, together with the menu that adds to it. The rows belong to the caller: each change builds
 * a new array and hands it to onChange, and the list redraws when that array comes back as a prop.
 * The choices for timers, props and audio are read from the store once here and shared by the add
 * menu and every row's fields.
 */
import { useMemo } from 'react'
import { MACRO_LIMITS } from '#core/limits.ts'
import { MACRO_ACTION_TYPES, type MacroAction, parseMacroAction } from '#core/show/macro.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { DropdownMenu, GrowingList, Icon, OrderButtons } from '../../ui/index.ts'
import { swapped } from '../../utils/data/swapped.ts'
import { ActionFields } from './action-fields.tsx'
import { ACTION_ICON, type ActionRefs, newAction } from './action-kinds.ts'

/** An action has no id, and its row must keep the focus while it moves. */
export interface ActionRow {
  /**
   * Serves React as the row's identity. It is not part of the action and is left out when the
   * macro is saved.
   */
  key: string
  action: MacroAction
}

/**
 * Each call makes a new key, so calling it again for an existing action would remount its row and
 * lose the focus. Edits therefore reuse the old key and replace the action alone.
 */
export const asRow = (action: MacroAction): ActionRow => ({ key: crypto.randomUUID(), action })

function useActionRefs(): ActionRefs {
  const t = useT()
  const presets = useStore((state) => state.timerPresets)
  const props = useStore((state) => state.props)
  const media = useStore((state) => state.mediaItems)
  // Mapping makes new arrays, so the result is kept until the translator or one of the three lists
  // changes.
  return useMemo(() => {
    const named = ({ id, name }: { id: string; name: string }) => ({
      value: id,
      label: name || t('macros.unnamed'),
    })
    return {
      timer: presets.map(named),
      prop: props.map(named),
      audioPlay: media
        .filter(({ kind }) => kind === 'audio')
        .map(({ hash, originalName }) => ({ value: hash, label: originalName })),
    }
  }, [t, presets, props, media])
}

export function ActionList({ rows, onChange }: { rows: ActionRow[]; onChange: (rows: ActionRow[]) => void }) {
  const t = useT()
  const refs = useActionRefs()
  // A trial action is built for every type and parsed to see whether it is complete. With no timer
  // presets, the trial timer action has an empty preset id; where the parser answers with nothing
  // for such an action, the menu entry is disabled. The trial action itself is what gets added on
  // selection, so it is exactly the one that was checked.
  const kinds = MACRO_ACTION_TYPES.map((type) => {
    const action = newAction(type, refs)
    return {
      label: t(`macros.action.${type}`),
      icon: ACTION_ICON[type],
      disabled: !parseMacroAction(action),
      onSelect: () => onChange([...rows, asRow(action)]),
    }
  })

  return (
    <section className="flex min-h-0 flex-1 flex-col">
      <div className="flex h-10 shrink-0 items-start justify-between border-b">
        <h3 className="eyebrow leading-8">{t('macros.actions')}</h3>
        {rows.length < MACRO_LIMITS.actions && (
          <DropdownMenu
            items={kinds}
            label={t('macros.addAction')}
            trigger={
              <>
                <Icon name="plus" size={14} />
                {t('macros.addAction')}
              </>
            }
          />
        )}
      </div>
      {rows.length === 0 && <p className="py-8 text-center text-ink-3">{t('macros.noActions')}</p>}
      <GrowingList
        count={rows.length}
        aria-label={t('macros.actions')}
        className="scroll-py-2 divide-y overflow-y-auto"
      >
        {rows.map(({ key, action }, index) => (
          <li key={key} className="flex items-start gap-2.5 py-1.5 pr-1">
            <div className="flex h-8 min-w-56 shrink-0 items-center gap-2.5">
              <span className="min-w-4 text-right text-2xs font-semibold text-ink-3 tabular-nums">
                {index + 1}
              </span>
              <Icon name={ACTION_ICON[action.type]} className="text-ink-3" />
              <span className="font-medium">{t(`macros.action.${action.type}`)}</span>
            </div>
            <div className="flex min-w-0 flex-1 gap-2">
              <ActionFields
                action={action}
                refs={refs}
                onChange={(changed) => onChange(rows.with(index, { key, action: changed }))}
              />
            </div>
            <div className="pt-0.5">
              <OrderButtons
                index={index}
                count={rows.length}
                removeLabel={t('common.remove')}
                onMove={(step) => onChange(swapped(rows, index, index + step))}
                onRemove={() => onChange(rows.toSpliced(index, 1))}
              />
            </div>
          </li>
        ))}
      </GrowingList>
    </section>
  )
}
