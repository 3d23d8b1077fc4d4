export { type Locale, LOCALES, resolveLocale } from '#core/locale.ts'
export { MESSAGES, timeZone, translator } from './catalogues.ts'
export type { MessageKey, Messages } from './english.ts'
export type { Translator } from './translator.ts'
