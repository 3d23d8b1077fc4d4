import type { Locale } from '#core/locale.ts'

export { type Locale, LOCALES, resolveLocale } from '#core/locale.ts'
export { type MessageKey, MESSAGES, type Messages } from './catalogues.ts'
export { timeZone, translator, type Translator } from './translator.ts'

/** Each language in its own words, so that an operator finds theirs whatever the window speaks. */
export const LOCALE_NAMES: Readonly<Record<Locale, string>> = {
  it: 'Italiano',
  en: 'English',
  es: 'Español',
  fr: 'Français',
  'pt-BR': 'Português (Brasil)',
  'pt-PT': 'Português (Portugal)',
}
