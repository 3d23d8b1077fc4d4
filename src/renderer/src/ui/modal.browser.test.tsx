/*
 * Checks in a real browser how dialogs take, hold and return the focus, and what may close them.
 * Tests that call `show` without an element use the Section heading dialog behind its Dialog
 * button; the others mostly wrap their content in `Opener`, which adds a button before the dialog
 * and one outside it. The layer count tells a dialog that is really open from one that is only
 * playing its exit.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import {
  button,
  byRole,
  expectFocusOn,
  expectGone,
  isCancelled,
  press,
  reachByKeyboard,
  show,
} from '../../gallery/testing.tsx'
import { isKeyboardFocused } from '../utils/input/focus-modality.ts'
import { openModalCount } from '../utils/input/modal-stack.ts'
import {
  Button,
  type ConfirmOptions,
  Input,
  Modal,
  type ModalProps,
  SearchInput,
  Segmented,
  useConfirm,
} from './index.ts'

const dialog = byRole('dialog', /^Section heading/)
const heading = byRole('textbox', 'Heading', dialog)
/**
 * The panel's parent is the overlay that listens for the press. Looked up at each call, because it
 * exists only while a dialog does, and `last` picks the question when one lies over the dialog.
 */
const backdrop = () => page.elementLocator(byRole('dialog').last().element().parentElement as HTMLElement)
/**
 * Five pixels from the corner falls in the overlay's padding; the default, its centre, would hit
 * the panel.
 */
const pressBackdrop = () => backdrop().click({ position: { x: 5, y: 5 } })

/**
 * `props` are spread last, so a test can replace any default, and its children become the dialog's
 * content. Behind is a control outside the dialog, where an escaping focus could land.
 */
function Opener(props: Partial<ModalProps>) {
  const [open, setOpen] = useState(false)
  return (
    <>
      <Button onClick={() => setOpen(true)}>Open</Button>
      <Modal open={open} onClose={() => setOpen(false)} aria-label="Sample" hideClose {...props} />
      <Button>Behind</Button>
    </>
  )
}

test.for([
  ['Escape', () => press('{Escape}')],
  ['the close button', () => button('Close').click()],
  ['Cancel', () => button('Cancel', dialog).click()],
  ['the backdrop', pressBackdrop],
] as const)('%s asks before unsaved changes are lost', async ([, close]) => {
  await show()
  await button('Dialog').click()
  await heading.fill('Sermon')
  await close()
  await expectFocusOn(button('Keep editing'))
  // This Escape reaches only the question, the top layer; the dialog below keeps its draft.
  await press('{Escape}')
  await expectGone(byRole('dialog', 'Discard unsaved changes?'))
  await expect.element(heading).toHaveValue('Sermon')

  await close()
  await button('Discard').click()
  await expectGone(dialog)
  await expectFocusOn(button('Dialog'))
})

test.for([
  ['Escape', () => press('{Escape}')],
  ['the backdrop', pressBackdrop],
] as const)(
  'a clicked opener gets the focus back after %s, but neither keys nor outline',
  async ([, close]) => {
    await show(<Opener />)
    await button('Open').click()
    await close()
    await expectFocusOn(button('Open'))
    // A key pressed after the pointer closed the dialog must not turn the returned focus into a
    // keyboard one, which would draw the outline.
    await press('{ArrowRight}')
    expect(isKeyboardFocused(button('Open').element())).toBe(false)
    expect(getComputedStyle(button('Open').element()).outlineStyle).toBe('none')
  },
)

test('a press that begins inside and ends on the backdrop closes nothing', async () => {
  await show()
  await button('Dialog').click()
  // The browser sends the click of such a drag to the nearest common ancestor, here the backdrop.
  // `Modal` acts on mousedown instead, whose target is the field.
  await userEvent.dragAndDrop(heading, backdrop(), { targetPosition: { x: 5, y: 5 } })
  expect(openModalCount()).toBe(1)
})

test('the first focus and Tab pass over what is no tab stop', async () => {
  // The second value is the selected one, and only the selected radio of a group is a tab stop.
  const group = (...values: string[]) => (
    <Segmented
      value={values[1] ?? ''}
      onChange={() => {}}
      options={values.map((value) => ({ value, label: value }))}
    />
  )
  // The stops are b and y alone. The hidden input comes last, so a trap that counted it would not
  // wrap from y to b.
  await show(
    <Opener>
      {group('a', 'b', 'c')}
      {group('x', 'y', 'z')}
      <input hidden />
    </Opener>,
  )
  await button('Open').click()
  await expectFocusOn(byRole('radio', 'b'))
  for (const [keys, name] of [
    ['{Tab}', 'y'],
    ['{Tab}', 'b'],
    ['{Shift>}{Tab}{/Shift}', 'y'],
  ] as const) {
    await press(keys)
    await expectFocusOn(byRole('radio', name))
  }
})

test('Tab stays inside a dialog that ends with native radio buttons, and a disabled field takes no first focus', async () => {
  await show(
    <Opener>
      <Input data-autofocus disabled />
      <input type="radio" name="key" aria-label="Green" defaultChecked />
      <input type="radio" name="key" aria-label="Blue" />
    </Opener>,
  )
  await button('Open').click()
  await expectFocusOn(byRole('radio', 'Green'))
  // Green, being checked, is the group's one tab stop and so the dialog's last, though Blue
  // follows it in the page. Left to the browser, Tab would leave the dialog.
  expect(isCancelled({ key: 'Tab' })).toBe(true)
})

// The columns are the keys, the control they reach once c has gone, and the one they reach once
// that has gone too. In the first row Enter on d removes it and brings c back in the same update.
// The remembered point lies between b and e, and c is inserted right behind it, so Tab finds c and
// not e. In the last row the point is at the end, so two Tabs wrap to a and then b.
test.for([
  ['{Tab}', 'd', 'c'],
  ['{Shift>}{Tab}{/Shift}', 'b', 'a'],
  ['{Tab}{Tab}', 'e', 'b'],
] as const)(
  'after the focused control has vanished, %s goes on from its place',
  async ([keys, next, after]) => {
    function Vanishing() {
      // Holds one name, so pressing another button brings the earlier one back.
      const [gone, setGone] = useState('')
      return ['a', 'b', 'c', 'd', 'e'].map(
        (name) =>
          name !== gone && (
            <Button key={name} onClick={() => setGone(name)}>
              {name}
            </Button>
          ),
      )
    }
    await show(
      <Opener>
        <Vanishing />
      </Opener>,
    )
    await button('Open').click()
    await button('c').click()
    await press(keys)
    await expectFocusOn(button(next))
    // The second Enter must press nothing else.
    await press('{Enter}')
    await expectFocusOn(byRole('dialog'))
    expect(getComputedStyle(byRole('dialog').element()).outlineStyle).toBe('solid')
    await press('{Enter}')
    // Had the second Enter pressed a neighbour, that one would be gone and this one back.
    await expectGone(button(next))
    await press(keys)
    await expectFocusOn(button(after))
  },
)

test('a dialog without controls keeps the focus on itself', async () => {
  await show(<Opener>Please wait</Opener>)
  await button('Open').click()
  await expectFocusOn(byRole('dialog'))
  // With no stop to go to, Tab in either direction must be swallowed, or the focus would reach the
  // page behind.
  await press('{Tab}{Shift>}{Tab}{/Shift}')
  await expectFocusOn(byRole('dialog'))
})

test('a field with autoFocus gets the focus, is not taken for the opener, and a search clears before it closes', async () => {
  function Search() {
    const [query, setQuery] = useState('psalm')
    // oxlint-disable-next-line jsx-a11y/no-autofocus -- it is what is tested
    return <SearchInput autoFocus value={query} onValueChange={setQuery} />
  }
  await show(
    <Opener>
      <Input />
      <Search />
    </Opener>,
  )
  await reachByKeyboard(button('Open'))
  await press('{Enter}')
  // React focuses an `autoFocus` field while mounting it, before effects run, so a dialog that
  // read the active element in an effect would remember this field as its opener. It also wins
  // over the plain input that stands before it.
  await expectFocusOn(byRole('searchbox'))
  await press('{Escape}')
  await expect.element(byRole('searchbox')).toHaveValue('')
  // The first Escape only emptied the search; the second closes the dialog.
  expect(openModalCount()).toBe(1)
  await press('{Escape}')
  await expectFocusOn(button('Open'))
  expect(isKeyboardFocused(button('Open').element())).toBe(true)
})

test('closing leaves the focused field, which may save on that, even with no opener to return to', async () => {
  const onBlur = vi.fn()
  function Editor() {
    // Open from the first render, so no control was focused before that could take the focus back.
    const [open, setOpen] = useState(true)
    return (
      <Modal open={open} onClose={() => setOpen(false)}>
        <Input onBlur={onBlur} />
      </Modal>
    )
  }
  await show(<Editor />)
  await expectFocusOn(byRole('textbox'))
  // At once: with reduced motion the dialog is gone before the browser takes the focus from an inert field.
  flushSync(() => isCancelled({ key: 'Escape' }))
  expect(onBlur).toHaveBeenCalledOnce()
})

test('Mod+S saves only in the top layer, and a failure takes the focus', async () => {
  await show()
  await button('Dialog').click()
  await heading.clear()
  // With Shift held it is another shortcut, so the key is left alone.
  expect(isCancelled({ key: 'S', metaKey: true, shiftKey: true })).toBe(false)
  await button('Timing', dialog).click()
  // Timing has opened a layer above the dialog, so `isTopLayer` is false and the key passes
  // through.
  expect(isCancelled({ key: 's', metaKey: true })).toBe(false)
  // Escape takes that layer away, then Control+S saves. The emptied heading makes the save fail,
  // and the error band takes the focus.
  await press('{Escape}{Control>}s{/Control}')
  await expectFocusOn(byRole('alert', undefined, dialog))
})

test('an error that is drawn again leaves the focus in the field', async () => {
  // Each call builds a new `<b>` element with the same words, so a comparison by identity would
  // see a new error every time.
  const view = () => (
    <Modal open onClose={() => {}} error={<b>Refused</b>}>
      <Input />
    </Modal>
  )
  const { rerender } = await show(view())
  await expectFocusOn(byRole('alert'))
  await byRole('textbox').click()
  await rerender(view())
  expect(document.activeElement).toBe(byRole('textbox').element())
})

test('a closing dialog is inert and shows what it last showed; reopened, it is the same one', async () => {
  const { rerender } = await show(<Modal open onClose={() => {}} title="Song" />)
  const panel = byRole('dialog').element()
  // With these timers held, an exit that waits on them cannot end while the closing dialog is
  // examined.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  try {
    await rerender(<Modal open={false} onClose={() => {}} title={null} />)
    // The new title is null, yet Song is still shown, because the view is frozen while closed.
    // `ariaModal` is null since `Modal` drops the attribute as soon as `open` is false.
    expect([panel.textContent, panel.ariaModal, !!panel.closest('[inert]'), openModalCount()]).toEqual([
      'Song',
      null,
      true,
      0,
    ])
    await rerender(<Modal open onClose={() => {}} title="Psalm" />)
    // Fires whatever timer the exit left behind: it must not remove the dialog that has since been
    // reopened.
    vi.runAllTimers()
  } finally {
    // Also after a failed check, or the faked timers would carry over into the next test.
    vi.useRealTimers()
  }
  expect(byRole('dialog', 'Psalm').element()).toBe(panel)
})

test('a question is answered with yes only by its confirming button, and a new one ends the one before', async () => {
  const answers: boolean[] = []
  function Asker({ questions }: { questions: ConfirmOptions[] }) {
    const confirm = useConfirm()
    // Asks all questions in one go without waiting, so a second one arrives while the first is
    // still unanswered.
    const ask = () => questions.forEach((question) => void confirm(question).then((yes) => answers.push(yes)))
    return <Button onClick={ask}>Ask</Button>
  }
  const { rerender } = await show(<Asker questions={[{}]} />)
  // Enter presses the focused Cancel and gives false, the backdrop gives false, and Delete, the
  // default confirming button, gives true.
  for (const answer of [() => press('{Enter}'), pressBackdrop, () => button('Delete').click()]) {
    await button('Ask').click()
    await expectFocusOn(button('Cancel', byRole('dialog', 'Are you sure?')))
    await answer()
  }
  await rerender(<Asker questions={[{}, { tone: 'default' }]} />)
  await button('Ask').click()
  await button('Confirm').click()
  // The last two come from a single click: the first question is ended with false when the second
  // replaces it, then Confirm answers that one with true.
  expect(answers).toEqual([false, false, true, false, true])
})
