/*
 * A rail button that opens the connection panel and sums up the connection in its label, tooltip
 * and dot. A status that has not arrived yet gets the dot of a disconnected one.
 */
import { useT } from '../../i18n.tsx'
import { openCalvestaPanel } from '../../store/panels.ts'
import { RailButton } from '../shell/rail-button.tsx'
import { connectionText } from './status-texts.ts'
import { useCalvestaStatus } from './use-calvesta-status.ts'

/**
 * Syncing is no state of its own: it happens while connected, and its pulsing dot then replaces
 * the colour given here.
 */
const DOTS = {
  connected: 'bg-success',
  reauth: 'bg-danger',
  connecting: 'bg-ink-4',
  disconnected: 'bg-ink-4',
}

export function CalvestaButton() {
  const t = useT()
  const status = useCalvestaStatus()
  const connected = status?.state === 'connected'
  const syncing = connected && status.syncing
  const name = (connected && status.church?.name) || t('calvesta.button')
  const tip = connectionText(t, status) + (syncing ? ` · ${t('calvesta.statusSyncing')}` : '')
  return (
    <RailButton
      icon="cloud"
      label={`${name} · ${tip}`}
      tooltip={tip}
      dot={syncing ? 'bg-warning' : DOTS[status?.state ?? 'disconnected']}
      dotPulse={syncing}
      onClick={() => openCalvestaPanel()}
    />
  )
}
