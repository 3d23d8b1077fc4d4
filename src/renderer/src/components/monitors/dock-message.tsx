import { useState } from 'react'
import { MESSAGE_MAX_CHARS } from '#core/limits.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Badge, cn, IconButton, Input } from '../../ui/index.ts'
import { DOCK_MESSAGE_INPUT_ID } from '../../utils/shortcuts.ts'
import { useBusy } from '../../utils/use-busy.ts'
import { LiveMessageText } from '../messages/live-message-text.tsx'
import { sendTo, takeDownMessage } from '../messages/message-actions.ts'
import { DockRow, keepFocusInRow } from './dock-row.tsx'

function MessageForm() {
  const t = useT()
  const [text, setText] = useState('')
  const [busy, run] = useBusy()
  async function submit() {
    // What was typed while it was on its way stays.
    if (await sendTo('audience', text)) setText((now) => (now === text ? '' : now))
  }
  return (
    <form
      className="flex gap-1"
      onSubmit={(event) => {
        event.preventDefault()
        if (text.trim()) run(submit)
      }}
    >
      <Input
        id={DOCK_MESSAGE_INPUT_ID}
        inputSize="sm"
        autoComplete="off"
        maxLength={MESSAGE_MAX_CHARS}
        placeholder={t('libraryDrawer.messages.placeholder')}
        aria-label={t('libraryDrawer.messages.label')}
        value={text}
        onChange={(event) => setText(event.target.value)}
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
    </form>
  )
}

function MessageOnAir({ text }: { text: string }) {
  const t = useT()
  const isLive = useStore((state) => state.isLive)
  return (
    <div
      className={cn(
        'mt-1 flex items-start rounded-field p-0.5 pl-2',
        isLive ? 'bg-live-tint' : 'bg-surface-2',
      )}
    >
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-1.5 gap-y-1 py-1.25">
        <Badge tone={isLive ? 'live' : 'neutral'} dot={isLive ? 'pulse' : true} caps>
          {t('libraryDrawer.messages.onScreen')}
        </Badge>
        <span className="text-caption wrap-anywhere">
          <LiveMessageText text={text} />
        </span>
      </div>
      <IconButton
        size="iconSm"
        icon="x"
        label={t('message.removeHint')}
        onClick={(event) => {
          keepFocusInRow(event)
          takeDownMessage('audience')
        }}
      />
    </div>
  )
}

export function DockMessage() {
  const onAir = useStore((state) => state.presentation.layers.message?.text)
  return (
    <DockRow tab="messages" icon="message" lineClassName="h-8">
      <MessageForm />
      <div aria-live="polite">{onAir && <MessageOnAir text={onAir} />}</div>
    </DockRow>
  )
}
