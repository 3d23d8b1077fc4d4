/*
 * Shows the message that a target has on air, with a button to take it down. The band follows the
 * store: the button only asks for the removal, and the band goes once the target's text is null.
 */
import type { MouseEvent } from 'react'
import type { MessagePresetKind } from '#core/timers/presets.ts'
import { useT } from '../../i18n.tsx'
import { useStore } from '../../store/state.ts'
import { Badge, cn, IconButton, TONE_CLASSES } from '../../ui/index.ts'
import { aimDoubleClick } from '../../utils/input/double-click.ts'
import { LiveMessageText } from './live-message-text.tsx'
import { takeDownMessage } from './message-actions.ts'
import { handFocusToField } from './message-input.ts'
import { TARGETS, useTargetTone } from './targets.ts'

interface OnAirBandProps {
  target: MessagePresetKind
  /** Where the focus goes when the band's own button takes the band away. */
  passFocus?: (event: MouseEvent<HTMLElement>) => void
}

export function OnAirBand({ target, passFocus = handFocusToField }: OnAirBandProps) {
  const t = useT()
  // Only null means that nothing is on air; the check below would still draw a band for an empty
  // text.
  const text = useStore(TARGETS[target].onAir)
  const tone = useTargetTone(target)
  if (text === null) return null

  return (
    <div role="status" className={cn('flex items-start rounded-field py-1 pr-1 pl-2.5', TONE_CLASSES[tone])}>
      <div className="min-w-0 flex-1 py-0.5">
        <Badge tone={tone} dot={tone === 'live' ? 'pulse' : true} className="bg-transparent px-0">
          {t(TARGETS[target].badge)}
        </Badge>
        <p className="wrap-break-word text-ink tabular-nums">
          <LiveMessageText text={text} />
        </p>
      </div>
      <IconButton
        icon="x"
        size="iconSm"
        label={t(TARGETS[target].takeDown)}
        onClick={(event) => {
          // A saved message moves up into the band's place, and a second click would put it on air.
          aimDoubleClick(event)
          // The focus has to move while the button still exists, so this comes before the
          // take-down.
          passFocus(event)
          takeDownMessage(target)
        }}
      />
    </div>
  )
}
