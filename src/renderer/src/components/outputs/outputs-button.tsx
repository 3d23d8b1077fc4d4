import { statusOf } from '#core/outputs/primary-output.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import { useT } from '../../i18n.tsx'
import { RailButton } from '../shell/rail-button.tsx'

interface OutputsButtonProps {
  outputs: OutputsSnapshot | null
  onClick: () => void
}

/** Opens the Outputs dialog, and sums up the outputs' state in its name and its dot. */
export function OutputsButton({ outputs: snapshot, onClick }: OutputsButtonProps) {
  const t = useT()
  const enabled = snapshot?.outputs.filter((output) => output.enabled) ?? []
  const onAir = snapshot?.status.filter((status) => status.onAir).length ?? 0
  const needsAttention = enabled.some(
    ({ id }) => (statusOf(snapshot, id)?.issue ?? 'disabled') !== 'disabled',
  )
  const status = t('outputs.buttonStatus', { onAir, enabled: enabled.length })
  const attention = needsAttention ? t('outputs.attention') : null
  const dot = needsAttention ? 'bg-warning' : onAir > 0 && 'bg-live-signal'

  return (
    <RailButton
      icon="monitor"
      label={[t('outputs.title'), status, attention].filter(Boolean).join(' · ')}
      tooltip={attention ?? status}
      dot={dot}
      aria-haspopup="dialog"
      onClick={onClick}
    />
  )
}
