// The controls that the panel's own field and the dialog of a saved message share.
import type { RefObject } from 'react'
import { MESSAGE_MAX_CHARS } from '#core/limits.ts'
import {
  CLOCK_TOKEN,
  CURRENT_TIMER_TOKEN,
  hasMessageTokens,
  timerToken,
} from '#core/timers/message-tokens.ts'
import { MESSAGE_PRESET_KINDS, type MessagePresetKind } from '#core/timers/presets.ts'
import type { Timer } from '#core/timers/timer.ts'
import type { Translator } from '#i18n/index.ts'
import { useT } from '../../i18n.tsx'
import { DropdownMenu, type DropdownMenuEntry, Icon, MENU_SEPARATOR, Segmented } from '../../ui/index.ts'
import { LiveMessageText } from './live-message-text.tsx'
import { TARGETS } from './targets.ts'

export const counterText = (t: Translator, text: string): string =>
  t('libraryDrawer.messages.counter', { count: text.length, max: MESSAGE_MAX_CHARS })

interface TargetPickerProps {
  value: MessagePresetKind
  onChange: (target: MessagePresetKind) => void
}

/**
 * The choices come from `MESSAGE_PRESET_KINDS`, and each takes its icon and name from `TARGETS`,
 * so a new kind needs an entry there too.
 */
export function TargetPicker(props: TargetPickerProps) {
  const t = useT()
  const options = MESSAGE_PRESET_KINDS.map((value) => ({
    value,
    icon: TARGETS[value].icon,
    label: t(TARGETS[value].name),
  }))
  return <Segmented fullWidth size="sm" ariaLabel={t('message.targetLabel')} options={options} {...props} />
}

export function ExpandedPreview({ text }: { text: string }) {
  const t = useT()
  // Without tokens the preview would only repeat the field.
  if (!hasMessageTokens(text)) return null
  return (
    <p className="text-caption wrap-break-word text-ink-3">
      {t('libraryDrawer.messages.previewLabel')}{' '}
      <span className="font-medium text-ink tabular-nums">
        <LiveMessageText text={text} />
      </span>
    </p>
  )
}

interface TokenMenuProps {
  fieldRef: RefObject<HTMLInputElement | HTMLTextAreaElement | null>
  onChange: (text: string) => void
  /** Left out where the message is saved: a timer's id ends with the program. */
  timers?: readonly Timer[] | undefined
}

/**
 * Inserts a token into the field behind `fieldRef`. The new text leaves through `onChange`, so the
 * parent has to hold the field's value and pass it back.
 */
export function TokenMenu({ fieldRef, onChange, timers }: TokenMenuProps) {
  const t = useT()

  function insertAt(token: string) {
    const field = fieldRef.current
    if (!field) return
    // Text and selection are read from the element together, so the offsets fit the value they are
    // applied to.
    const { value, selectionStart, selectionEnd } = field
    const before = value.slice(0, selectionStart ?? undefined)
    // The token replaces the selected text. Where the field reports no selection, both fallbacks
    // together put it at the end.
    const text = before + token + value.slice(selectionEnd ?? value.length)
    // A field's `maxLength` restrains typing but not a value set from code, so the limit is
    // checked here as well.
    const fits = text.length <= MESSAGE_MAX_CHARS
    // With the caret at 5, a token of 7 characters leaves it at 12. If the result would be too
    // long, the text stays and the caret goes to 5.
    const caret = before.length + (fits ? token.length : 0)
    if (fits) onChange(text)
    // By the next frame React has normally written the new value. A caret set before that could be
    // lost when the value changes.
    requestAnimationFrame(() => {
      field.focus()
      field.setSelectionRange(caret, caret)
    })
  }

  // `timers` has three cases: left out, there are no timer entries at all; empty, a disabled line
  // says that there are none; otherwise each timer gets its own entry, keyed by id.
  const entries: DropdownMenuEntry[] = [
    { label: t('libraryDrawer.messages.tokenClock'), icon: 'clock', onSelect: () => insertAt(CLOCK_TOKEN) },
    MENU_SEPARATOR,
    {
      label: t('libraryDrawer.messages.tokenCurrentTimer'),
      icon: 'timer',
      onSelect: () => insertAt(CURRENT_TIMER_TOKEN),
    },
    {
      label: t('libraryDrawer.messages.tokenNoTimers'),
      hidden: timers?.length !== 0,
      disabled: true,
      onSelect: () => {},
    },
    ...(timers ?? []).map(({ id, name }): DropdownMenuEntry => ({
      key: id,
      label: t('libraryDrawer.messages.tokenTimer', { name }),
      icon: 'timer',
      onSelect: () => insertAt(timerToken(id)),
    })),
  ]

  return (
    <DropdownMenu
      items={entries}
      align="start"
      label={t('libraryDrawer.messages.insertLabel')}
      trigger={
        <>
          {t('libraryDrawer.messages.insert')}
          <Icon name="chevronDown" size={14} />
        </>
      }
    />
  )
}
