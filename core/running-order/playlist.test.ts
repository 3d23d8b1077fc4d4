/*
 * Covers the path from raw data to the published running order. Structural faults must throw,
 * irregular optional fields must be dropped or cut, and standby sources must survive the same
 * parser as ordinary items. The planning fields of service items are checked last.
 */
import { expect, test } from 'vitest'
import { parseDeck } from '../decks/deck.ts'
import { HASH } from '../show/fixtures/running-order.ts'
import { parseSlide } from '../slide.ts'
import { parsePlaylist } from './playlist.ts'
import { parseServiceItemPlan } from './service-item.ts'
import { normalizeStandbySource, standbyPlaylistItem } from './standby.ts'

/**
 * Wraps the slide in an otherwise valid item, so that an error can only come from the slide.
 */
const withSlide = (slide: unknown) => [{ id: 'a', slides: [slide] }]

// `Array(1)` holds a hole rather than an entry; the parser visits it all the same and refuses it
// for its missing id. The slide with two faults shows that the id is checked before the kind.
test.each([
  ['Invalid playlist', {}],
  ['Invalid playlist', Array.from({ length: 501 }, (_, index) => ({ id: `i${index}`, slides: [] }))],
  ['Invalid playlist item id', [{ id: '../etc' }]],
  ['Invalid playlist item id', [{ id: 'a', slides: [] }, { id: 'a' }]],
  ['Invalid playlist item id', Array(1)],
  ['Invalid playlist slides', [{ id: 'a' }]],
  ['Invalid playlist slides', [{ id: 'a', slides: Array(2001) }]],
  ['Invalid slide id', withSlide({ id: 'a/b', kind: 'odd' })],
  ['Invalid slide kind', withSlide({ id: 's', kind: null })],
  ['Invalid live source', withSlide({ id: 's', kind: 'live', live: { label: '   ' } })],
  ['Invalid slide design', withSlide({ id: 's', kind: 'design', design: [] })],
])('%s (%#)', (message, raw) => {
  // An error object compares the whole message. A plain string would match a part, and "Invalid
  // playlist" is also the start of "Invalid playlist item id".
  expect(() => parsePlaylist(raw)).toThrow(new Error(message))
})

test('an item’s irregular fields are dropped, and only the standby item may be hidden', () => {
  // These fields go in with the standby item and must come out unchanged; the item "a" loses its
  // own standby mark because of its id.
  const kept = { slides: [], themeId: 't', macroId: 'm', loop: true, standby: true }
  expect(
    parsePlaylist([
      {
        id: 'a',
        slides: [],
        type: '',
        themeId: '../t',
        macroId: 5,
        loop: 'true',
        transition: 'cut',
        standby: true,
      },
      { id: 'standby', title: 'End', type: 'x'.repeat(50), transition: { kind: 'cut' }, ...kept },
    ]),
  ).toStrictEqual([
    { id: 'a', title: '', type: 'song', slides: [] },
    { id: 'standby', title: 'End', type: 'x'.repeat(40), transition: { kind: 'cut', ms: 0 }, ...kept },
  ])
})

/**
 * With 250 entries the lines are cut to 200, but the chords are dropped altogether.
 */
const long = Array<string>(250).fill('x')
// Each pair holds the raw fields and what remains beside the defaults. A duration of 1.25 becomes
// 1.3 and 5000 is held at 3600, while 0.5 is dropped. One chord line of 601 characters loses the
// whole chords field.
test.each<[object, object]>([
  [{ other: 1, label: 3, secondaryLines: [], footer: '', notes: ' ', duration: 0.5 }, {}],
  [{ mediaPath: HASH.toUpperCase(), media: { loop: true }, reference: { primary: '' } }, {}],
  [{ lines: [1, 'y'.repeat(4001)] }, { lines: ['', 'y'.repeat(4000)] }],
  [{ lines: long, chords: long }, { lines: long.slice(0, 200) }],
  [
    { lines: ['a', 'b'], chords: ['[G]a', null] },
    { lines: ['a', 'b'], chords: ['[G]a', null] },
  ],
  [{ lines: ['a'], chords: ['c'.repeat(601)] }, { lines: ['a'] }],
  [
    { duration: 1.25, notes: ' n ', footer: ' ' },
    { duration: 1.3, notes: ' n ', footer: ' ' },
  ],
  [{ duration: 5000 }, { duration: 3600 }],
  [
    { reference: { primary: 'Ps 1', secondary: '', lastPage: false } },
    { reference: { primary: 'Ps 1', lastPage: false } },
  ],
  [{ kind: 'image', media: {}, reference: { primary: 'Ps 1' }, chords: [] }, { kind: 'image' }],
  [
    { kind: 'video', media: { volume: 3, loop: 1, muted: false } },
    { kind: 'video', media: { volume: 1, muted: false } },
  ],
  [
    { kind: 'live', live: { label: 'Cam', deviceId: 'a b' } },
    { kind: 'live', live: { label: 'Cam' } },
  ],
])('slide %#', (raw, parsed) => {
  const id = 'v1:p:2'
  // The expected fields are spread last, so a row can override a default such as the kind.
  expect(parseSlide({ id, ...raw })).toStrictEqual({ id, label: '', lines: [], kind: 'text', ...parsed })
})

test.each([
  [{ kind: 'theme' }, { type: 'blank', slides: [{ kind: 'blank' }] }],
  [
    { kind: 'deck', deckId: 'd' },
    { type: 'deck', slides: [{ id: 's', kind: 'design' }] },
  ],
  [{ kind: 'deck', deckId: 'gone' }, null],
  [
    { kind: 'media', hash: HASH, mediaKind: 'video' },
    { type: 'video', slides: [{ mediaPath: HASH, media: { loop: true, muted: true } }] },
  ],
  [{ kind: 'media', hash: HASH, mediaKind: 'audio' }, null],
])('standby screen %#', (raw, expected) => {
  const deck = parseDeck({ id: 'd', slides: [{ id: 's', design: {} }] })
  const item = standbyPlaylistItem(normalizeStandbySource(raw), deck ? [deck] : [], 'Standby')
  // A source that yields no item stands for an empty running order here, as with a deck that is
  // gone or an audio file.
  const published = parsePlaylist(item ? [item] : [])
  expect(published).toMatchObject(expected ? [{ ...expected, loop: true, standby: true }] : [])
})

// The second section is cut right after its 79 letters and must not keep the space that follows
// them. 601 minutes is one above the limit, and 24:00 is no time of day.
test.each([
  [
    { section: ' Before\n the  sermon ', durationMin: 2.5, plannedTime: '24:00' },
    { section: 'Before the sermon' },
  ],
  [{ section: `${'s'.repeat(79)} more`, durationMin: 601 }, { section: 's'.repeat(79) }],
  [
    { section: ' ', durationMin: 600, plannedTime: '09:05' },
    { durationMin: 600, plannedTime: '09:05' },
  ],
])('planning fields %#', (raw, plan) => {
  expect(parseServiceItemPlan(raw)).toStrictEqual(plan)
})
