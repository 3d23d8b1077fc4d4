/*
 * Lists the texts from useRecentMessages, and each row can be picked, shown again or forgotten.
 * Picking hands only the text to onPick, while showing again passes it to onSend with the target
 * prop, so an old text goes wherever that prop points now. The text serves as React key and as the
 * argument to forgetMessage, so the list relies on having no duplicates.
 */
import { memo } from 'react'
import type { MessagePresetKind } from '#core/timers/presets.ts'
import { useT } from '../../i18n.tsx'
import { IconButton } from '../../ui/index.ts'
import { onceOnClick } from '../../utils/input/double-click.ts'
import { RowButton } from '../library/library-row.tsx'
import { RowList } from '../library/row-list.tsx'
import { ListHeading } from '../library/split-body.tsx'
import { forgetMessage, useRecentMessages } from './message-actions.ts'
import { handFocusToField } from './message-input.ts'
import { useTargetTone } from './targets.ts'

const INK = { live: 'text-live-ink', info: 'text-info-ink', neutral: 'text-ink-3' }

interface RecentMessagesProps {
  target: MessagePresetKind
  sending: boolean
  onSend: (text: string, target: MessagePresetKind) => void
  onPick: (text: string) => void
}

export const RecentMessages = memo(function RecentMessages({
  target,
  sending,
  onSend,
  onPick,
}: RecentMessagesProps) {
  const t = useT()
  const recent = useRecentMessages()
  const tone = useTargetTone(target)
  // Stands below the hooks, because React needs the same hook calls in each render, also while the
  // list is empty.
  if (recent.length === 0) return null

  return (
    <>
      <ListHeading title={t('libraryDrawer.messages.recent')} />
      <RowList aria-label={t('libraryDrawer.messages.recent')}>
        {recent.map((text) => (
          <li key={text} className="flex h-8 items-center rounded-field pr-0.5 hover:bg-surface-2">
            <RowButton title={text} onClick={() => onPick(text)}>
              <span className="truncate text-ink-2">{text}</span>
            </RowButton>
            <IconButton
              icon="send"
              size="iconSm"
              label={t('libraryDrawer.messages.showAgain')}
              inactive={sending}
              className={INK[tone]}
              onClick={onceOnClick(() => onSend(text, target))}
            />
            <IconButton
              icon="x"
              size="iconSm"
              label={t('libraryDrawer.messages.forget')}
              onClick={(event) => {
                // Comes before forgetMessage, while the clicked button is still in the page; once
                // the text leaves the list, its row and button go too.
                handFocusToField(event)
                forgetMessage(text)
              }}
            />
          </li>
        ))}
      </RowList>
    </>
  )
})
