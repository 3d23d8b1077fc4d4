/*
 * Each case parses typed text against a list of books and formats the result again, so one
 * expected string checks both halves. `resolve` does the round trip and gives null when the text
 * is refused. `ITALIAN` serves the first table; the later tests build their own lists, to show how
 * ids and names compete.
 */
import { expect, test } from 'vitest'
import { CANON } from './canon.ts'
import { type BookLike, formatReference, parseReference } from './reference.ts'

const book = (name: string, short: string, counts = Array<number>(150).fill(30)): BookLike => ({
  name,
  short,
  chapters: counts.map((length) => ({ length })),
})

/**
 * John's counts carry the edge cases: chapter 5 has no verses and there is no chapter 7. So "Gv
 * 3-5" ends at 4:54, while "Gv 5" and "Gv 4:1-6:2" are refused.
 */
const ITALIAN = CANON.map(({ it, osis }) =>
  book(it, it.slice(0, 4), osis === 'John' ? [51, 25, 36, 54, 0, 71] : undefined),
)

/**
 * The book goes along to `formatReference`, whose joining of chapters depends on its verse counts.
 */
function resolve(text: string, books = ITALIAN): string | null {
  const parsed = parseReference(books, text)
  const found = parsed && books[parsed.bookIndex]
  return found ? formatReference(found.name, parsed.ranges, found) : null
}

// "Gv 3:16-4:2" is read as 3:16-36 and 4:1-2, and is joined again because 36 is the last verse of
// chapter 3. An end beyond the chapter is cut to it, as in "3:30-99", but a start beyond it is
// refused, as in "3:99". Only the accent tells "Jó" (Job) from "Jo" (John).
test.each<[string | null, string[]]>([
  ['Giovanni 3:16', ['Gv 3:16', 'gv 3,16', 'Gv 3.16', 'gv. 3 : 16', 'John 3:16', 'João 3:16', 'Jo 3:16']],
  ['Giovanni 3:16-18,20', ['Gv 3:16-18,20', 'Gv 3,16–18.20', 'Gv 3.16-18,20', 'Gv 3:16-18.20']],
  ['Giovanni 3:16-4:2', ['Gv 3:16-4:2', 'Gv 3,16-4,2', 'Gv 3:16-36; 4:1-2']],
  ['Giovanni 3:16; 4:1-3', ['Gv 3:16; 4:1-3', 'Gv 3:16,4:1-3']],
  ['Giovanni 3:16; 6:1-71', ['Gv 3:16;6']],
  ['Giovanni 3:1-4:54', ['Gv 3-4', 'Gv 3-5']],
  ['Giovanni 3:30-36', ['Gv 3:30-99']],
  ['Giovanni 3:18,16', ['Gv 3:18,16']],
  ['Giovanni 1:1-51', ['Gv']],
  ['Giobbe 1:1', ['Jó 1:1', 'Hiob 1,1']],
  ['Giosuè 1:1', ['Gi 1:1']],
  ['Matteo 5:3', ['Mateo 5:3', 'Matthieu 5:3', 'Matthäus 5,3', 'Mt5:3']],
  ['1 Giovanni 4:8', ['1 Gv 4:8', '1Gv 4:8', 'I Giovanni 4:8', 'i. gv 4:8', '1. Johannes 4,8']],
  ['Isaia 53:1-30', ['Is 53']],
  ['1 Samuele 3:1-30', ['I s 3']],
  [null, ['Gv 3:16-4', 'Gv 3-4:2', 'Gv 3:16-', 'Gv 3:16 e 4:1', 'Gv 3:99', 'Gv 3:0', 'Gv 7', 'Gv 5', 'Gv 0']],
  [null, ['Gv 4:1-6:2', 'Gv 3 16', 'Gv 1-999999999', '4 Re 1', 'G 1:1', '1G', 'amatevi', '', 'X1 1:1']],
])('%s', (expected, texts) => {
  expect(texts.map((text) => resolve(text))).toEqual(texts.map(() => expected))
})

// Here the typed text comes first and the expected one second. "X3" is the id of the third book in
// this list.
test.each([
  ['Salmi 23:1', '19 Salmi 23:1'],
  ['Giobbe 1:1', 'Libro di Giobbe 1:1'],
  ['X3 2:1', 'Товит 2:1'],
  ['Job 1:1', null],
])('books outside the canon answer to their own names and ids: %s', (text, expected) => {
  const books = [book('19 Salmi', 'S'), book('Libro di Giobbe', 'G'), book('Товит', 'Тов')]
  expect(resolve(text, books)).toBe(expected)
})

// The list keeps the canon's length and order, so the ids go by position, and "Jude" is at once
// the id of one book and the short of Judges.
test("a dragged verse finds its book by id, even where that is another book's short", () => {
  const books = CANON.map(({ osis }) =>
    osis === 'Judg' ? book('Judecători', 'Jude') : book(`Cartea ${osis}`, 'C'),
  )
  expect(resolve('Jude 1:1', books)).toBe('Cartea Jude 1:1')
})
