/*
 * Draws the updates part of the settings from one `UpdaterStatus`, which `useUpdaterStatus` shares
 * among the views. `UpdatesSection` waits for the first status, then hands it on to `Version` and
 * `Progress`, so that the number, the status line and the buttons agree. The buttons for checking
 * and installing send requests and set no state here; what comes of them shows when a later status
 * arrives. The one thing kept locally is whether the release notes are unfolded.
 */
import { useState } from 'react'
import { PRODUCT_NAME } from '#core/brand/product.ts'
import type { UpdaterState, UpdaterStatus } from '#core/updates/updater.ts'
import { useFormatter, useT } from '../../i18n.tsx'
import { persist } from '../../store/persist.ts'
import { useStore } from '../../store/state.ts'
import {
  Button,
  Callout,
  cn,
  Field,
  FieldGroup,
  Icon,
  IconButton,
  LoadingState,
  Segmented,
} from '../../ui/index.ts'
import { copyText } from '../../utils/input/clipboard.ts'
import { ReleaseNotes } from './release-notes.tsx'
import { checkForUpdates, installUpdate, openDownloadPage } from './requests.ts'
import { statusLine } from './status-line.ts'
import { useUpdaterStatus } from './use-updater-status.ts'

/**
 * The release notes are offered in these states alone. During 'checking' or after an 'error' they
 * are hidden, even if the status still carries a version and its notes.
 */
const PENDING = new Set<UpdaterState>(['available', 'downloading', 'downloaded'])

/** In a low window the notes unfold below the dialog's edge. */
function bringIntoView(element: Element | null): void {
  // React calls a ref with null when the element goes, hence the `?.`. Being one function for the
  // whole module, it runs when the notes appear; an inline one would be new at each draw, and
  // every status during a download would scroll again.
  element?.scrollIntoView({ block: 'nearest' })
}

function Version({ status: { currentVersion, buildCommit } }: { status: UpdaterStatus }) {
  const t = useT()
  // The same text is shown and copied: '1.4.0' with commit 'ab12cd3' gives '1.4.0 (ab12cd3)', and
  // without a commit the number stands alone. The copy has the product's name in front.
  const text = buildCommit ? `${currentVersion} (${buildCommit})` : currentVersion
  return (
    <Field label={t('settings.updatesVersion')}>
      <div className="-my-1 flex items-center gap-1">
        <span className="text-ink tabular-nums select-text">{text}</span>
        <IconButton
          icon="copy"
          size="iconSm"
          variant="ghost"
          label={t('settings.updatesCopyVersion')}
          onClick={() => copyText(`${PRODUCT_NAME} ${text}`, t('settings.updatesVersionCopied'))}
        />
      </div>
    </Field>
  )
}

/**
 * The state picks at most one button: 'downloaded' gets the restart, 'disabled' gets none, and the
 * others get the check, which is busy while 'checking' and inactive while 'downloading' or
 * deferred. During a live show the restart stays visible but inactive, with a hint that says why.
 */
function Progress({ status }: { status: UpdaterStatus }) {
  const t = useT()
  const { dateTime } = useFormatter()
  const isLive = useStore((state) => state.isLive)
  const { state, lastCheckedAt, deferred } = status
  const when = lastCheckedAt && dateTime(new Date(lastCheckedAt), { dateStyle: 'medium', timeStyle: 'short' })
  return (
    <div className="flex flex-col gap-1.5 border-t pt-3">
      <div className="flex min-h-9 items-center gap-3">
        <div className="min-w-0 flex-1">
          <p role="status" className={cn('tabular-nums', state === 'error' ? 'text-danger-ink' : 'text-ink')}>
            {statusLine(t, status)}
          </p>
          {when && state !== 'disabled' && (
            <p className="text-2xs text-ink-3">{t('settings.updatesLastChecked', { when })}</p>
          )}
        </div>
        {/* Two buttons, not one that changes: an Enter meant for "Check now" must not restart the program. */}
        {state === 'downloaded' && (
          <Button size="sm" inactive={isLive} onClick={installUpdate}>
            {t('update.restart')}
          </Button>
        )}
        {state !== 'downloaded' && state !== 'disabled' && (
          <Button
            variant="outline"
            size="sm"
            busy={state === 'checking'}
            inactive={state === 'downloading' || deferred}
            onClick={checkForUpdates}
          >
            {t('settings.updatesCheck')}
          </Button>
        )}
      </div>
      {state === 'downloaded' && isLive && <p className="text-caption text-ink-3">{t('update.liveHint')}</p>}
    </div>
  )
}

export function UpdatesSection() {
  const t = useT()
  const status = useUpdaterStatus()
  // Must stand before the early return below, as hooks have to run in the same order at each draw.
  // The choice outlasts a state that hides the notes: when they return they are still unfolded.
  const [unfolded, setUnfolded] = useState(false)
  // A failed first request is swallowed by the hook, so this stays until a status is pushed.
  if (!status) return <LoadingState label={t('ui.loading')} />

  // `channel` comes from the status and has no local copy, so the control is given what the
  // updater reports. `manualUrl` merely decides whether the callout appears; the address itself is
  // not handed to `openDownloadPage`.
  const { state, channel, version, releaseNotes, manualUrl } = status
  return (
    <FieldGroup title={t('settings.updates')} description={t('settings.updatesHint')}>
      <Version status={status} />
      <Field label={t('settings.updatesChannel')} hint={t('settings.updatesChannelHint')}>
        <Segmented
          ariaLabel={t('settings.updatesChannel')}
          value={channel}
          onChange={(updateChannel) => void persist(window.api.saveSettings({ updateChannel }))}
          options={[
            { value: 'stable', label: t('settings.updatesStable') },
            { value: 'beta', label: t('settings.updatesBeta') },
          ]}
        />
      </Field>
      <Progress status={status} />
      {version && releaseNotes && PENDING.has(state) && (
        <div className="flex flex-col gap-1.5">
          <Button
            variant="ghost"
            size="sm"
            className="-ml-2.5 self-start"
            aria-expanded={unfolded}
            onClick={() => setUnfolded(!unfolded)}
          >
            <Icon name={unfolded ? 'chevronDown' : 'chevronRight'} size={14} />
            {t('update.whatsNew', { version })}
          </Button>
          {unfolded && (
            <div ref={bringIntoView}>
              <ReleaseNotes
                markdown={releaseNotes}
                className="max-h-56 overflow-y-auto rounded-field border p-3"
              />
            </div>
          )}
        </div>
      )}
      {manualUrl && (
        <Callout
          tone="info"
          action={
            <Button variant="outline" size="sm" onClick={openDownloadPage}>
              <Icon name="externalLink" size={14} />
              {t('settings.updatesManualOpen')}
            </Button>
          }
        >
          {t('settings.updatesManual')}
        </Callout>
      )}
    </FieldGroup>
  )
}
