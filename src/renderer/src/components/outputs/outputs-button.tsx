/*
 * Derives a count, a warning and a dot from the outputs snapshot for the rail button, and mounts
 * the dialog next to it. Whether the dialog is open lives in the store, where the dialog's save
 * code reads it too.
 */
import { statusOf } from '#core/outputs/primary-output.ts'
import { useT } from '../../i18n.tsx'
import { setOutputsPanelOpen } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { RailButton } from '../shell/rail-button.tsx'
import { OutputsPanel } from './outputs-panel.tsx'

/** Opens the Outputs dialog, and sums up the outputs' state in its name and its dot. */
export function OutputsButton() {
  const t = useT()
  const snapshot = useStore((state) => state.outputs)
  const open = useStore((state) => state.outputsPanelOpen)
  // Before the first snapshot arrives both counts are 0 and nothing needs attention.
  const enabled = snapshot?.outputs.filter((output) => output.enabled) ?? []
  const onAir = snapshot?.status.filter((status) => status.onAir).length ?? 0
  // An output without a status or an issue is treated like a disabled one: no warning.
  const needsAttention = enabled.some(
    ({ id }) => (statusOf(snapshot, id)?.issue ?? 'disabled') !== 'disabled',
  )
  const status = t('outputs.buttonStatus', { onAir, enabled: enabled.length })
  const attention = needsAttention ? t('outputs.attention') : null
  // A warning outranks being on air, so one faulty output colours the dot even while others are
  // live.
  const dot = needsAttention ? 'bg-warning' : onAir > 0 && 'bg-live-signal'

  return (
    <>
      <RailButton
        icon="monitor"
        label={[t('outputs.title'), status, attention].filter(Boolean).join(' · ')}
        tooltip={attention ?? status}
        dot={dot}
        aria-haspopup="dialog"
        onClick={() => setOutputsPanelOpen(true)}
      />
      <OutputsPanel open={open} onClose={() => setOutputsPanelOpen(false)} />
    </>
  )
}
