// A Bible's header and the names of its books; its verses are in bible-text.ts.
import { BIBLE_ABBR_MAX, BIBLE_NAME_MAX, type BibleInfoPatch, type BibleMeta } from '#core/bible/bible.ts'
import { localizedBookName } from '#core/bible/book-names.ts'
import { normalizeBibleLanguage } from '#core/bible/language-codes.ts'
import { detectBibleLanguage } from '#core/bible/language.ts'
import { compact, trimmedText } from '#core/parse.ts'
import { assertId } from '../../security/guards.ts'
import { present } from '../cells.ts'
import type { Sql } from '../sql.ts'

interface BibleRow {
  id: string
  name: string
  abbreviation: string
  /** Null: never looked for, so the next start guesses it. Empty: unknown or cleared, and left so. */
  language: string | null
}

const SELECT_BIBLES = 'SELECT id, name, abbreviation, language FROM bibles'
/**
 * Upper limit on the verses read for one guess, so that detection never loads a whole Bible.
 */
const SAMPLE_VERSES = 300

export const bibleRow = (sql: Sql, id: string): BibleRow | undefined =>
  sql.get(`${SELECT_BIBLES} WHERE id = ?`, id)

/**
 * An empty language becomes a missing key, so callers see no difference between unknown and
 * cleared.
 */
export const bibleMeta = (row: BibleRow): BibleMeta => compact({ ...row, language: present(row.language) })

export const listBibles = (sql: Sql): BibleMeta[] =>
  sql.all<BibleRow>(`${SELECT_BIBLES} ORDER BY created_at, name`).map(bibleMeta)

/**
 * Expects the row as it was before the change, because renaming the books needs the previous
 * language too. It makes several writes, so both callers wrap it in a transaction.
 */
function setLanguage(sql: Sql, bible: BibleRow, language: string | null): void {
  sql.run('UPDATE bibles SET language = ? WHERE id = ?', language, bible.id)
  localizeBibleBooks(sql, bible, language)
}

/** Standard book names follow the language; names that the file chose stay. */
function localizeBibleBooks(sql: Sql, bible: BibleRow, language: string | null): void {
  const books = sql.all<{ osis: string; name: string }>(
    'SELECT osis, name FROM bible_books WHERE bible_id = ?',
    bible.id,
  )
  for (const book of books) {
    // Takes the new language and the old one. For example, 'Giovanni' becomes 'Juan' when the
    // language turns to 'es', while a name that is not a standard one comes back unchanged and is
    // not written.
    const name = localizedBookName(book.osis, book.name, language, bible.language)
    if (name === book.name) continue
    sql.run('UPDATE bible_books SET name = ? WHERE bible_id = ? AND osis = ?', name, bible.id, book.osis)
  }
}

function chosenLanguage(text: string | null): string {
  // Null clears the language and is stored as an empty text, which keeps detection away from it. A
  // text that normalizes to null is refused.
  const language = text === null ? '' : normalizeBibleLanguage(text)
  if (language === null) throw new Error('Invalid language')
  return language
}

/**
 * Fields absent from the patch keep their stored value. Every check runs before the transaction,
 * so a refused patch writes nothing.
 */
export function updateBibleInfo(sql: Sql, id: string, patch: BibleInfoPatch): BibleMeta {
  const stored = bibleRow(sql, assertId(id, 'bible id'))
  if (!stored) throw new Error('Unknown bible')
  // A copy, because the untouched row is still needed to tell whether the language changed and to
  // rename the books from the old one.
  const edited = { ...stored }
  if (patch.name !== undefined) {
    edited.name = trimmedText(patch.name, BIBLE_NAME_MAX)
    if (!edited.name) throw new Error('Invalid bible name')
  }
  if (patch.abbreviation !== undefined) edited.abbreviation = trimmedText(patch.abbreviation, BIBLE_ABBR_MAX)
  if (patch.language !== undefined) edited.language = chosenLanguage(patch.language)

  sql.transaction(() => {
    sql.run('UPDATE bibles SET name = ?, abbreviation = ? WHERE id = ?', edited.name, edited.abbreviation, id)
    // Null and empty count as different here, so clearing a Bible that was never examined marks it
    // as settled.
    if (edited.language !== stored.language) setLanguage(sql, stored, edited.language)
  })
  return bibleMeta(edited)
}

/** Looks at each Bible once in its life, and answers at how many it looked. */
export function detectBibleLanguages(sql: Sql): number {
  const unexamined = sql.all<BibleRow>(`${SELECT_BIBLES} WHERE language IS NULL`)
  for (const bible of unexamined) {
    const verses = sql
      .all<{ text: string }>(
        'SELECT text FROM bible_verses WHERE bible_id = ? LIMIT ?',
        bible.id,
        SAMPLE_VERSES,
      )
      .map(({ text }) => text)
    // No guess is stored as an empty text rather than null; otherwise the same Bible would be
    // examined at every call.
    const language = detectBibleLanguage({ books: [{ chapters: [verses] }] }) ?? ''
    // One transaction for each Bible, so that its language and its book names change together.
    sql.transaction(() => setLanguage(sql, bible, language))
  }
  return unexamined.length
}
