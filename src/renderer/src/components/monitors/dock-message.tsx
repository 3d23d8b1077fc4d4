/*
 * Gives the dock a one-line field that sends a message to the audience, with the band for the
 * message on air below it. The typed text is local to the form, and the band sits outside the form
 * in a polite live region.
 */
import { useState } from 'react'
import { MESSAGE_MAX_CHARS } from '#core/limits.ts'
import { useT } from '../../i18n.tsx'
import { Form, IconButton, Input } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { DOCK_MESSAGE_INPUT_ID } from '../../utils/input/shortcuts.ts'
import { sendTo } from '../messages/message-actions.ts'
import { OnAirBand } from '../messages/on-air-band.tsx'
import { DockRow, keepFocusInRow } from './dock-row.tsx'

function MessageForm() {
  const t = useT()
  const [text, setText] = useState('')
  const [busy, run] = useBusy()
  // A failed send leaves the text in the field for another try. If "Welcome" is sent and the field
  // says "Welcome all" by the time it succeeds, the longer text stays.
  async function submit() {
    // What was typed while it was on its way stays.
    if (await sendTo('audience', text)) setText((now) => (now === text ? '' : now))
  }
  // Enter can submit even when the button looks inactive, so the form checks for blank text
  // itself. Trimming is only for this check: the text is sent as typed.
  return (
    <Form className="flex gap-1" onSubmit={() => text.trim() && run(submit)}>
      <Input
        id={DOCK_MESSAGE_INPUT_ID}
        inputSize="sm"
        className="text-ellipsis"
        autoComplete="off"
        maxLength={MESSAGE_MAX_CHARS}
        placeholder={t('libraryDrawer.messages.placeholder')}
        aria-label={t('libraryDrawer.messages.label')}
        value={text}
        onChange={(event) => setText(event.target.value)}
        // M came here without the mouse; this gives the keys back to the show.
        onKeyDown={(event) =>
          event.key === 'Escape' && !event.nativeEvent.isComposing && event.currentTarget.blur()
        }
      />
      <IconButton
        type="submit"
        variant="outline"
        size="sm"
        icon="send"
        label={t('libraryDrawer.messages.show')}
        inactive={!text.trim()}
        busy={busy}
      />
    </Form>
  )
}

export function DockMessage() {
  return (
    <DockRow tab="messages" icon="message" lineClassName="h-8">
      <MessageForm />
      <div aria-live="polite" className="*:mt-1">
        <OnAirBand target="audience" passFocus={keepFocusInRow} />
      </div>
    </DockRow>
  )
}
