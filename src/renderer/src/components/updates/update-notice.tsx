/*
 * Shows a small notice when an update has been downloaded, unless the show is live or this version
 * was put off. From it the operator can install at once, wait, or open the details in settings.
 * Putting off is remembered only in this component, by version.
 */
import { useState } from 'react'
import { useT } from '../../i18n.tsx'
import { openSettings } from '../../store/panels.ts'
import { useStore } from '../../store/state.ts'
import { Button, Icon, Tooltip } from '../../ui/index.ts'
import { isLastInputByKeyboard } from '../../utils/input/focus-modality.ts'
import { installUpdate } from './requests.ts'
import { UPDATES_BUTTON_ID, useUpdaterStatus } from './use-updater-status.ts'

export function UpdateNotice() {
  const t = useT()
  const status = useUpdaterStatus()
  const isLive = useStore((state) => state.isLive)
  // Starts undefined rather than empty, so it cannot equal the empty text that stands for a
  // missing version.
  const [putOff, setPutOff] = useState<string>()
  const version = status?.version ?? ''

  function putOffUpdate() {
    // On the page the next Enter would be Take.
    if (isLastInputByKeyboard()) document.getElementById(UPDATES_BUTTON_ID)?.focus()
    // Comes after the focus move, since this removes the notice along with the button that had the
    // focus.
    setPutOff(version)
  }

  // Putting off 2.0.0 hides that version alone; when 2.0.1 is ready the notice returns. While live
  // it is merely held back and appears afterwards.
  if (status?.state !== 'downloaded' || isLive || putOff === version) return null

  return (
    <div
      role="status"
      className="fixed top-[calc(var(--h-title-bar)+8px)] right-4 z-(--z-notice) flex min-w-80 animate-tab-in gap-2.5 rounded-card bg-raised p-3 shadow-float"
    >
      <span className="grid size-7 shrink-0 place-items-center rounded-field bg-brand-tint text-brand-ink">
        <Icon name="download" size={16} />
      </span>
      <div>
        <p className="font-semibold text-ink">{t('update.title')}</p>
        <p className="max-w-80 text-caption text-ink-3">{t('update.ready', { version })}</p>
        <div className="mt-2.5 flex gap-2">
          <Button size="sm" onClick={installUpdate}>
            {t('update.restart')}
          </Button>
          <Tooltip label={t('update.laterHint')}>
            <Button size="sm" variant="outline" onClick={putOffUpdate}>
              {t('update.later')}
            </Button>
          </Tooltip>
          {status.releaseNotes && (
            <Button size="sm" variant="ghost" onClick={() => openSettings('updates')}>
              {t('update.details')}
            </Button>
          )}
        </div>
      </div>
    </div>
  )
}
