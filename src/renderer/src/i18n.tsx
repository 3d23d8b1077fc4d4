import { createContext, type ReactNode, use, useInsertionEffect, useMemo } from 'react'
import { createFormatter, type Formatter } from '#i18n/formatter.ts'
import type { Locale, Translator } from '#i18n/index.ts'
import { loadedMessages } from '#i18n/page-catalogues.ts'
import { createTranslator } from '#i18n/translator.ts'

export type { MessageKey, Translator } from '#i18n/index.ts'

interface Language {
  locale: Locale
  t: Translator
  formatter: Formatter
}

function warnInDevelopment(error: unknown): void {
  if (import.meta.env.DEV) console.warn('[i18n]', error instanceof Error ? error.message : error)
}

/** A line may begin neither with the dot between two hints, nor with a sign that French parts from its word, nor with "Fi". */
const bindPunctuation = (message: string) =>
  message.replace(/(?<=«) | (?=[·»:;?%])/g, '\u00a0').replace('Wi-Fi', 'Wi\u2011Fi')

function languageOf(locale: Locale): Language {
  const t = createTranslator(locale, loadedMessages(locale), warnInDevelopment, bindPunctuation)
  return { locale, t, formatter: createFormatter(locale) }
}

const LanguageContext = createContext(languageOf('en'))

/** Stands outside every other provider, since they translate too. The locale's messages must be loaded. */
export function I18nProvider({ locale, children }: { locale: Locale; children: ReactNode }) {
  const language = useMemo(() => languageOf(locale), [locale])
  // Before any view measures itself: another language has the whole page styled and laid out again.
  useInsertionEffect(() => {
    document.documentElement.lang = locale
  }, [locale])
  return <LanguageContext value={language}>{children}</LanguageContext>
}

export const useT = (): Translator => use(LanguageContext).t
export const useFormatter = (): Formatter => use(LanguageContext).formatter
export const useLocale = (): Locale => use(LanguageContext).locale
