// The catalogues of the main process and its workers. The operator page has `page-catalogues.ts`.
// oxlint-disable-next-line no-restricted-imports -- no page may import this file
import { createRequire } from 'node:module'
import { type Locale, LOCALES } from '#core/locale.ts'
import { ENGLISH, type Messages } from './english.ts'
import { withFallback } from './message-tree.ts'
import { createTranslator, type Translator } from './translator.ts'

/** The file as it is written. The build puts the folder beside the main process's code. */
export const readCatalogue = (locale: Locale): unknown =>
  createRequire(import.meta.url)(`./messages/${locale}.json`)

const merged: Partial<Record<Locale, Messages>> = { en: ENGLISH }

/** Every locale with exactly the English keys. A process pays only for the languages that it reads. */
export const MESSAGES = {} as Readonly<Record<Locale, Messages>>
for (const locale of LOCALES) {
  const get = () => (merged[locale] ??= withFallback(ENGLISH, readCatalogue(locale)))
  Object.defineProperty(MESSAGES, locale, { get, enumerable: true })
}

export function timeZone(): string {
  try {
    // A system zone that the platform does not know resolves to nothing.
    return new Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC'
  } catch {
    return 'UTC'
  }
}

const translators = new Map<string, Translator>()

/** For code outside the views; the same function for as long as the locale and the time zone stay. */
export function translator(locale: Locale): Translator {
  const cacheKey = `${locale}\0${timeZone()}`
  const translate = translators.get(cacheKey) ?? createTranslator(locale, MESSAGES[locale])
  translators.set(cacheKey, translate)
  return translate
}
