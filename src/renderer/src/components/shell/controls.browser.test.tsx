/*
 * Checks the shell's controls in a real browser, with real focus, keys and layout. Small wrapper
 * components hold the value as a parent would and record each reported change, so a test can
 * compare the whole sequence at the end. A report too many therefore fails a test just as a
 * missing one does.
 */
import { useState } from 'react'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { DEFAULT_TRANSITION, type Transition } from '#core/show/transition.ts'
import {
  byRole,
  expectFocusOn,
  isCancelled,
  press,
  reachByKeyboard,
  show,
} from '../../../gallery/testing.tsx'
import { getState, setState } from '../../store/state.ts'
import { notify } from '../../store/toasts.ts'
import { ResizableSplit } from './resizable-split.tsx'
import { Toaster } from './toaster.tsx'
import { TransitionFields } from './transition-fields.tsx'
import { TransitionPicker } from './transition-picker.tsx'

/**
 * The row is 600 px wide and the rest needs 200, so at most 400 are left for the sized part,
 * although both the starting size of 480 and the maximum of 500 are larger.
 */
function Split({ reported }: { reported: number[] }) {
  const [size, setSize] = useState(480)
  function resize(to: number) {
    reported.push(to)
    setSize(to)
  }
  return (
    <div style={{ display: 'flex', width: 600, height: 100 }}>
      <ResizableSplit
        direction="row"
        sized="second"
        size={size}
        min={200}
        max={500}
        minRest={200}
        defaultSize={320}
        onResize={resize}
        label="Divider"
        first="Rest"
        second="Sized"
      />
    </div>
  )
}

test('a split shows a size that does not fit smaller, and reports only what the operator does', async () => {
  const reported: number[] = []
  await show(<Split reported={reported} />)
  const divider = byRole('separator', 'Divider')
  await expect.element(divider).toHaveAttribute('aria-valuenow', '400')
  await reachByKeyboard(divider)
  // The sized part lies to the right, so ArrowLeft would enlarge it: at 400 there is no room and
  // nothing is reported. ArrowRight then gives 384, with Shift 320, and Home 200. The next
  // ArrowRight is stopped by the minimum without a report, and End gives 400.
  await press('{ArrowLeft}{ArrowRight}{Shift>}{ArrowRight}{/Shift}{Home}{ArrowRight}{End}')
  // Keys that this divider has no use for must stay uncancelled, so that others can still act on
  // them.
  expect([isCancelled({ key: 'Enter' }), isCancelled({ key: 'ArrowUp' })]).toEqual([false, false])
  // A double click goes back to the default size, the closing 320 in the list.
  await divider.dblClick()
  expect(reported).toEqual([384, 320, 200, 400, 320])
})

function ItemTransition({ reported }: { reported: (Transition | null)[] }) {
  const [value, setValue] = useState<Transition | null>(null)
  function change(to: Transition | null) {
    reported.push(to)
    setValue(to)
  }
  return (
    <TransitionFields value={value} onChange={change} inherited={DEFAULT_TRANSITION} ariaLabel="Transition" />
  )
}

test('a transition keeps what its new kind can use, and a typed duration counts when it is finished', async () => {
  const reported: (Transition | null)[] = []
  await show(<ItemTransition reported={reported} />)
  // Wipe takes over the direction chosen for push. Cut brings the duration to 0, yet fade comes
  // back with 400 and not with that 0.
  for (const name of ['Push', 'Up', 'Wipe', 'Cut', 'Fade']) await byRole('radio', name).click()
  // 9000 is cut to 5000, the empty text reports nothing, and 12.5 is rounded to 13.
  for (const text of ['9000', '', '12.5']) {
    await userEvent.fill(byRole('spinbutton'), text)
    await press('{Enter}')
  }
  await reachByKeyboard(byRole('radio', 'Fade'))
  // One step up from Fade is the choice without a value of its own, reported as null.
  await press('{ArrowUp}')
  expect(reported.map((value) => value && Object.values(value).join(' '))).toEqual([
    'push 400 left',
    'push 400 up',
    'wipe 400 up',
    'cut 0',
    'fade 400',
    'fade 5000',
    'fade 13',
    null,
  ])
})

test('a toast does not go from under the keyboard', async () => {
  await show(<Toaster />)
  notify('Removed', 'success', { duration: 60_000, action: { label: 'Undo', onClick() {} } })
  await reachByKeyboard(byRole('button', 'Undo'))
  notify('Later')
  await expect.element(byRole('status').last()).toHaveTextContent('Later')
  // Gives both toasts a duration of 1 ms, so that only the focus on Undo can keep the first one.
  // The second has no such hold and goes.
  setState(({ toasts }) => ({ toasts: toasts.map((toast) => ({ ...toast, duration: 1 })) }))
  await expect.poll(() => getState().toasts.map(({ message }) => message)).toEqual(['Removed'])
  await expectFocusOn(byRole('button', 'Undo'))
})

test.for([
  [260, 'Crossfade · 400 ms'],
  [150, 'Crossfade'],
] as const)('%i px of the transition button show "%s"', async ([width, expected]) => {
  await show(
    <div style={{ width, display: 'grid' }}>
      <TransitionPicker ariaLabel="Transition" />
    </div>,
  )
  const facts = [...byRole('button').element().querySelectorAll<HTMLElement>('.whole-facts > *')]
  // Facts that do not fit wrap to a further row, so those at the same height as the first are the
  // ones in view.
  const inSight = facts.filter(({ offsetTop }) => offsetTop === facts[0]?.offsetTop)
  expect(inSight.map((fact) => fact.textContent).join('')).toBe(expected)
})
