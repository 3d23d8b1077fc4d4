/*
 * Shows the addresses at which a browser can open an output, or a callout that starts the server
 * when there are none. The addresses are built from the base URLs in the snapshot and the token of
 * the output, so this code keeps no copy of them. Starting the server and renewing the token both
 * go through the main process, and the new addresses arrive as new props.
 */
import { useState } from 'react'
import { normalizeResolution } from '#core/outputs/config.ts'
import { useT } from '../../i18n.tsx'
import { setRemoteStatus } from '../../store/mirrors.ts'
import { getState } from '../../store/state.ts'
import { notify, reportFailure } from '../../store/toasts.ts'
import { Button, Callout, Field, Icon, IconButton, useConfirm } from '../../ui/index.ts'
import { copyText } from '../../utils/input/clipboard.ts'
import { remoteErrorText } from '../remote/server.ts'
import { browserOptionsOf, type OutputProps } from './changes.ts'

export function BrowserSettings(props: OutputProps) {
  const t = useT()
  const { output, snapshot } = props
  const { token, alpha } = browserOptionsOf(output)
  // Both parts are encoded, so a reserved character cannot break the path or the query: the id
  // 'a/b' with the token 'x y' gives '/output/a%2Fb?k=x%20y'.
  const path = `/output/${encodeURIComponent(output.id)}?k=${encodeURIComponent(token)}`
  // One address for each base URL. Either an empty token or an empty list of base URLs leaves no
  // address, and then the callout takes the place of the list.
  const addresses = token ? snapshot.browserBaseUrls.map((base) => base + path) : []
  return (
    <>
      {addresses.length > 0 ? <Addresses addresses={addresses} {...props} /> : <ServerOff />}
      {alpha && <p className="text-caption text-ink-3">{t('outputs.alphaHint')}</p>}
    </>
  )
}

function ServerOff() {
  const t = useT()
  const [starting, setStarting] = useState(false)

  /** The addresses then come with the snapshot that the main process pushes. */
  async function start() {
    // Read at the click rather than subscribed to, and kept in a constant so that an error text
    // names the port that was asked for.
    const { remotePort } = getState()
    setStarting(true)
    try {
      const status = await window.api.remoteStart(remotePort)
      setRemoteStatus(status)
      // Saved only once the server reports that it is enabled, so a failed start does not change
      // the settings. The port is the one from the status, not the one asked for.
      if (status.enabled) await window.api.saveSettings({ remoteEnabled: true, remotePort: status.port })
      const problem = remoteErrorText(t, status.error, remotePort)
      if (problem) notify(problem, 'error')
    } catch (error) {
      // Takes a rejected start and a rejected save alike, so the code goes on to end the busy
      // state and the button can be used again.
      reportFailure('Failed to start the remote server:', error, 'remoteControl.errorGeneric')
    }
    setStarting(false)
  }

  return (
    <Callout
      tone="info"
      role="status"
      action={
        <Button variant="outline" size="sm" busy={starting} onClick={() => void start()}>
          {t('outputs.browserStart')}
        </Button>
      }
    >
      {t('outputs.browserServerOff')}
    </Callout>
  )
}

function Addresses({ addresses, output, onChange }: OutputProps & { addresses: string[] }) {
  const t = useT()
  const confirm = useConfirm()

  async function regenerate() {
    const confirmed = await confirm({
      title: t('outputs.browserRegenerateConfirm'),
      description: t('outputs.browserRegenerateBody'),
      confirmLabel: t('outputs.browserRegenerate'),
    })
    // Only the token is emptied. The alpha option is taken from the output as it is when the
    // change is applied, so an earlier change to it that is still being saved is not lost. Since
    // the token is part of each address, a new one changes them all.
    if (confirmed) await onChange((now) => ({ browser: { ...browserOptionsOf(now), token: '' } }))
  }

  return (
    <>
      <Field
        label={t('outputs.browserUrl')}
        hint={t('outputs.browserHint', { ...normalizeResolution(output.resolution) })}
      >
        <ul aria-label={t('outputs.browserUrl')} className="flex flex-col gap-1">
          {addresses.map((address) => (
            <li key={address} className="flex gap-1">
              <code
                title={address}
                className="flex-1 truncate rounded-field bg-track px-2.5 font-mono text-caption leading-8 text-ink-2 select-all"
              >
                {address}
              </code>
              <IconButton
                icon="copy"
                size="sm"
                label={t('outputs.browserCopy')}
                onClick={() => copyText(address, t('outputs.browserCopied'))}
              />
            </li>
          ))}
        </ul>
      </Field>
      <div className="-my-1 flex items-center gap-3">
        {addresses.length < 2 && <p className="text-caption text-ink-3">{t('outputs.browserLanHint')}</p>}
        <Button variant="ghost" size="sm" className="ml-auto" onClick={() => void regenerate()}>
          <Icon name="refresh" size={14} />
          {t('outputs.browserRegenerate')}
        </Button>
      </div>
    </>
  )
}
