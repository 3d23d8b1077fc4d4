/*
 * Lays out the message library: saved and recent messages on one side, and on the other a form to
 * write, send, take down or save one. The panel owns the text and the target, and the controls
 * change them through its setters. Sending runs through `showMessage`, and the result reaches the
 * on-air bands by way of the store. There is a band for each kind, not just for the target that is
 * picked.
 */
import { useRef, useState } from 'react'
import { MESSAGE_MAX_CHARS } from '#core/limits.ts'
import { CLOCK_TOKEN } from '#core/timers/message-tokens.ts'
import { MESSAGE_PRESET_KINDS, type MessagePreset, type MessagePresetKind } from '#core/timers/presets.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Button, Field, Form, Icon, Input } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'
import { LibraryHeader } from '../library/library-header.tsx'
import { SplitBody } from '../library/split-body.tsx'
import { saveMessage, showMessage, takeDownMessage } from './message-actions.ts'
import { counterText, ExpandedPreview, TargetPicker, TokenMenu } from './message-fields.tsx'
import { focusMessageInput, MESSAGE_INPUT_ID } from './message-input.ts'
import { OnAirBand } from './on-air-band.tsx'
import { RecentMessages } from './recent-messages.tsx'
import { SavedMessages } from './saved-messages.tsx'
import { TARGETS, useTargetTone } from './targets.ts'

export function MessagesPanel() {
  const t = useT()
  // The token menu needs the element itself, to read the selection and put the caret back.
  const fieldRef = useRef<HTMLInputElement>(null)
  const [target, setTarget] = useState<MessagePresetKind>('audience')
  const [text, setText] = useState('')
  // The form and both lists share this flag, so each of them knows of a send that another one
  // started.
  const [sending, run] = useBusy()
  // A message typed here is sent straight away, so it may name a running timer, and the token menu
  // gets the list.
  const timers = useStore((state) => state.timers)
  // Reducing the message to a boolean spares the panel a render when one text on air merely
  // replaces another.
  const onAir = useStore((state) => TARGETS[target].onAir(state) !== null)
  const tone = useTargetTone(target)
  // Spaces alone count as blank, in line with `showMessage`, which refuses them.
  const blank = !text.trim()

  // The caller names the target, so sending from a list neither depends on the picker nor changes
  // it, and the text in the field stays.
  const send = useLatest((message: string, to: MessagePresetKind) => run(() => showMessage(message, to)))
  // Loads a saved message into the form together with its own target, replacing what was typed
  // there. Nothing is sent until the form is submitted.
  const editBeforeSending = useLatest((preset: MessagePreset) => {
    setTarget(preset.kind)
    setText(preset.text)
    // Waiting a frame lets the new text and target be rendered before the field takes the focus.
    requestAnimationFrame(focusMessageInput)
  })
  // `text` is the value at the moment of submitting. If "Doors open" is being sent and the field
  // meanwhile reads "Doors open at 7", the two differ and the field is kept. It is also kept when
  // the send fails, ready for another try.
  const submit = () =>
    run(async () => {
      // What was typed meanwhile is the next message.
      if (await showMessage(text, target)) setText((now) => (now === text ? '' : now))
    })

  return (
    <>
      <LibraryHeader tab="messages" />
      <SplitBody
        saved={
          <>
            <SavedMessages sending={sending} onSend={send} onEditBeforeSending={editBeforeSending} />
            <RecentMessages target={target} sending={sending} onSend={send} onPick={setText} />
          </>
        }
      >
        <Form className="flex flex-col gap-2 px-3 pt-2 pb-1" onSubmit={submit}>
          <TargetPicker value={target} onChange={setTarget} />
          <p className="text-caption text-ink-3">{t(TARGETS[target].intro)}</p>
          <Field label={t(TARGETS[target].field)} hint={counterText(t, text)}>
            <Input
              ref={fieldRef}
              id={MESSAGE_INPUT_ID}
              inputSize="sm"
              autoComplete="off"
              maxLength={MESSAGE_MAX_CHARS}
              placeholder={t(TARGETS[target].placeholder)}
              value={text}
              onChange={(event) => setText(event.target.value)}
            />
          </Field>
          <ExpandedPreview text={text} />
          <div className="grid grid-cols-[1fr_1fr] gap-1 @max-[18rem]:*:nth-[n+3]:col-span-2">
            <Button
              type="submit"
              size="sm"

              variant={tone === 'live' ? 'live' : 'default'}
              inactive={blank}
              busy={sending}
            >
              {!sending && <Icon name="send" size={14} />}
              {t('libraryDrawer.messages.show')}
            </Button>
            <Button
              variant="outline"
              size="sm"

              inactive={!onAir}
              onClick={() => takeDownMessage(target)}
            >
              {t('libraryDrawer.messages.clear')}
            </Button>
            <TokenMenu fieldRef={fieldRef} onChange={setText} timers={timers} />
            <Button
              variant="outline"
              size="sm"
              disabled={blank}
              onClick={() => void saveMessage(text, target)}
            >
              {t('libraryDrawer.messages.saveAsPreset')}
            </Button>
          </div>
          <p className="text-2xs leading-3.75 text-ink-3">
            {t('libraryDrawer.messages.tokenHelp', { clock: CLOCK_TOKEN })}
          </p>
          {MESSAGE_PRESET_KINDS.map((kind) => (
            <OnAirBand key={kind} target={kind} />
          ))}
        </Form>
      </SplitBody>
    </>
  )
}
