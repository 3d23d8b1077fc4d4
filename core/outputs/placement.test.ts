/*
 * Runs `placeOutputs` over lists of displays and outputs and compares each placement, written as a
 * short text, with the expected one.
 */
import { expect, test } from 'vitest'
import type { OutputConfig } from './config.ts'
import { display, output } from './outputs.fixture.ts'
import { placeOutputs } from './placement.ts'

/**
 * Each output is a patch on the default audience output, paired with its expected display id and
 * issue; a part that is null is left out.
 */
type Case = [name: string, displays: number[], outputs: [Partial<OutputConfig>, string][]]

// The operator is on display 1 and the LAN server is off.
test.each<Case>([
  [
    'automatic outputs take the free displays in order',
    [1, 3, 2],
    [
      [{}, '3'],
      [{}, '2'],
      [{}, 'no-display'],
    ],
  ],
  [
    'a chosen display is served first',
    [1, 2, 3],
    [
      [{}, '3'],
      [{ displayId: 2 }, '2'],
    ],
  ],
  [
    'a chosen display that cannot be had says why',
    [1, 2],
    [
      [{ displayId: 9 }, '9 display-missing'],
      [{ displayId: 1 }, '1 operator-display'],
      [{ displayId: 1 }, '1 operator-display'],
      [{ displayId: 2, enabled: false }, '2 disabled'],
      [{ displayId: 2 }, '2'],
      [{ displayId: 2 }, '2 conflict'],
    ],
  ],
  [
    'only an audience output is placed automatically',
    [1, 2, 3],
    [
      [{ kind: 'stage' }, 'needs-display'],
      [{ kind: 'lowerThird' }, 'needs-display'],
      [{}, '3'],
      [{ kind: 'stage', displayId: 2 }, '2'],
    ],
  ],
  [
    'other targets take no display',
    [1, 2],
    [
      [{ target: 'window', kind: 'stage', displayId: 2 }, ''],
      [{ target: 'ndi' }, ''],
      [{ target: 'browser' }, 'server-off'],
      [{}, '2'],
    ],
  ],
  [
    'without displays',
    [],
    [
      [{ displayId: 1 }, '1 display-missing'],
      [{}, 'no-display'],
    ],
  ],
])('%s', (_name, displays, outputs) => {
  // Ids must differ, since the result is a map keyed by them. Display 1 is the operator's, and the
  // check passed last reports a problem for browser outputs only.
  const placed = placeOutputs(
    outputs.map(([patch], index) => output(`o${index}`, patch)),
    displays.map((id) => display(id)),
    1,
    ({ target }) => (target === 'browser' ? 'server-off' : null),
  )
  // A map keeps insertion order, so the placements line up with the outputs even though chosen
  // displays are served first.
  const told = [...placed.values()].map(({ displayId, issue }) => `${displayId ?? ''} ${issue ?? ''}`.trim())
  expect(told).toEqual(outputs.map(([, expected]) => expected))
})
