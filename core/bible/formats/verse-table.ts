import { isIntegerIn } from '../../parse.ts'

// Far above any real book. Lists are sized by these numbers, so a stray 999999999 must not get through.
const MAX_CHAPTER = 200
const MAX_VERSE = 250

export const singleSpaced = (text: string): string => text.replace(/\s{2,}|[^\S ]/g, ' ').trim()

/** "3-4" gives 3 and "12a" gives 12; without digits it is NaN. */
export const wholeNumber = (text: string | undefined): number => Number.parseInt(text ?? '', 10)

/** The verses of one book, gathered in any order. Numbers out of bounds, and NaN, take no place. */
export class VerseTable {
  readonly #chapters: (string[] | undefined)[] = []

  /** The highest chapter number so far. */
  get length(): number {
    return this.#chapters.length
  }

  /** Makes the chapter exist, without verses. */
  startChapter(chapter: number): void {
    if (isIntegerIn(chapter, 1, MAX_CHAPTER)) this.#chapters[chapter - 1] = []
  }

  get(chapter: number, verse: number): string {
    return this.#chapters[chapter - 1]?.[verse - 1] ?? ''
  }

  set(chapter: number, verse: number, text: string): void {
    if (!isIntegerIn(chapter, 1, MAX_CHAPTER) || !isIntegerIn(verse, 1, MAX_VERSE)) return
    const verses = (this.#chapters[chapter - 1] ??= [])
    while (verses.length < verse) verses.push('')
    verses[verse - 1] = singleSpaced(text)
  }

  /** For a verse that comes in parts, such as 4a and 4b. */
  append(chapter: number, verse: number, text: string): void {
    this.set(chapter, verse, `${this.get(chapter, verse)} ${text}`)
  }

  toChapters(): string[][] {
    return Array.from(this.#chapters, (verses) => verses ?? [])
  }
}

/** The table of `book`, begun on its first use. */
export function tableOf(tables: Map<string, VerseTable>, book: string): VerseTable {
  const table = tables.get(book) ?? new VerseTable()
  tables.set(book, table)
  return table
}
