/*
 * Shows one macro as a tile that runs it on a click and offers running, editing, duplicating,
 * moving and deleting in its menu. Running goes to the store by id, and changes to the list go
 * through the macro list editor, so the tile changes when its parent passes new props.
 */
import type { MacroDef } from '#core/show/macro.ts'
import { useT } from '../../i18n.tsx'
import { runMacro } from '../../store/macros.ts'
import { cn, useConfirm } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { LibraryRow, RowButton, RowText } from '../library/library-row.tsx'
import { confirmDelete, editEntry, moveEntries, type RowPlace } from '../library/row-entries.ts'
import { duplicateMacro, macroList } from './macro-actions.ts'
import { MACRO_COLOR_CLASS } from './macro-colors.ts'

interface MacroTileProps extends RowPlace {
  macro: MacroDef
  canDuplicate: boolean
  onEdit: (macro: MacroDef) => void
}

export function MacroTile({ macro, canDuplicate, onEdit, ...place }: MacroTileProps) {
  const { id, name } = macro
  const t = useT()
  const confirm = useConfirm()
  // The tile's button and the menu entry share this one busy state, so a run started from either
  // place counts for both.
  const [running, whenIdle] = useBusy()
  const run = () => whenIdle(() => runMacro(id))

  // Settles after the question and the removal are both done, so whoever awaits it can look at the
  // list afterwards. If the question is declined, nothing is removed. The name in the toast comes
  // from this render, so it is still at hand once the macro is gone.
  async function remove() {
    if (await confirmDelete(t, confirm, name, t('macros.deleteBody'))) {
      await macroList.remove(id, t('macros.deleted', { name }))
    }
  }

  return (
    <LibraryRow
      name={name}
      className="h-12 border border-line-strong"
      menu={[
        { label: t('macros.run'), icon: 'play', onSelect: run },
        editEntry(t, () => onEdit(macro)),
        {
          label: t('ui.duplicate'),
          icon: 'copy',
          disabled: !canDuplicate,
          onSelect: () => void duplicateMacro(id),
        },
        ...moveEntries(t, place, (step) => macroList.move(id, step)),
      ]}
      onDelete={remove}
    >
      <RowButton
        aria-label={t('macros.runNamed', { name })}
        aria-disabled={running || undefined}
        className="pr-0"
        onClick={run}
      >
        <span className={cn('h-7 w-0.75 shrink-0 rounded-full', MACRO_COLOR_CLASS[macro.color])} />
        <RowText title={name}>{t('macros.actionCount', { count: macro.actions.length })}</RowText>
      </RowButton>
    </LibraryRow>
  )
}
