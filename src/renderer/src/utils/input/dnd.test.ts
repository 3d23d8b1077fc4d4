/*
 * Runs raw strings through `readDragPayload` with a stub `DataTransfer` that gives the same text
 * whatever type is asked for. One test pins what is kept, the table what is refused.
 */
import { expect, test } from 'vitest'
import { readDragPayload } from './dnd.ts'

const drop = (text: string) =>
  readDragPayload({ dataTransfer: { getData: () => text } as unknown as DataTransfer })
/**
 * Splices in raw text, because `JSON.stringify` would turn an infinite number into null and could
 * not write `1e999`.
 */
const withExtra = (extra: string) => `{"source":"song","id":"a","extra":${extra}}`
const entries = (count: number) =>
  JSON.stringify(Object.fromEntries(Array.from({ length: count }, (_, n) => [`m${n}`, n])))

test('a drop keeps its source, its id and a flat extra, and nothing else', () => {
  const extra = { ref: 'John 3:16', secondary: null, n: 1, on: false }
  expect(drop(JSON.stringify({ source: 'bible', id: 'kjv', extra, slides: [] }))).toEqual({
    source: 'bible',
    id: 'kjv',
    extra,
  })
  // Twenty keys still pass; `entries(21)` below is refused.
  expect(drop(withExtra(entries(20)))).not.toBeNull()
})

test.each([
  '{not json',
  '[]',
  '{"source":"file","id":"a"}',
  '{"source":"song","id":"../a"}',
  '{"source":"media","id":"a"}',
  `{"source":"song","id":"a","padding":"${'x'.repeat(8192)}"}`,
  ...[
    'null',
    '[]',
    '{"a":{}}',
    '{"a":1e999}',
    '{"__proto__":1}',
    `{"a":"${'x'.repeat(501)}"}`,
    entries(21),
  ].map(withExtra),
])('a foreign or malformed drop is refused whole (%#)', (text) => {
  expect(drop(text)).toBeNull()
})
