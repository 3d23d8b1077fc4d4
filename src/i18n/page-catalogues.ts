// The catalogues of the operator page, which starts with English and fetches the one language that it speaks.
import type { Locale } from '#core/locale.ts'
import { ENGLISH, type Messages } from './english.ts'
import { withFallback } from './message-tree.ts'

const FILES: Record<Exclude<Locale, 'en'>, () => Promise<{ default: unknown }>> = {
  it: () => import('./messages/it.json'),
  es: () => import('./messages/es.json'),
  fr: () => import('./messages/fr.json'),
  'pt-BR': () => import('./messages/pt-BR.json'),
  'pt-PT': () => import('./messages/pt-PT.json'),
}

const merged: Partial<Record<Locale, Messages>> = {}

export async function loadMessages(locale: Locale): Promise<void> {
  if (locale === 'en') return
  const file = await FILES[locale]()
  merged[locale] ??= withFallback(ENGLISH, file.default)
}

/** English until `loadMessages` has settled. */
export const loadedMessages = (locale: Locale): Messages => merged[locale] ?? ENGLISH
