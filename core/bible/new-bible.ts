import type { BibleBookData, BibleData } from './bible.ts'
import { CANON } from './canon.ts'

export const makeId = (): string => `${Date.now()}-${Math.random().toString(36).slice(2)}`

export const defaultAbbreviation = (name: string): string => name.slice(0, 8).replace(/\s/g, '')

export const defaultShort = (name: string): string => name.slice(0, 4)

export const numberedBookName = (position: number): string => `Libro ${position + 1}`

/** Italian, which counts as a standard name: it follows the Bible's language once that is known. */
export const bookNameAt = (position: number): string => CANON[position]?.it ?? numberedBookName(position)

const isPresent = (text: string | undefined): text is string => Boolean(text?.trim())

/** Gives every book a name and a short. The list of books is always a new one. */
export function autoMapBookNames(bible: BibleData): { bible: BibleData; changed: boolean } {
  const books = bible.books.map((book, position): BibleBookData => {
    if (isPresent(book.name) && isPresent(book.short)) return book
    const name = isPresent(book.name) ? book.name : bookNameAt(position)
    return { ...book, name, short: isPresent(book.short) ? book.short : defaultShort(name) }
  })
  return { bible: { ...bible, books }, changed: books.some((book, index) => book !== bible.books[index]) }
}
