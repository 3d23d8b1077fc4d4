/*
 * Picks a single status for the badge and uses its key for both the text and the styling
 * attribute.
 */
import type { PresentationState } from '#core/show/state.ts'
import type { SharedTexts } from '#i18n/lan-texts.ts'

interface StatusBadgeProps {
  texts: SharedTexts
  reconnecting: boolean
  state: Pick<PresentationState, 'isBlack' | 'isLive'> | null
}

/**
 * The order is the rank: reconnecting hides what the last state said, and black hides live.
 * Without a state the badge reads offline.
 */
function statusOf({ reconnecting, state }: StatusBadgeProps): keyof SharedTexts {
  if (reconnecting) return 'reconnecting'
  if (state?.isBlack) return 'badgeBlack'
  return state?.isLive ? 'badgeLive' : 'badgeOffline'
}

export function StatusBadge(props: StatusBadgeProps) {
  const status = statusOf(props)
  return (
    <span role="status" className="badge" data-status={status}>
      {props.texts[status]}
    </span>
  )
}
