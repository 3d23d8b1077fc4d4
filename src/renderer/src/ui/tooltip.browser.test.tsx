/*
 * Checks in a real browser when a tooltip appears and goes: on hover, on keyboard focus, on Escape
 * and on being disabled. One locator by role serves all the tests, so each expects at most one
 * bubble at a time.
 */
import { expect, test } from 'vitest'
import {
  button,
  byRole,
  expectFocusOn,
  expectGone,
  isCancelled,
  reachByKeyboard,
  show,
} from '../../gallery/testing.tsx'
import { restoreFocus } from '../utils/input/focus-modality.ts'
import { Button, IconButton, Tooltip } from './index.ts'

const tooltip = byRole('tooltip')

test('hovering shows the label and the key, inside the window and over a disabled button too', async () => {
  await show(<IconButton icon="black" label="Black out the screens" shortcut="b" disabled />)
  // Forced, because the button is disabled and the hover would otherwise wait for it to become
  // enabled.
  await button('Black out the screens').hover({ force: true })
  await expect.element(tooltip).toHaveTextContent('Black out the screensB')
  expect(tooltip.element().getBoundingClientRect()).toMatchObject({ left: 8, top: 36 + 8 })
})

test('only keyboard focus shows it, and Escape hides it without being used up', async () => {
  await show(
    // The pointer rests wherever an earlier test left it.
    <div className="pointer-events-none">
      <Tooltip label="By pointer" delayMs={0}>
        <Button>One</Button>
      </Tooltip>
      <Tooltip label="By keyboard" delayMs={50}>
        <Button>Two</Button>
      </Tooltip>
    </div>,
  )
  // Focus given without the keyboard must show nothing, even with a delay of 0.
  restoreFocus(button('One').element(), false)
  // Timers fire in order: this one comes after the tooltip's.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(tooltip.query()).toBeNull()

  await reachByKeyboard(button('Two'))
  await expect.element(tooltip).toHaveTextContent('By keyboard')
  // Escape stays uncancelled, so whatever else listens for it can still act on the same press.
  expect(isCancelled({ key: 'Escape' })).toBe(false)
  await expectGone(tooltip)
})

test('disabling it hides the bubble and leaves the focus on the control', async () => {
  // Both renders give the same tree with only disabled changed, so React keeps the button and its
  // focus can be checked afterwards.
  const view = (disabled: boolean) => (
    <Tooltip label="Send" disabled={disabled} delayMs={0}>
      <Button>Take</Button>
    </Tooltip>
  )
  const { rerender } = await show(view(false))
  await reachByKeyboard(button('Take'))
  await expect.element(tooltip).toBeVisible()
  await rerender(view(true))
  await expectGone(tooltip)
  await expectFocusOn(button('Take'))
})
