/*
 * Checks resolveRemoteRef against a small outline of two books with a limit of 50 verses. Expected
 * indexes count from zero, while the labels count from one.
 */
import { expect, test } from 'vitest'
import { type BookOutline, resolveRemoteRef } from './resolve-ref.ts'

/**
 * Each psalm has 10 verses, except Psalm 23 at index 22 with 6, and Psalm 119 at index 118 with
 * 176, which exceeds the limit.
 */
const psalms = Array<number>(150).fill(10).with(22, 6).with(118, 176)
const OUTLINE: BookOutline[] = [
  { idx: 0, name: 'Salmi', short: 'Sal', verseCounts: psalms },
  { idx: 7, name: 'Giovanni', short: 'Gv', verseCounts: [51, 25, 36, 54] },
]

test.for<[string, number, number, number, number, string, boolean]>([
  [' Gv 3:16-18 ', 7, 2, 15, 17, 'Giovanni 3:16-18', false],
  ['Gv 3,16', 7, 2, 15, 15, 'Giovanni 3:16', false],
  ['Gv 3:35-4:2', 7, 2, 34, 35, 'Giovanni 3:35-36', false],
  ['Gv', 7, 0, 0, 49, 'Giovanni 1', true],
  ['Sal 23', 0, 22, 0, 5, 'Salmi 23', true],
  ['Sal 23-24', 0, 22, 0, 5, 'Salmi 23:1-6', false],
  ['Sal 119:1-176', 0, 118, 0, 49, 'Salmi 119:1-50', false],
])('%s', ([query, book, chapter, from, to, label, whole]) => {
  expect(resolveRemoteRef(OUTLINE, query, 50)).toEqual({ book, chapter, from, to, label, whole })
})

// Giovanni 3 ends at verse 36, so verse 99 names nothing. The last query is refused for its length
// of 63 characters.
test.for(['  ', 'giovanni 3:99', 'Atti 2', 'amatevi', `Gv ${'0'.repeat(59)}1`])(
  '"%s" is no passage',
  (query) => {
    expect(resolveRemoteRef(OUTLINE, query, 50)).toBeNull()
  },
)
