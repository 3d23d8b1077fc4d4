/*
 * Creates API keys for the remote server and shows how to call it. A submitted name goes to
 * window.api.remoteCreateApiKey, and the result is kept in component state, where it opens a panel
 * with the token and a ready curl command. Dismissing the panel or creating another key drops the
 * earlier result from that state. The device list comes from useRemoteServer, not from the
 * creation result, so the panel and the list are independent of each other.
 */
import { useState } from 'react'
import { type ApiKeyResult, MAX_DEVICE_NAME } from '#core/remote/server.ts'
import { useT } from '../../i18n.tsx'
import { reportFailure } from '../../store/toasts.ts'
import { Button, Callout, Field, FieldGroup, Form, Icon, IconButton, Input } from '../../ui/index.ts'
import { useBusy } from '../../utils/hooks/use-busy.ts'
import { copyText } from '../../utils/input/clipboard.ts'
import { isRepeatedClick } from '../../utils/input/double-click.ts'
import { RemoteDeviceList } from './device-list.tsx'
import { useRemoteServer } from './use-remote-server.ts'

/** Syntax, so the same in every language. */
const API_COMMANDS = `next · prev · first · last · take · toggle-black · go-live · off-air · clear · standby   {}
black          {"on": true}
clear-layer    {"layer": "slide" | "media" | "background" | "props" | "timer" | "message"}
macro          {"id": "<macro id>"}            (ids: GET /macros)
prop           {"id": "<prop id>", "on": true}
select-index   {"item": 0, "slide": 0, "live": true}
set-message    {"text": "…"}    set-stage-message {"text": "…"}
timer-start · timer-pause · timer-reset · timer-show   {"id": "<timer id>"}`

/**
 * Shared by the token, which is cut off on one line, and the example, which wraps. min-w-0 lets
 * the flex child become narrower than its text, so a long token cannot push the copy button out of
 * the row.
 */
const CODE_CLASS =
  'min-w-0 flex-1 rounded-field border border-line bg-field px-2 py-1.75 font-mono text-caption text-ink select-text'

interface NewKeyProps {
  created: ApiKeyResult
  baseUrl: string
  onDismiss: () => void
}

function NewKey({ created: { token, device }, baseUrl, onDismiss }: NewKeyProps) {
  const t = useT()
  // The body is an empty object because next takes no parameters, as the command list says. With
  // port 5000 and no URL from the server, the command ends in :5000/cmd/next.
  const example = `curl -X POST -H "Authorization: Bearer ${token}" -H "Content-Type: application/json" -d '{}' ${baseUrl}/cmd/next`
  // Copies the string it is given, not what is on screen, so a token that is cut off still arrives
  // whole.
  const copy = (text: string) => copyText(text, t('remoteControl.copied'))
  return (
    <Callout>
      <div className="flex flex-col gap-2">
        <div className="flex items-start justify-between gap-2">
          <p role="status" className="font-semibold">
            {t('control.apiCreated', { name: device.name })}
          </p>
          <IconButton
            icon="x"
            size="iconSm"
            className="-my-1"
            label={t('common.dismiss')}
            onClick={onDismiss}
          />
        </div>
        <div className="flex gap-2">
          <code className={`${CODE_CLASS} truncate`}>{token}</code>
          <Button variant="outline" size="sm" onClick={() => copy(token)}>
            <Icon name="copy" size={14} />
            {t('control.copy')}
          </Button>
        </div>
        <p className="text-caption">{t('control.apiExample')}</p>
        <div className="flex gap-2">
          <code className={`${CODE_CLASS} wrap-anywhere`}>{example}</code>
          <IconButton
            icon="copy"
            variant="outline"
            size="sm"
            label={t('control.copy')}
            onClick={() => copy(example)}
          />
        </div>
      </div>
    </Callout>
  )
}

export function ApiKeys() {
  const t = useT()
  // urls may be empty. The example then falls back to the loopback address with this port, which
  // works only on the same computer.
  const { enabled, urls, port, devices } = useRemoteServer()
  const [name, setName] = useState('')
  /** The only place that ever holds the token. */
  const [created, setCreated] = useState<ApiKeyResult | null>(null)
  const [busy, run] = useBusy()

  // Runs through run from useBusy on submit. The name field is emptied only after the key exists,
  // so a failure leaves the typed name ready for another try and keeps an earlier key on show.
  async function create(): Promise<void> {
    try {
      // A name of blanks counts as none: "  " is trimmed to an empty string, and the translated
      // default name is sent in its place.
      setCreated(await window.api.remoteCreateApiKey(name.trim() || t('control.apiDefaultName')))
      setName('')
    } catch (error) {
      reportFailure('API key failed', error, 'errors.saveFailed')
    }
  }

  // The submit button cancels the default action of a repeated click. That action is the form's
  // submit, so a double click does not ask for a second key, whose result would replace the first
  // token on screen.
  return (
    <FieldGroup title={t('control.apiTitle')} description={t('control.apiHint')}>
      {!enabled && <Callout tone="info">{t('control.apiServerOff')}</Callout>}
      <Form className="flex items-end gap-2" onSubmit={() => run(create)}>
        <Field label={t('control.apiName')} className="flex-1">
          <Input
            value={name}
            maxLength={MAX_DEVICE_NAME}
            placeholder={t('control.apiNamePlaceholder')}
            onChange={(event) => setName(event.target.value)}
          />
        </Field>
        <Button
          type="submit"
          variant="outline"
          busy={busy}
          onClick={(event) => isRepeatedClick(event) && event.preventDefault()}
        >
          {!busy && <Icon name="plus" />}
          {t('control.apiCreate')}
        </Button>
      </Form>
      {created && (
        <NewKey
          created={created}
          baseUrl={urls[0] ?? `http://127.0.0.1:${port}`}
          onDismiss={() => setCreated(null)}
        />
      )}
      <p className="text-caption text-ink-3">{t('control.apiCommands')}</p>
      <pre className="overflow-x-auto rounded-field border border-line bg-field p-3 font-mono text-2xs leading-4.5 text-ink-2 select-text">
        {API_COMMANDS}
      </pre>
      <RemoteDeviceList devices={devices} />
    </FieldGroup>
  )
}
