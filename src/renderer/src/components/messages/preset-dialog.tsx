/*
 * Edits a saved message, both its text and its target. The fields work on local copies, and the
 * list of saved messages changes only when `messagePresets.put` is called with the edited version.
 * Closing without saving therefore leaves the stored message as it was.
 */
import { useRef, useState } from 'react'
import { MESSAGE_MAX_CHARS } from '#core/limits.ts'
import { CURRENT_TIMER_TOKEN, hasSessionTimerTokens } from '#core/timers/message-tokens.ts'
import type { MessagePreset } from '#core/timers/presets.ts'
import { useT } from '../../i18n.tsx'
import { Callout, Field, Modal, ModalCloseButton, SaveButton, Textarea } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { asSaved, messagePresets } from './message-actions.ts'
import { counterText, ExpandedPreview, TargetPicker, TokenMenu } from './message-fields.tsx'

interface PresetDialogProps {
  preset: MessagePreset
  open: boolean
  onClose: () => void
}

export function PresetDialog({ preset, open, onClose }: PresetDialogProps) {
  const t = useT()
  const fieldRef = useRef<HTMLTextAreaElement>(null)
  // The preset is read for the first render only. To show another one, the parent has to mount the
  // dialog afresh, for instance with a different key.
  const [text, setText] = useState(preset.text)
  const [kind, setKind] = useState(preset.kind)
  const [saving, run] = useBusy()
  // Worked out on each render, while `text` stays as typed. The hint about timer tokens needs the
  // typed form, as the saved form has them replaced. Keeping the id marks it as the same message.
  const edited = { id: preset.id, text: asSaved(text), kind }

  function save() {
    // The modal's own save can arrive here too, so disabling the button is not enough to keep an
    // empty message out.
    if (!edited.text) return
    // The dialog closes only if the change was accepted; otherwise it stays open with the edits in
    // place.
    run(async () => (await messagePresets.put(edited)) && onClose())
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      dirty={text !== preset.text || kind !== preset.kind}
      saving={saving}
      onSave={save}
      size="sm"
      icon="message"
      title={t('libraryDrawer.messages.presetEditTitle')}
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <ModalCloseButton />
          <SaveButton disabled={!edited.text} busy={saving} onClick={save} />
        </>
      }
    >
      <TargetPicker value={kind} onChange={setKind} />
      <Field label={t('libraryDrawer.messages.label')} hint={counterText(t, text)}>
        <Textarea
          ref={fieldRef}
          data-autofocus
          maxLength={MESSAGE_MAX_CHARS}
          className="resize-none"
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
      </Field>
      <div>
        <TokenMenu fieldRef={fieldRef} onChange={setText} />
      </div>
      {hasSessionTimerTokens(text) && (
        <Callout>{t('libraryDrawer.messages.presetTimerHint', { token: CURRENT_TIMER_TOKEN })}</Callout>
      )}
      <ExpandedPreview text={text} />
    </Modal>
  )
}
