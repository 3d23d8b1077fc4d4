/*
 * Edits a copy of one prop in a modal, with a live preview beside the fields. Changes stay in the
 * draft; on saving, the parsed form of it goes to `saveProp`. The same parsed form feeds the
 * preview, so an incomplete draft shows an empty stage and a note.
 */
import { useState } from 'react'
import { compact } from '#core/parse.ts'
import { sameValue } from '#core/same-value.ts'
import { parsePropDef, type PropDef } from '#core/show/prop.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Callout, Modal, ModalCloseButton, SaveButton } from '../../ui/index.ts'
import { useDraftSave } from '../../utils/hooks/use-draft-save.ts'
import { saveProp } from './prop-actions.ts'
import { PropFields, type PropPatch } from './prop-fields.tsx'
import { PropStage } from './prop-stage.tsx'

export function PropEditor({ initial, onClose }: { initial: PropDef; onClose: () => void }) {
  const t = useT()
  // A new prop has an id that the store does not know yet.
  const isNew = useStore(({ props }) => !props.some(({ id }) => id === initial.id))
  const [draft, setDraft] = useState(initial)
  // Patches build on the newest draft, so two in a row both count. An undefined value in a patch
  // overwrites the old one.
  const edit = (patch: PropPatch) => setDraft((newest) => compact({ ...newest, ...patch }) as PropDef)
  const kindName = t(`props.kind.${draft.kind}`)
  // A blank name is replaced by the translated name of the kind, here only: the field itself stays
  // blank.
  const complete = parsePropDef({ ...draft, name: draft.name.trim() || kindName })
  // The modal can call `save` as well as the button, so completeness is checked here too.
  const { saved, saving, save } = useDraftSave(draft, onClose, async () => !!complete && saveProp(complete))

  return (
    <Modal
      open
      size="lg"
      icon="layers"
      title={isNew ? t('props.newTitle', { kind: kindName }) : t('props.editTitle')}
      dirty={!sameValue(draft, saved)}
      saving={saving}
      onClose={onClose}
      onSave={save}
      bodyClassName="flex flex-wrap items-start gap-6"
      footer={
        <>
          <ModalCloseButton />
          <SaveButton busy={saving} inactive={!complete} onClick={save} />
        </>
      }
    >
      <PropFields draft={draft} edit={edit} />
      <div className="sticky top-0 flex w-70 flex-col gap-1.5">
        <h3 className="font-semibold text-ink-2">{t('props.preview')}</h3>
        <PropStage prop={complete} className="rounded-field ring-1 ring-line-strong" />
        {!complete && <Callout>{t('props.incomplete')}</Callout>}
      </div>
    </Modal>
  )
}
