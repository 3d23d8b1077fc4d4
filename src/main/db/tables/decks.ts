/*
 * Keeps each slide deck as one JSON text and checks it with parseDeck on the way out. A row that
 * no longer parses is left out of the list and reads as null by id, though countDecks still counts
 * it.
 */
import { parseDeck, type SlideDeck } from '#core/decks/deck.ts'
import { assertId } from '../../security/guards.ts'
import { parseJson } from '../cells.ts'
import type { Sql } from '../sql.ts'
import { nextPosition, storedRecords } from './ordered-list.ts'

export const listDecks = (sql: Sql): SlideDeck[] =>
  storedRecords(sql, 'decks').flatMap((record) => parseDeck(record) ?? [])

export function getDeck(sql: Sql, id: string): SlideDeck | null {
  const row = sql.get<{ data_json: string }>(
    'SELECT data_json FROM decks WHERE id = ?',
    assertId(id, 'deck id'),
  )
  // An absent row and damaged JSON both reach parseDeck without a usable deck, so the caller gets
  // null for either.
  return parseDeck(parseJson(row?.data_json, null))
}

export const countDecks = (sql: Sql): number => sql.number('SELECT COUNT(*) FROM decks')

/** A stored deck keeps its place. */
export function upsertDeck(sql: Sql, deck: SlideDeck): void {
  assertId(deck.id, 'deck id')
  // The next position is read in the same transaction that uses it: after 0 and 1 a new deck gets
  // 2. On a conflict that number is ignored.
  sql.transaction(() => {
    sql.run(
      `INSERT INTO decks (id, data_json, updated_at, position) VALUES (?1, ?2, ?3, ?4)
       ON CONFLICT (id) DO UPDATE SET data_json = ?2, updated_at = ?3`,
      deck.id,
      JSON.stringify(deck),
      deck.updatedAt,
      nextPosition(sql, 'decks'),
    )
  })
}

export const deleteDeck = (sql: Sql, id: string): boolean =>
  sql.run('DELETE FROM decks WHERE id = ?', assertId(id, 'deck id'))
