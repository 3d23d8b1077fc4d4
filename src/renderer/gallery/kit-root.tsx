/*
 * Wraps its children in the locale, confirmation and context-menu providers, and starts three
 * input helpers when it mounts.
 */
import './gallery.css'
import { type ReactNode, useEffect } from 'react'
import type { Locale } from '#core/locale.ts'
import { I18nProvider } from '../src/i18n.tsx'
import {
  confineRepeatedClicks,
  ConfirmProvider,
  ContextMenuProvider,
  keepLostFocus,
} from '../src/ui/index.ts'
import { trackFocusModality } from '../src/utils/input/focus-modality.ts'

/** What the operator window puts around the kit, for the gallery and the tests. */
export function KitRoot({ locale = 'en', children }: { locale?: Locale; children: ReactNode }) {
  // Each arrow passes on what its helper returns, so a returned function becomes React's cleanup
  // at unmount. Braces without a return would lose it.
  useEffect(() => trackFocusModality(), [])
  useEffect(() => keepLostFocus(), [])
  useEffect(() => confineRepeatedClicks(), [])
  return (
    <I18nProvider locale={locale}>
      <ConfirmProvider>
        <ContextMenuProvider>{children}</ContextMenuProvider>
      </ConfirmProvider>
    </I18nProvider>
  )
}
