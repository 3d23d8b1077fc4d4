import { isOneOf } from './parse.ts'

export const LOCALES = ['it', 'en', 'es', 'fr', 'pt-BR', 'pt-PT'] as const
export type Locale = (typeof LOCALES)[number]

/** The operator's choice; null follows the operating system. */
export type UiLocale = Locale | null

export const isLocale = (value: unknown): value is Locale => isOneOf(LOCALES, value)

export function resolveLocale(raw?: string | null): Locale {
  const tag = (raw ?? '').trim().toLowerCase()
  if (tag.startsWith('pt')) return tag.includes('br') ? 'pt-BR' : 'pt-PT'
  const [language] = tag.split(/[-_]/)
  return isLocale(language) ? language : 'en'
}
