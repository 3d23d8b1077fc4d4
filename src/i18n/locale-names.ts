import type { Locale } from '#core/locale.ts'

/** Each language in its own words, so that an operator finds theirs whatever the window speaks. */
export const LOCALE_NAMES: Readonly<Record<Locale, string>> = {
  it: 'Italiano',
  en: 'English',
  es: 'Español',
  fr: 'Français',
  'pt-BR': 'Português (Brasil)',
  'pt-PT': 'Português (Portugal)',
}
