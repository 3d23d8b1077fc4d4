/*
 * Turns the result of adding fonts into store state and toasts. One result can hold both successes
 * and rejections, so it may raise one joined success toast and an error toast per rejected font.
 */
import type { FontAddResult, FontRejectReason } from '#core/themes/custom-font.ts'
import type { MessageKey } from '#i18n/index.ts'
import { setCustomFonts } from '../../../store/fonts.ts'
import { storeT } from '../../../store/state.ts'
import { notify } from '../../../store/toasts.ts'

/**
 * `satisfies` makes a new reject reason without a message a compile error.
 */
const REJECTED = {
  'too-large': 'settings.fontsRejectedTooLarge',
  'not-font': 'settings.fontsRejectedNotFont',
  limit: 'settings.fontsRejectedLimit',
  'not-found': 'settings.fontsRejectedNotFound',
  network: 'settings.fontsRejectedNetwork',
} satisfies Record<FontRejectReason, MessageKey>

export function reportRejection({ name, reason }: FontAddResult['rejected'][number]): void {
  notify(`${name}: ${storeT()(REJECTED[reason])}`, 'error')
}

export function reportAdd({ fonts, added, rejected }: FontAddResult): void {
  setCustomFonts(fonts)
  if (added.length > 0) notify(storeT()('settings.fontsAdded', { name: added.join(', ') }), 'success')
  for (const rejection of rejected) reportRejection(rejection)
}
