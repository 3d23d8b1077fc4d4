import { statusOf } from '#core/outputs/primary-output.ts'
import type { OutputsSnapshot } from '#core/outputs/status.ts'
import { useT } from '../../i18n.tsx'
import { cn, IconButton, Tooltip } from '../../ui/index.ts'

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
    <Tooltip label={attention ?? status} side="right">
      <IconButton
        noTooltip
        icon="monitor"
        iconSize={18}
        label={[t('outputs.title'), status, attention].filter(Boolean).join(' · ')}
        aria-haspopup="dialog"
        badge={dot ? <span className={cn('m-0.5 size-1.75 rounded-full', dot)} /> : null}
        onClick={onClick}
      />
    </Tooltip>
  )
}
