/*
 * Offers the buttons that fit the connection state and sends the request of the one pressed.
 * Nothing is kept here about the outcome: the buttons follow from the status prop alone, so a
 * press shows its effect when a new status arrives.
 */
import type { CalvestaStatus } from '#core/calvesta/status.ts'
import { useT } from '../../i18n.tsx'
import { notify } from '../../store/toasts.ts'
import { Button, Icon, LoadingState, useConfirm } from '../../ui/index.ts'
import { errorDetail } from '../../utils/errors.ts'
import { useWhen } from './use-when.ts'

export function ConnectionControls({ status }: { status: CalvestaStatus }) {
  const t = useT()
  const when = useWhen()
  const confirm = useConfirm()
  const { state, syncing, lastSyncAt, church } = status

  /** The outcome comes with the status pushes; a request itself fails only when the library does. */
  function send(request: 'calvestaConnect' | 'calvestaCancel' | 'calvestaSync' | 'calvestaDisconnect') {
    // Nobody awaits the request, so a rejection has to be caught here, where it becomes an error
    // toast.
    window.api[request]().catch((error: unknown) =>
      notify(t('calvesta.error', { message: errorDetail(error) }), 'error'),
    )
  }

  async function disconnect() {
    // The church may be missing from the status, and the title then gets an empty name.
    const agreed = await confirm({
      title: t('calvesta.disconnectTitle', { church: church?.name ?? '' }),
      description: t('calvesta.disconnectBody'),
      confirmLabel: t('calvesta.disconnect'),
    })
    if (agreed) send('calvestaDisconnect')
  }

  // Cancelling is all that is offered meanwhile, so neither a second connect nor a disconnect can
  // be sent from here.
  if (state === 'connecting') {
    return (
      <div className="flex min-h-9 items-center justify-between gap-2">
        <LoadingState label={t('calvesta.connecting')} />
        <Button variant="ghost" size="sm" onClick={() => send('calvestaCancel')}>
          {t('calvesta.cancel')}
        </Button>
      </div>
    )
  }

  // Connected gives sync and disconnect, reauth gives connect and disconnect, and disconnected
  // gives connect alone. The different keys make sync and connect separate elements, so a change
  // of state does not turn one into the other under the user's focus.
  return (
    <div className="flex flex-wrap items-center gap-2">
      {state === 'connected' ? (
        <Button key="sync" busy={syncing} onClick={() => send('calvestaSync')}>
          {!syncing && <Icon name="refresh" size={16} />}
          {t(syncing ? 'calvesta.syncing' : 'calvesta.sync')}
        </Button>
      ) : (
        <Button key="connect" onClick={() => send('calvestaConnect')}>
          <Icon name="link" size={16} />
          {t('calvesta.connect')}
        </Button>
      )}
      {state !== 'disconnected' && (
        <>
          <Button variant="outline" className="mr-auto" onClick={() => void disconnect()}>
            <Icon name="logOut" size={16} />
            {t('calvesta.disconnect')}
          </Button>
          <p className="text-caption text-ink-3 tabular-nums">
            {lastSyncAt ? t('calvesta.lastSync', { when: when(lastSyncAt) }) : t('calvesta.neverSynced')}
          </p>
        </>
      )}
    </div>
  )
}
