/*
 * Pins which labels yield a jump key: verse 10, a bare verse, a continuation page and an ending
 * have none.
 */
import { expect, it } from 'vitest'
import { groupKey } from './song-groups.ts'

it('shows a key only on the page that the key jumps to', () => {
  const labels = ['Verse 1', 'Verse 1 (2)', 'Verse 10', 'Verse', 'Chorus', 'Pre-Chorus', 'Bridge', 'Ending']
  expect(labels.map((label) => groupKey({ label }) ?? '-').join(' ')).toBe('1 - - - C P ⇧B -')
})
