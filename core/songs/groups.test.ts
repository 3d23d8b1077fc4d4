/*
 * Checks that labels in several languages name the same section, and that a jump finds the right
 * page.
 */
import { expect, test } from 'vitest'
import { findGroupStart, type GroupJump, parseGroupLabel } from './groups.ts'

test.each([
  [['V2', ' Strofa 2b', 'Estrofe 2', 'Strophe 2', 'Verse 2 x3 (4)'], { kind: 'verse', n: 2 }],
  [['Chorus x2', 'RIT.', 'Refrão'], { kind: 'chorus' }],
  [['Pré-refrain', 'PC', 'Precoro', 'pre chorus'], { kind: 'pre-chorus' }],
  [['Coda', 'Ending'], { kind: 'outro' }],
  [['2', 'Interlude', '', 'Verse: 1', 'Verse 1ab', 'Chorus of angels'], undefined],
])('%j name %j', (labels, group) => {
  expect(labels.map(parseGroupLabel)).toStrictEqual(labels.map(() => group))
})

/**
 * "Verse (2)" and "Chorus (2)" are continuations and must not be landed on.
 */
const PAGES = ['Verse', 'Verse (2)', 'Chorus', 'Chorus (2)', 'Verse 2', 'Chorus'].map((label) => ({ label }))

// From page 2 the chorus jump goes on to 5, and from 5 it wraps round to 2.
test.each<[GroupJump, number, number]>([
  [{ kind: 'verse', n: 1 }, 0, 0],
  [{ kind: 'verse', n: 2 }, -1, 4],
  [{ kind: 'chorus' }, 2, 5],
  [{ kind: 'chorus' }, 5, 2],
  [{ kind: 'bridge' }, 0, -1],
])('the jump to %j from page %i lands on %i', (jump, current, page) => {
  expect(findGroupStart(PAGES, jump, current)).toBe(page)
})
