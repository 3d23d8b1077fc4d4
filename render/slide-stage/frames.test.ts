/*
 * Checks the frame list that `stepFrames` builds over a series of slides, and the CSS animations
 * that `transitionCss` writes for a transition.
 */
import { expect, test } from 'vitest'
import type { Transition } from '#core/show/transition.ts'
import { type ContentFrame, stepFrames } from './frames.ts'
import { transitionCss } from './transitions.ts'

const CROSSFADE: Transition = { kind: 'crossfade', ms: 400 }

/** Each letter is a slide put on air, "-" clears. */
test.each<[string, Transition, string[]]>([
  ['aa', CROSSFADE, ['a0 in']],
  ['abcde', CROSSFADE, ['b1 out', 'c2 out', 'd3 out', 'e4 in']],
  ['aba', CROSSFADE, ['b1 out', 'a2 in']],
  ['a--', CROSSFADE, ['a0 out']],
  ['ab', { kind: 'cut', ms: 400 }, ['b1 in']],
])('the frames after %s', (keys, transition, expected) => {
  let frames: readonly ContentFrame<null>[] = []
  // The position in the string also serves as the frame's id. In "aa" the frame stays `a0`,
  // because an equal key keeps the old frame; "abcde" loses `a0`, because three leaving frames are
  // kept at most.
  for (const [id, key] of keys.split('').entries()) {
    frames = stepFrames(frames, key === '-' ? null : { key, value: null }, transition, id)
  }
  expect(frames.map(({ content, id, phase }) => `${content.key}${id} ${phase}`)).toEqual(expected)
})

// A fade takes half the time for each side: 401 / 2 is rounded to 201 ms, and the entry waits
// until the exit is over.
test.each<[Transition, string, string]>([
  [{ kind: 'fade', ms: 401 }, 'qp-fade-in 201ms ease 201ms both', 'qp-fade-out 201ms ease both'],
  [
    { kind: 'wipe', ms: 9 },
    'qp-wipe-in-right 9ms cubic-bezier(0.65, 0, 0.35, 1) both',
    'qp-wipe-out-right 9ms cubic-bezier(0.65, 0, 0.35, 1) both',
  ],
  [{ kind: 'zoom', ms: 0 }, '', ''],
])('the animations of %j', (transition, enter, exit) => {
  expect(transitionCss(transition)).toEqual({ enter, exit })
})
