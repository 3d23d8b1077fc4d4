/*
 * Turns a status into translated text: one line for the connection and, separately, one for the
 * error, or null when there is no error to show.
 */
import type { CalvestaStatus } from '#core/calvesta/status.ts'
import type { Translator } from '#i18n/index.ts'

export function connectionText(t: Translator, status: CalvestaStatus | null): string {
  if (status?.state === 'connected') return t('calvesta.connectedAs', { church: status.church?.name ?? '' })
  return t(status?.state === 'reauth' ? 'calvesta.statusReauth' : 'calvesta.notConnected')
}

export function calvestaErrorText(
  t: Translator,
  { state, error, errorMessage }: CalvestaStatus,
): string | null {
  if (error === null || error === 'cancelled') return null
  if (error === 'offline') return t('calvesta.errorOffline')
  if (error === 'scope' || error === 'feature') return t('calvesta.errorScope')
  if (error === 'timeout') return t('calvesta.errorTimeout')
  // An auth error in any other state falls through to the general message, which shows the code
  // 'auth' itself if errorMessage is null.
  if (error === 'auth' && state === 'reauth') return t('calvesta.reauth')
  return t('calvesta.error', { message: errorMessage ?? error })
}
