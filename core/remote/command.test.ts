/*
 * Runs pairs of command name and payload through the validator. The first table expects a payload
 * cut down to the command's own fields, the second expects null for the whole command.
 */
import { expect, test } from 'vitest'
import { validateCommand } from './command.ts'

/**
 * Starting at 15, a passage may end at 64, which makes 50 verses; 65 is one too many and is
 * refused below.
 */
const PASSAGE = { bibleId: 'kjv', book: 42, chapter: 2, from: 15, to: 17 }

// A malformed optional slide id is dropped and the command survives. The message of 500 letters
// passes because the spaces around it are trimmed before it is measured.
test.for<[string, unknown, object]>([
  ['next', { anything: 1 }, {}],
  ['take', 'text', {}],
  ['select', { itemId: 'a', slideId: 's::p0' }, { itemId: 'a', slideId: 's::p0' }],
  ['select', { itemId: 'a', slideId: '../x' }, { itemId: 'a' }],
  ['select-index', { item: 2, slide: 0, live: true, x: 1 }, { item: 2, slide: 0, live: true }],
  ['present-song', { songId: 's1', slideId: 3, mode: 'cue' }, { songId: 's1', mode: 'cue' }],
  ['present-verse', { ...PASSAGE, extra: 'x' }, PASSAGE],
  ['present-verse', { ...PASSAGE, to: 64, secondaryId: null }, { ...PASSAGE, to: 64, secondaryId: null }],
  ['set-message', { text: ` ${'x'.repeat(500)} ` }, { text: 'x'.repeat(500) }],
  ['set-stage-message', { text: '   ' }, { text: null }],
  ['prop', { id: 'logo' }, { id: 'logo' }],
])('%s keeps only its own fields (%#)', ([cmd, sent, payload]) => {
  // The strict comparison also fails on a field that is present but undefined.
  expect(validateCommand(cmd, sent)).toStrictEqual({ cmd, payload })
})

// Unlike a slide id, a malformed mode or position refuses the command, and a null mode does not
// count as absent.
test.for<[string, unknown]>([
  ['timer-delete', { id: 't' }],
  ['Next', {}],
  ['constructor', {}],
  ['select', { slideId: 's' }],
  ['select-index', { item: 1.5 }],
  ['select-index', { item: 100_000 }],
  ['select-index', { item: 1, slide: -1 }],
  ['select-index', { item: 1, live: 1 }],
  ['present-song', { songId: '../x' }],
  ['present-song', { songId: 's', mode: 'LIVE' }],
  ['present-verse', { ...PASSAGE, to: 14 }],
  ['present-verse', { ...PASSAGE, to: 65 }],
  ['present-verse', { ...PASSAGE, chapter: 200 }],
  ['present-verse', { ...PASSAGE, secondaryId: 3 }],
  ['present-verse', { ...PASSAGE, mode: null }],
  ['set-message', {}],
  ['set-message', { text: 'x'.repeat(501) }],
  ['timer-start', { id: '' }],
  ['black', {}],
  ['clear-layer', { layer: 'all' }],
  ['prop', { id: 'logo', on: 'yes' }],
])('%s is refused (%#)', ([cmd, sent]) => {
  expect(validateCommand(cmd, sent)).toBeNull()
})
