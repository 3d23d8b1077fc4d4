/*
 * Turns stored language codes into names for the interface, and falls back to the code in capitals
 * where no name is found.
 */
import type { BibleMeta } from '#core/bible/bible.ts'
import { BIBLE_LANGUAGE_CODES } from '#core/bible/language-codes.ts'
import type { Locale } from '#core/locale.ts'

/**
 * One table per locale, made at first use and kept for later names.
 */
const tables = new Map<Locale, Intl.DisplayNames>()

function displayName(code: string, locale: Locale): string | undefined {
  try {
    const table = tables.get(locale) ?? new Intl.DisplayNames([locale], { type: 'language' })
    tables.set(locale, table)
    return table.of(code)
  } catch {
    // A stored code need not be a well-formed tag.
    return undefined
  }
}

export function languageName(code: string, locale: Locale): string {
  const name = displayName(code, locale)
  // `of` returns the code itself when it knows no name, so that counts as a miss.
  if (!name || name === code) return code.toUpperCase()
  return name.charAt(0).toLocaleUpperCase(locale) + name.slice(1)
}

export function languageOptions(locale: Locale, current?: string): { value: string; label: string }[] {
  const { compare } = new Intl.Collator(locale)
  // The set keeps a stored code outside the standard list selectable, without listing a known one
  // twice.
  return [...new Set([...BIBLE_LANGUAGE_CODES, ...(current ? [current] : [])])]
    .map((value) => ({ value, label: languageName(value, locale) }))
    .toSorted((a, b) => compare(a.label, b.label))
}

export const bibleOptionLabel = ({ name, language }: BibleMeta): string =>
  language ? `${name} · ${language.toUpperCase()}` : name
