/*
 * Offers the remote server in the settings, with a switch in place of the popover's connect and
 * stop buttons. The fields and the device list are the popover's own components, fed from one
 * useRemoteServer call.
 */
import { useT } from '../../i18n.tsx'
import { FieldGroup, SwitchField } from '../../ui/index.ts'
import { RemoteDeviceList } from './device-list.tsx'
import { LanSwitch, RemotePortField, StartError } from './server-fields.tsx'
import { startServer, stopServer } from './server.ts'
import { useRemoteServer } from './use-remote-server.ts'

export function RemoteSection() {
  const t = useT()
  const server = useRemoteServer()
  // port is what the running hint names, and typedPort is what the switch starts with. While
  // typedPort is null the switch is disabled.
  const { enabled, port, typedPort } = server
  return (
    <FieldGroup title={t('settings.remote')} description={t('settings.remoteHint')}>
      <SwitchField
        label={t('settings.remoteServer')}
        hint={enabled ? t('settings.remoteRunning', { port: String(port) }) : t('settings.remoteStopped')}
        checked={enabled}
        disabled={!typedPort}
        onChange={(on) => (on ? typedPort && startServer(typedPort) : stopServer())}
      />
      <LanSwitch server={server} />
      <RemotePortField server={server} />
      <StartError server={server} />
      <RemoteDeviceList devices={server.devices} />
    </FieldGroup>
  )
}
