import { type Formatters, IntlMessageFormat } from 'intl-messageformat'
import type { Locale } from '#core/locale.ts'
import type { MessageKey, Messages } from './english.ts'
import { createFormatter } from './formatter.ts'
import { messageAt } from './message-tree.ts'

/** Never throws: a message that is missing or lacks a value comes back as its key. */
export type Translator = (key: MessageKey, values?: Readonly<Record<string, string | number>>) => string

/** Most messages have none of it, and the window's first paint does not wait for a parser for each. */
const SYNTAX_RE = /[{}<>]|''/

// The library would look the locale up among those that the system can write numbers in, and that list takes 15 ms to
// make. The window's first paint waits for its messages, and the system knows all our locales.
IntlMessageFormat.resolveLocale = (locale) => new Intl.Locale(String(locale))

function formattersOf(locale: Locale): Formatters {
  const { number } = createFormatter(locale)
  let plural: Intl.PluralRules | undefined
  return {
    getNumberFormat: (_locale, options) =>
      ({
        format: (value: number) => number(value, options as Intl.NumberFormatOptions),
      }) as Intl.NumberFormat,
    getDateTimeFormat: (...style) => new Intl.DateTimeFormat(...style),
    getPluralRules: () => (plural ??= new Intl.PluralRules(locale)),
  }
}

/** `typeset` is given each message as it is written, so the values put into it stay as they are. */
export function createTranslator(
  locale: Locale,
  messages: Messages,
  onError?: (error: unknown) => void,
  typeset = (message: string) => message,
): Translator {
  const parsed = new Map<MessageKey, string | IntlMessageFormat>()
  const formatters = formattersOf(locale)

  function parse(key: MessageKey): string | IntlMessageFormat {
    const written = messageAt(messages, key)
    if (written === undefined) throw new Error(`There is no message "${key}"`)
    const text = typeset(written)
    const message = SYNTAX_RE.test(text)
      ? new IntlMessageFormat(text, locale, undefined, { formatters })
      : text
    parsed.set(key, message)
    return message
  }

  return (key, values) => {
    try {
      const message = parsed.get(key) ?? parse(key)
      return typeof message === 'string' ? message : String(message.format<string>(values))
    } catch (error) {
      onError?.(error)
      return key
    }
  }
}
