/*
 * Drives a popover in the rendered gallery through its trigger, a select nested in it, the Tab key
 * and scrolling. The tests check where the focus ends up as well as whether the popover is gone.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import {
  button,
  byRole,
  expectFocusOn,
  expectGone,
  press,
  reachByKeyboard,
  show,
} from '../../gallery/testing.tsx'
import { openModalCount } from '../utils/input/modal-stack.ts'

const trigger = button('Timing').last()
const popover = byRole('dialog', 'Timing')

test('a popover survives a choice in its select, and closes by its trigger or a press outside', async () => {
  await show()
  await trigger.click()
  await button('Advance after').click()
  await byRole('option', '8 s').click()
  await expect.element(button('Advance after')).toHaveTextContent('8 s')
  // The select's list has closed and its layer with it; the one left is the popover's.
  expect(openModalCount()).toBe(1)

  await trigger.click()
  await expectGone(popover)
  await trigger.click()
  await button('Go live').click()
  await expectGone(popover)
  // The pressed button keeps the focus; the closing popover must not pull it back to the trigger.
  await expectFocusOn(button('Go live'))
})

// The focus starts on the first stop inside, so one step back already leaves, while going forward
// takes two.
test.for([
  ['{Tab}{Tab}', 'Menu'],
  ['{Shift>}{Tab}{/Shift}', 'Question'],
] as const)('%s leaves a popover for the neighbour of its trigger', async ([keys, neighbour]) => {
  await show()
  await reachByKeyboard(trigger)
  await press('{Enter}')
  await expectFocusOn(button('Advance after'))
  await press(keys)
  await expectFocusOn(button(neighbour))
  await expectGone(popover)
})

test('a popover follows its trigger', async () => {
  await show()
  await trigger.click()
  const sheet = page.getByRole('main').element()
  sheet.scrollTo(0, 40)
  // Without a real scroll the gap below would hold even if the popover stood still.
  expect(sheet.scrollTop).toBe(40)
  // offsetTop ignores transforms, so an animated scale or shift can't distort the gap.
  const gap = () =>
    (popover.element() as HTMLElement).offsetTop - trigger.element().getBoundingClientRect().bottom
  await expect.poll(gap).toBeCloseTo(6, 0)
})
