import { isOneOf } from './parse.ts'

export const LOCALES = ['it', 'en', 'es', 'fr', 'pt-BR', 'pt-PT'] as const
export type Locale = (typeof LOCALES)[number]

/** The operator's choice; null follows the operating system. */
export type UiLocale = Locale | null

export const isLocale = (value: unknown): value is Locale => isOneOf(LOCALES, value)

const primaryLanguage = (tag: string): string => tag.split(/[-_]/)[0] ?? ''

const LANGUAGES = new Set(LOCALES.map(primaryLanguage))

export function resolveLocale(raw?: string | null): Locale {
  const tag = (raw ?? '').trim().toLowerCase()
  if (tag.startsWith('pt')) return tag.includes('br') ? 'pt-BR' : 'pt-PT'
  const language = primaryLanguage(tag)
  return isLocale(language) ? language : 'en'
}

/** The supported language that a browser likes best, or null when its header names none. */
export function localeFromAcceptLanguage(header?: string | null): Locale | null {
  const best = (header ?? '')
    .split(',')
    .map(parseLanguageRange)
    .filter(({ tag, weight }) => weight > 0 && LANGUAGES.has(primaryLanguage(tag)))
    .toSorted((a, b) => b.weight - a.weight)[0]
  return best ? resolveLocale(best.tag) : null
}

/** An unreadable weight is NaN, which excludes the entry as 0 does. */
function parseLanguageRange(entry: string): { tag: string; weight: number } {
  const [tag = '', ...parameters] = entry.split(';').map((part) => part.trim().toLowerCase())
  const quality = parameters.find((parameter) => parameter.startsWith('q='))
  return { tag, weight: quality ? Number(quality.slice('q='.length)) : 1 }
}
