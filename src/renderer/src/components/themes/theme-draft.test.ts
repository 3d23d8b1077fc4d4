/*
 * Checks which background file survives a chain of type changes, and how aspect ratios are
 * written.
 */
import { expect, test } from 'vitest'
import {
  type BackgroundType,
  backgroundTypePatch,
  blankTheme,
  ratioLabel,
  withFields,
} from './theme-draft.ts'

const LIBRARY = [{ hash: 'picture', kind: 'image' }] as const

test.for<[BackgroundType, BackgroundType[], string | undefined]>([
  ['image', ['video'], undefined],
  ['image', ['color', 'video'], undefined],
  ['color', ['video'], undefined],
  ['image', ['color', 'animated', 'image'], 'picture'],
])('a picture under the type %s, after choosing %j', ([backgroundType, chosen, file]) => {
  // Each choice is applied to the result of the one before. Starting from 'image', a single step
  // to 'video' loses the picture, whereas 'color', 'animated', 'image' brings it back into use.
  const last = chosen.reduce(
    (theme, type) => withFields(theme, backgroundTypePatch(theme, type, LIBRARY)),
    withFields(blankTheme('Theme'), { backgroundType, backgroundMedia: 'picture' }),
  )
  expect(last.backgroundMedia).toBe(file)
})

test('ratios are named where they have a name', () => {
  expect([1366 / 768, 1080 / 1920, 1280 / 1024].map(ratioLabel)).toEqual(['16:9', '9:16', '1.25:1'])
})
