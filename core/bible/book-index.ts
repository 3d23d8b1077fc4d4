import { oncePer } from '../once-per.ts'
import { assignOsisIds, compactName } from './book-names.ts'
import { CANON_BY_OSIS, canonNames } from './canon.ts'

/** What a reference is resolved against. Only the lengths of the chapters are read, so an outline will do. */
export interface BookLike {
  name: string
  short: string
  chapters: readonly { length: number }[]
}

export interface BookIndex {
  exact: Map<string, number>
  /** Tells apart names that differ only by an accent: "Jó" is Job, "Jo" is John. */
  accented: Map<string, number>
  prefix: { key: string; idx: number }[]
}

export const osisIdsFor = oncePer((books: readonly BookLike[]): readonly string[] => assignOsisIds(books))

export const accentedKey = (text: string): string => text.normalize('NFC').toLowerCase().replace(/[\s.]/g, '')

/** "19 Salmi" gives "Salmi" and "Book of Psalms" gives "Psalms"; "1 Samuele" stays. */
export function simplifyBookName(name: string): string {
  const unnumbered = name.trim().replace(/^(?![123]\s)\d+\s+(?=\S)/, '')
  const words = unnumbered.split(/\s+/)
  const titled = words.length > 2 && /^(?:libro|book|livre|livro|buch)$/i.test(words[0] ?? '')
  return titled ? (words.at(-1) ?? unnumbered) : unnumbered
}

/** The first entry for a key wins: aliases, then the Bible's own names, then the standard names. */
export function buildBookIndex(books: readonly BookLike[]): BookIndex {
  const index: BookIndex = { exact: new Map(), accented: new Map(), prefix: [] }
  const ids = osisIdsFor(books)
  const rows = ids.map((id) => CANON_BY_OSIS.get(id))
  const enter = (map: Map<string, number>, key: string, idx: number) => {
    if (key && !map.has(key)) map.set(key, idx)
  }
  const enterNames = (names: readonly string[], abbreviation: string, idx: number) => {
    for (const name of [...names, abbreviation]) {
      enter(index.exact, compactName(name), idx)
      enter(index.accented, accentedKey(name), idx)
    }
    index.prefix.push(...names.map((name) => ({ key: compactName(name), idx })))
  }

  rows.forEach((row, idx) => row?.abbr.forEach((alias) => enter(index.exact, alias, idx)))
  books.forEach(({ name, short }, idx) => enterNames([name, simplifyBookName(name)], short, idx))
  rows.forEach((row, idx) => row && enterNames(canonNames(row), row.osis, idx))
  return index
}

export const bookIndexFor = oncePer(buildBookIndex)

/** `key` is the compact form of the typed name, `raw` the form with its accents. */
export function findBook(books: readonly BookLike[], key: string, raw: string): number | null {
  const { exact, accented, prefix } = bookIndexFor(books)
  const named = (/\P{ASCII}/u.test(raw) ? accented.get(raw) : undefined) ?? exact.get(key)
  if (named !== undefined) return named
  if (key.replace(/^\d/, '').length < 2) return null
  return prefix.find((entry) => entry.key.startsWith(key))?.idx ?? null
}
