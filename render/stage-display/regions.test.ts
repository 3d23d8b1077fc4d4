/*
 * Checks the stage regions as exact canvas pixels for several looks, with the message and the
 * timer either both present or both absent.
 */
import { expect, test } from 'vitest'
import { DEFAULT_STAGE_LOOK, type StageLook } from '#core/outputs/look.ts'
import { stageRegions } from './regions.ts'

/**
 * The row starts at 192, which is the message's 160 and a gap of 32.
 */
const TOP = { message: '0 0 1920 160', clock: '48 192 753 210', timer: '833 192 1039 210' }

// In the stacked row the notes column takes 600 of the width, which leaves 1824 - 32 - 600 = 1192
// for the slides.
test.each<[Partial<StageLook>, boolean, object]>([
  [{}, true, { ...TOP, notes: '48 782 1824 250', current: '48 434 1075 316', next: '1155 434 717 316' }],
  [
    { layout: 'stacked' },
    true,
    { ...TOP, notes: '1272 434 600 598', current: '48 434 1192 340', next: '48 806 1192 226' },
  ],
  [
    {},
    false,
    {
      clock: '48 48 1824 210',
      notes: '48 782 1824 250',
      current: '48 290 1075 460',
      next: '1155 290 717 460',
    },
  ],
  [{ showClock: false, showCurrent: false, showNext: false }, false, { notes: '48 48 1824 984' }],
  [
    { showClock: false, showCurrent: false, showNotes: false },
    true,
    { message: TOP.message, timer: '48 192 1824 210', next: '48 434 1824 598' },
  ],
])('the regions of %j, with message and timer: %s', (look, present, expected) => {
  const regions = stageRegions({ ...DEFAULT_STAGE_LOOK, ...look }, { message: present, timer: present })
  // Regions that are not drawn have no entry, so the comparison also fails on one too many.
  const written = Object.entries(regions).map(([name, { x, y, w, h }]) => [name, `${x} ${y} ${w} ${h}`])
  expect(Object.fromEntries(written)).toEqual(expected)
})
