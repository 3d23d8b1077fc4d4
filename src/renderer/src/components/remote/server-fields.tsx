/*
 * Holds the server fields that the popover and the settings share. They keep no state of their
 * own: values come in through the server object, and changes go out through setPortText, savePort
 * and setLan.
 */
import { MAX_LISTEN_PORT, MIN_LISTEN_PORT } from '#core/remote/server.ts'
import { useT } from '../../i18n.tsx'
import { Callout, Field, Input, SwitchField } from '../../ui/index.ts'
import { savePort, setLan } from './server.ts'
import type { RemoteServerControls } from './use-remote-server.ts'

export interface ServerProps {
  server: RemoteServerControls
}

export function LanSwitch({ server: { lan } }: ServerProps) {
  const t = useT()
  const hint = t(lan ? 'remoteControl.hintLan' : 'remoteControl.hintLocal')
  return <SwitchField label={t('remoteControl.lan')} hint={hint} checked={lan} onChange={setLan} />
}

/**
 * Each key press changes only portText. The port is saved on Enter or on leaving the field, and
 * not while typedPort is null, when the error shows instead. The field is locked while the server
 * runs or is busy.
 */
export function RemotePortField({ server }: ServerProps) {
  const t = useT()
  const commitPort = () => server.typedPort !== null && savePort(server.typedPort)
  return (
    <Field
      label={t('remoteControl.port')}
      error={server.typedPort === null && t('remoteControl.portInvalid')}
    >
      <Input
        type="number"
        min={MIN_LISTEN_PORT}
        max={MAX_LISTEN_PORT}
        className="w-28 font-mono"
        value={server.portText}
        disabled={server.enabled || server.busy}
        onChange={(event) => server.setPortText(event.target.value)}
        onBlur={commitPort}
        onKeyDown={({ key }) => key === 'Enter' && commitPort()}
      />
    </Field>
  )
}

/**
 * Without an error the falsy value itself is returned, and React draws nothing.
 */
export function StartError({ server: { error } }: ServerProps) {
  return (
    error && (
      <Callout tone="danger" role="alert">
        {error}
      </Callout>
    )
  )
}
