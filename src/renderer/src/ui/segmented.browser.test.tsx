/*
 * Checks the keys of a radio group on the gallery's own example, then the thumb's geometry on a
 * group rendered just for that.
 */
import { expect, test } from 'vitest'
import { byRole, expectFocusOn, isCancelled, press, reachByKeyboard, show } from '../../gallery/testing.tsx'
import { Segmented } from './index.ts'

const option = (name: string) => byRole('radio', name, byRole('radiogroup', 'Fit, in words'))

test('the keys choose among the enabled options only after the keyboard brought the focus', async () => {
  await show()
  await option('Fill').click()
  // A click is no keyboard focus, so the arrow key is left uncancelled for others.
  expect(isCancelled({ key: 'ArrowRight' })).toBe(false)

  await reachByKeyboard(option('Fit'))
  // Each step starts where the last one ended, so the order matters: Home is pressed on Span.
  for (const [key, name] of [
    ['ArrowRight', 'Span'],
    ['ArrowDown', 'Fit'],
    ['ArrowLeft', 'Span'],
    ['Home', 'Fit'],
  ] as const) {
    await press(`{${key}}`)
    await expectFocusOn(option(name))
    await expect.element(option(name)).toBeChecked()
  }
})

test('the thumb covers the chosen option inside a scaled ancestor, and a disabled choice is no tab stop', async () => {
  // The quote in the value would end an attribute selector early if it were inserted unescaped.
  const options = [
    { value: 'a', label: 'First' },
    { value: 'b"', label: 'The second', disabled: true },
  ]
  // Under a scale, measured rectangles are half the layout size, so mixing the two would misplace
  // the thumb.
  await show(
    <div style={{ scale: 0.5 }}>
      <Segmented value={'b"'} onChange={() => {}} options={options} />
    </div>,
  )
  const [thumb, first, chosen] = byRole('radiogroup').element().children
  const offset = () => {
    const [a, b] = [thumb, chosen].map((element) => element?.getBoundingClientRect())
    // One figure for position and size together, near 0 only when all four agree.
    return a && b && Math.hypot(a.x - b.x, a.y - b.y, a.width - b.width, a.height - b.height)
  }
  await expect.poll(offset).toBeLessThan(0.1)
  // The chosen option is disabled, so the first enabled one becomes the tab stop.
  expect([first, chosen].map((element) => element?.getAttribute('tabindex'))).toEqual(['0', '-1'])
})
