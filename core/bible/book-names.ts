import { norm } from '../fold.ts'
import { isOneOf, isPlainRecord } from '../parse.ts'
import type { BibleBookData } from './bible.ts'
import { CANON, CANON_BY_OSIS, canonNames } from './canon.ts'

export const BOOK_NAME_LANGUAGES = ['it', 'en', 'es', 'fr', 'pt', 'de'] as const
export type BookNameLanguage = (typeof BOOK_NAME_LANGUAGES)[number]

export const isBookNameLanguage = (value: unknown): value is BookNameLanguage =>
  isOneOf(BOOK_NAME_LANGUAGES, value)

/** Without accents, capitals and punctuation. A name in another script folds to the empty text. */
export function foldName(name: string): string {
  return norm(name)
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()
}

export const compactName = (name: string): string => foldName(name).replaceAll(' ', '')

/** Made on first use: folding every name would hold up the window's start. */
let osisByName: ReadonlyMap<string, string> | undefined

/** By a full name or the id itself, never by an alias. */
export function osisForName(name: string): string | undefined {
  osisByName ??= new Map(
    CANON.flatMap((book) => [...canonNames(book), book.osis].map((own) => [foldName(own), book.osis])),
  )
  return osisByName.get(foldName(name))
}

function lookUp(name: unknown): string | undefined {
  if (typeof name !== 'string') throw new Error('Invalid bible book name')
  return osisForName(name)
}

/**
 * One id for each book, all different: by position in a Bible of 66 books, else by name.
 * A book that is unknown or repeated gets "X" and its position, which means nothing in another Bible.
 */
export function assignOsisIds(books: readonly Pick<BibleBookData, 'name' | 'short'>[]): string[] {
  const taken = new Set<string>()
  for (const [index, book] of books.entries()) {
    if (!isPlainRecord(book)) throw new Error('Invalid bible book')
    const osis =
      books.length === CANON.length ? CANON[index]?.osis : (lookUp(book.name) ?? lookUp(book.short))
    taken.add(osis && !taken.has(osis) ? osis : `X${index + 1}`)
  }
  return [...taken]
}

/** The book's name in `language` when `current` is empty or a standard name, else `current`. */
export function localizedBookName(
  osis: string,
  current: string,
  language: string | null | undefined,
  previous?: string | null,
): string {
  const book = CANON_BY_OSIS.get(osis)
  if (!book || !isBookNameLanguage(language)) return current
  const standard = ['', osis, book.en, book.it, ...(isBookNameLanguage(previous) ? [book[previous]] : [])]
  return standard.map(foldName).includes(foldName(current)) ? book[language] : current
}
