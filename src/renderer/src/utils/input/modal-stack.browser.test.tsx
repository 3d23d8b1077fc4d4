/*
 * Drives the overlay stack in a real browser, through rendered dialogs and through a bare
 * `useModalLayer`. The tests cover the order in which Escape closes layers, the focus that returns
 * to each opener, and the moment when a layer with nothing on screen is dropped.
 */
import { useState } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import {
  button,
  byRole,
  expectFocusOn,
  expectGone,
  isCancelled,
  press,
  reachByKeyboard,
  show,
} from '../../../gallery/testing.tsx'
import { Modal } from '../../ui/index.ts'
import { isKeyboardFocused } from './focus-modality.ts'
import { hasOpenModal, openModalCount, STALE_GRACE_MS, useModalLayer } from './modal-stack.ts'

test('three overlays close one by one, and each gives the focus back', async () => {
  await show()
  await reachByKeyboard(button('Dialog'))
  await press('{Enter}')
  const dialog = byRole('dialog', /^Section heading/)
  await expectFocusOn(byRole('textbox', 'Heading', dialog))
  await press('{Tab}{Enter}')
  await expectFocusOn(button('Advance after'))
  await press('{ArrowDown}')
  await expectFocusOn(byRole('listbox'))

  // Shift+Escape must close nothing: the first pass of the loop still expects three layers.
  await press('{Shift>}{Escape}{/Shift}')
  for (const [layers, opener] of [
    [3, button('Advance after')],
    [2, button('Timing', dialog)],
    [1, button('Dialog')],
  ] as const) {
    // Counted before the key, so each Escape is shown to take exactly one layer.
    expect(openModalCount()).toBe(layers)
    await press('{Escape}')
    await expectFocusOn(opener)
    // Focus alone is not enough: the opener must also count as reached by keyboard, or it would
    // lose its own keys.
    expect(isKeyboardFocused(opener.element())).toBe(true)
  }
  expect(hasOpenModal()).toBe(false)
  expect(isCancelled({ key: 'Escape' })).toBe(false)
})

test('of two dialogs that open together the inner one is on top, for the eye, the focus and Escape', async () => {
  function Nested() {
    // Starting at 2 mounts both dialogs at once. The inner one's effect runs first, so `register`
    // has to slip the outer one in beneath it.
    const [depth, setDepth] = useState(2)
    return (
      <Modal open={depth > 0} onClose={() => setDepth(0)} title="Outer">
        <Modal open={depth > 1} onClose={() => setDepth(1)} title="Inner" />
      </Modal>
    )
  }
  await show(<Nested />)
  await expectFocusOn(button('Close', byRole('dialog', 'Inner')))
  // Whatever is painted at the centre of the window must belong to the inner dialog.
  expect(
    byRole('dialog', 'Inner')
      .element()
      .contains(document.elementFromPoint(innerWidth / 2, innerHeight / 2)),
  ).toBe(true)

  await press('{Escape}')
  await expectGone(byRole('dialog', 'Inner'))
  expect(openModalCount()).toBe(1)
})

test.for([
  ['is kept while an overlay is on screen', true],
  ['is dropped when nothing is on screen', false],
] as const)('after the grace period a layer %s', async ([, onScreen]) => {
  function Layer() {
    useModalLayer(true, () => {})
    return onScreen && <div data-overlay-root />
  }
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  // The clock stands still, so the layer is registered at exactly 5000.
  const now = vi.spyOn(Date, 'now').mockReturnValue(5000)
  onTestFinished(() => void vi.restoreAllMocks())
  await show(<Layer />)

  // At 6000 the difference equals the grace period, which still counts as open; at 6001 only an
  // overlay in the page keeps the layer.
  now.mockReturnValue(5000 + STALE_GRACE_MS)
  expect(hasOpenModal()).toBe(true)
  now.mockReturnValue(5001 + STALE_GRACE_MS)
  // The order matters: `hasOpenModal` does the dropping, and `openModalCount` only reads what is
  // left.
  expect([hasOpenModal(), openModalCount()]).toEqual([onScreen, Number(onScreen)])
  expect(warn.mock.calls).toEqual(
    onScreen ? [] : [['[modal-stack] dropped 1 stale layer(s): no overlay on screen']],
  )
})
