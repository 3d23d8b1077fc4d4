/*
 * Checks `planToServiceItems` from two sides: what each kind of plan item turns into, and how
 * start times add up along the plan. `itemsOf` fills in the fields a case does not care about.
 */
import { expect, test } from 'vitest'
import type { Song } from '../songs/song.ts'
import { planToServiceItems } from './plan-mapping.ts'
import type { OrvantaPlanItem } from './records.ts'

/**
 * The spread comes last, so a case can override the defaults, `order` included.
 */
const itemsOf = (items: Partial<OrvantaPlanItem>[]): OrvantaPlanItem[] =>
  items.map((item, order) => ({ id: `i${order}`, order, kind: 'NOTE', title: '', ...item }))

// The sermon is listed first but has order 9, so it comes out last and still keeps its id "i0".
test('each kind becomes its item, in order, with nothing private in it', () => {
  const slides = [{ id: 's', label: 'Verse', lines: ['La'] }]
  const songs = new Map<string, Song>([
    ['remote', { id: 'local', title: 'Hymn', slides }],
    ['wordless', { id: 'w', title: 'Interlude', slides: [] }],
  ])
  // `toStrictEqual` fails if any of these fields reaches a running-order item.
  const secrets = { assigneeName: 'Ann', details: 'ill', songKey: 'G' }
  const items = itemsOf([
    { kind: 'SERMON', title: 'Hope', order: 9, ...secrets },
    { kind: 'SONG', songId: 'remote', ...secrets },
    { kind: 'SONG', songId: 'gone', title: 'Old' },
    { kind: 'SONG', songId: 'wordless' },
    { kind: 'READING', title: 'John 3' },
  ])
  const only = (id: string, label: string, line = label) => [{ id: `${id}-0`, label, lines: [line] }]
  expect(planToServiceItems({ items }, songs, { reading: 'Lettura' })).toStrictEqual([
    { id: 'i1', type: 'song', title: 'Hymn', slides, songId: 'local' },
    { id: 'i2', type: 'song', title: 'Old', slides: only('i2', 'Old') },
    { id: 'i3', type: 'song', title: 'Interlude', slides: only('i3', '') },
    { id: 'i4', type: 'scripture', title: 'John 3', slides: only('i4', 'Lettura', 'John 3') },
    { id: 'i0', type: 'announcement', title: 'Hope', slides: only('i0', 'Hope') },
  ])
})

/**
 * Built from local time because the planned times are local too, so it reads 10:00 in every time
 * zone.
 */
const TEN = new Date(2026, 0, 4, 10).toISOString()

// In the first row 4.5 rounds to 5, so the third item starts at 10:09; two lengths of 600 then
// lead to 20:09 and, past midnight, 06:09. A length of 601, 0 or less counts as none and stops the
// clock for the items after it.
test.each([
  [TEN, [4, 4.5, 600, 600, 1], ['10:00 4', '10:04 5', '10:09 600', '20:09 600', '06:09 1']],
  [TEN, [4, null, 30], ['10:00 4', '10:04 -', '- 30']],
  [TEN, [601, 0, -3], ['10:00 -', '- -', '- -']],
  ['soon', [4, 5], ['- 4', '- 5']],
])('from %s, the lengths %j are planned as %j', (startAt, lengths, expected) => {
  const items = itemsOf(lengths.map((durationMin) => ({ durationMin })))
  const planned = planToServiceItems({ items, event: { id: 'e', title: '', startAt } }, new Map())
  // A dash stands for a field that is absent.
  expect(planned.map(({ plannedTime = '-', durationMin = '-' }) => `${plannedTime} ${durationMin}`)).toEqual(
    expected,
  )
})
