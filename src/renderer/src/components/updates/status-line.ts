/*
 * Chooses the one line of text that describes an updater status, empty when idle.
 */
import type { UpdaterStatus } from '#core/updates/updater.ts'
import type { Translator } from '../../i18n.tsx'

/** Never the failure's own message, which means nothing to an operator. */
export function statusLine(t: Translator, status: UpdaterStatus): string {
  // The defaults keep the messages complete when a status lacks a version or progress.
  const { state, version = '', percent = 0, deferred, manualUrl } = status
  switch (state) {
    case 'disabled':
      return t(manualUrl ? 'settings.updatesUnsupported' : 'settings.updatesDisabled')
    case 'idle':
      return ''
    case 'checking':
      return t('settings.updatesChecking')
    case 'available':
    case 'downloading':
      // Being deferred outranks progress: at 40 percent the line names the version and the delay,
      // not the percentage.
      return deferred
        ? t('update.deferredLive', { version })
        : t('settings.updatesDownloading', { version, percent })
    case 'downloaded':
      return t('update.ready', { version })
    case 'not-available':
      return t('settings.updatesLatest')
    case 'error':
      return t('settings.updatesError')
  }
}
