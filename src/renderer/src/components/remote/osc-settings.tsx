/*
 * Switches the OSC server on or off and sets its port. The shown status is what the main process
 * last answered: it is loaded once on mount and replaced by the answer to each change. The typed
 * port is kept apart from it, so an unfinished number is not sent until the field is left or Enter
 * is pressed.
 */
import { useEffect, useState } from 'react'
import { DEFAULT_OSC_PORT, type OscStatus } from '#core/remote/server.ts'
import { useT } from '../../i18n.tsx'
import { reportFailure } from '../../store/toasts.ts'
import { Callout, Field, FieldGroup, Input, SwitchField } from '../../ui/index.ts'
import { parsePort } from './server.ts'

const MAX_PORT_DIGITS = 5

export function OscSettings() {
  const t = useT()
  const [status, setStatus] = useState<OscStatus>({ enabled: false, port: DEFAULT_OSC_PORT, lan: false })
  // Null until the first edit. Until then the field follows the port in the status, also when that
  // arrives late.
  const [typed, setTyped] = useState<string | null>(null)
  const portText = typed ?? String(status.port)
  const port = parsePort(portText)

  // A failed load is ignored and leaves the initial status: off, on the default port. The void
  // keeps the promise from being returned to React, which expects a cleanup function or nothing.
  useEffect(() => void window.api.oscStatus().then(setStatus, () => undefined), [])

  /** Never busy: a click on the switch first leaves the field, and both changes must arrive. They run in order. */
  function configure(changes: { enabled?: boolean; port?: number }): void {
    // On failure the status is left alone, so the switch keeps showing the last confirmed state.
    window.api
      .oscConfigure(changes)
      .then(setStatus, (error: unknown) => reportFailure('[osc] not configured', error, 'errors.saveFailed'))
  }
  // Enter and leaving the field both come here. Once the answer to Enter has updated the status,
  // the later blur finds the same port and sends nothing.
  const commitPort = () => port !== null && port !== status.port && configure({ port })

  return (
    <FieldGroup title={t('control.oscTitle')} description={t('control.oscHint')}>
      <SwitchField
        label={t('control.oscEnabled')}
        hint={
          status.enabled ? t('control.oscRunning', { port: String(status.port) }) : t('control.oscStopped')
        }
        checked={status.enabled}
        disabled={port === null}
        onChange={(enabled) => configure({ enabled })}
      />
      <Field
        layout="inline"
        label={t('control.oscPort')}
        error={port === null && t('control.oscPortInvalid')}
        className="items-center"
      >
        <Input
          inputMode="numeric"
          className="w-24 text-right font-mono"
          value={portText}
          onChange={(event) => setTyped(event.target.value.replace(/\D/g, '').slice(0, MAX_PORT_DIGITS))}
          onBlur={commitPort}
          onKeyDown={({ key }) => key === 'Enter' && commitPort()}
        />
      </Field>
      {status.error && (
        <Callout tone="danger" role="alert">
          {t('control.oscError', { error: status.error })}
        </Callout>
      )}
      {status.enabled && status.lan && <Callout>{t('control.oscLanWarning')}</Callout>}
      <p className="text-caption text-ink-3 select-text">{t('control.oscAddresses')}</p>
    </FieldGroup>
  )
}
