/*
 * Edits one macro in a modal dialog: its name, its colour and its actions. The initial macro is
 * copied into local state when the editor mounts, and edits stay there until saving passes a
 * complete macro to onSave. From the same state the render works out whether there are unsaved
 * changes and whether saving is allowed. As later changes of initial do not reach the state, the
 * parent must mount a new editor for another macro.
 */
import { useId, useState } from 'react'
import { MACRO_LIMITS } from '#core/limits.ts'
import { sameValue } from '#core/same-value.ts'
import { MACRO_COLORS, type MacroColor, type MacroDef, parseMacroAction } from '#core/show/macro.ts'
import { useT } from '../../i18n.tsx'
import { Callout, cn, Field, Input, Modal, ModalCloseButton, SaveButton } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { ActionList, asRow } from './action-list.tsx'
import { MACRO_COLOR_CLASS } from './macro-colors.ts'

function ColorChoice({ value, onChange }: { value: MacroColor; onChange: (color: MacroColor) => void }) {
  const t = useT()
  // The radios need a shared name to act as one group, and the generated id keeps it apart from
  // other groups on the page.
  const group = useId()
  return (
    <div role="radiogroup" aria-label={t('macros.color')} className="flex h-9 items-center gap-1">
      {MACRO_COLORS.map((color) => (
        <input
          key={color}
          type="radio"
          name={group}
          aria-label={t(`macros.colors.${color}`)}
          title={t(`macros.colors.${color}`)}
          checked={color === value}
          onChange={() => onChange(color)}
          className={cn(
            'size-8 appearance-none rounded-full border-2 border-transparent bg-clip-content p-0.5 checked:border-ink',
            MACRO_COLOR_CLASS[color],
          )}
        />
      ))}
    </div>
  )
}

interface MacroEditorProps {
  initial: MacroDef
  isNew: boolean
  open: boolean
  /** True once it is stored. */
  onSave: (macro: MacroDef) => Promise<boolean>
  onClose: () => void
}

export function MacroEditor({ initial, isNew, open, onSave, onClose }: MacroEditorProps) {
  const t = useT()
  const [name, setName] = useState(initial.name)
  const [color, setColor] = useState(initial.color)
  // The initializer is passed as a function because asRow makes random keys: they are made for the
  // first render and then stay with the rows.
  const [rows, setRows] = useState(() => initial.actions.map(asRow))
  const [saving, run] = useBusy()
  // Rebuilt on each render with the row keys stripped, so it has the same shape as initial and the
  // two can be compared for the dirty flag.
  const macro = { id: initial.id, name, color, actions: rows.map(({ action }) => action) }
  // The main process would drop such an action without a word.
  const incomplete = !macro.actions.every(parseMacroAction)
  // A name of spaces alone does not count. An empty action list does pass, because every is true
  // for an empty array.
  const canSave = !!name.trim() && !incomplete

  // The modal can call this without the button, so the condition is checked here too. The name is
  // trimmed at this point, not while typing: two spaces and Intro are stored as Intro. The dialog
  // closes when onSave answers true; on false it stays open with the edits kept.
  function save() {
    if (canSave) run(async () => (await onSave({ ...macro, name: name.trim() })) && onClose())
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      dirty={!sameValue(macro, initial)}
      saving={saving}
      onSave={save}
      size="lg"
      icon="zap"
      title={t(isNew ? 'macros.newTitle' : 'macros.editTitle')}
      bodyClassName="flex h-120 flex-initial flex-col gap-4 pb-0"
      footer={
        <>
          <ModalCloseButton />
          <SaveButton disabled={!canSave} busy={saving} onClick={save} />
        </>
      }
    >
      <div className="flex gap-4">
        <Field label={t('macros.name')} className="flex-1">
          <Input
            autoComplete="off"
            maxLength={MACRO_LIMITS.name}
            placeholder={t('macros.namePlaceholder')}
            value={name}
            onChange={({ target }) => setName(target.value)}
          />
        </Field>
        <Field label={t('macros.color')}>
          <ColorChoice value={color} onChange={setColor} />
        </Field>
      </div>
      <ActionList rows={rows} onChange={setRows} />
      {incomplete && <Callout className="mb-4">{t('macros.incomplete')}</Callout>}
    </Modal>
  )
}
