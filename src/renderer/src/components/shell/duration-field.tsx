/*
 * Edits the duration of a transition, by preset buttons or by a number typed in milliseconds. A
 * preset reports at once, while typed text stays a draft until Enter, Escape or leaving the field
 * commits it. Both ways pass on a copy of the whole transition with only its duration replaced.
 * The value itself belongs to the parent.
 */
import { MAX_TRANSITION_MS } from '#core/limits.ts'
import { clampNumber } from '#core/parse.ts'
import type { Transition } from '#core/show/transition.ts'
import { useT } from '../../i18n.tsx'
import { Button, cn, Input } from '../../ui/index.ts'
import { useTypedText } from '../../utils/hooks/use-typed-text.ts'

/**
 * In milliseconds; the buttons show them as seconds, so 250 reads as 0.25.
 */
const DURATION_PRESETS = [250, 500, 1000, 2000]

interface DurationFieldProps {
  value: Transition
  onChange: (value: Transition) => void
}

export function DurationField({ value, onChange }: DurationFieldProps) {
  const t = useT()
  const { text, type, drop } = useTypedText(String(value.ms))

  function commit() {
    // Number('') is 0, so blank text is passed as null instead and falls back to the current
    // duration. Otherwise emptying the field would set the duration to 0.
    const ms = clampNumber(text.trim() ? Math.round(Number(text)) : null, 0, MAX_TRANSITION_MS, value.ms)
    // Comes before the comparison, because the draft has to go even when nothing changes: 9000
    // typed at the upper limit gives the same duration again, and the field must return to it.
    drop()
    // Enter is usually followed by a blur, which commits a second time. By then the duration is
    // the same and no second change is reported.
    if (ms !== value.ms) onChange({ ...value, ms })
  }

  return (
    <div className="flex flex-col gap-1.5">
      <span className="text-caption font-medium text-ink-2">{t('live.transitionDuration')}</span>
      <div className="flex items-center gap-1">
        {DURATION_PRESETS.map((ms) => (
          <Button
            key={ms}
            variant="subtle"
            size="sm"
            aria-pressed={ms === value.ms}
            className={cn(
              'min-w-0 flex-1 px-1 text-caption tabular-nums',
              'aria-pressed:border-transparent aria-pressed:bg-brand-tint aria-pressed:text-brand-ink',
            )}
            onClick={() => onChange({ ...value, ms })}
          >
            {t('common.seconds', { seconds: ms / 1000 })}
          </Button>
        ))}
        <div className="relative ml-1 flex w-21.5 shrink-0 items-center">
          <Input
            type="number"
            inputSize="sm"
            min={0}
            max={MAX_TRANSITION_MS}
            step={50}
            aria-label={t('live.transitionMs')}
            value={text}
            className="pr-6.5 pl-2 tabular-nums"
            onChange={(event) => type(event.target.value)}
            onBlur={commit}
            onKeyDown={(event) => {
              // Escape takes the field away with its popover, and then no blur is heard.
              if (event.key === 'Enter' || event.key === 'Escape') commit()
              // Enter in an input would otherwise submit a form around it.
              if (event.key === 'Enter') event.preventDefault()
            }}
          />
          <span aria-hidden className="pointer-events-none absolute right-2 text-2xs text-ink-4">
            {t('controls.ms')}
          </span>
        </div>
      </div>
    </div>
  )
}
