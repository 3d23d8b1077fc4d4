/*
 * Drives dropdown and context menus in a real browser and checks where the focus lands, which
 * callbacks run and how many layers stay open. Tests that call `show` without an element use the
 * Song actions trigger and the Bread Enough row it draws; the others bring their own small tree.
 * Focus and disappearance are checked through awaited helpers, while call counts and the layer
 * count are read at once, so they come after such a wait or a finished press.
 */
import { expect, test, vi } from 'vitest'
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
import { isKeyboardFocused } from '../utils/input/focus-modality.ts'
import { openModalCount } from '../utils/input/modal-stack.ts'
import {
  Button,
  DropdownMenu,
  type DropdownMenuEntry,
  MENU_SEPARATOR,
  Modal,
  Popover,
  useContextMenu,
  usePopover,
} from './index.ts'

/**
 * Anchored only at the start, so an entry still matches when something such as its shortcut
 * follows the label.
 */
const item = (name: string) => byRole('menuitem', new RegExp(`^${name}`))
const kebab = button('Song actions')
const row = button('Bread Enough')

/** As Shift+F10 does it. */
const askForContextMenu = () =>
  document.activeElement?.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true }))

test('the keys move through the enabled items, and Escape returns to the trigger', async () => {
  await show()
  await reachByKeyboard(kebab)
  // Each row starts from the focus that the row before left. ArrowUp on the closed trigger opens
  // the menu at its end; ArrowDown from Remove then wraps round to Go live now.
  for (const [keys, name] of [
    ['{ArrowUp}', 'Remove'],
    ['{ArrowDown}', 'Go live now'],
    ['{ArrowDown}', 'Section heading'],
    ['{ArrowDown}{ArrowDown}', 'Move up'],
    ['{Home}{ArrowUp}', 'Remove'],
    ['{Escape}{ArrowDown}', 'Go live now'],
    ['{Escape}{Enter}{End}', 'Remove'],
  ] as const) {
    await press(keys)
    await expectFocusOn(item(name))
  }
  await press('{Escape}')
  await expectFocusOn(kebab)
  await expectGone(byRole('menu'))
})

test('a question asked from a menu gives the focus back to where the menu was opened', async () => {
  await show()
  for (const [opener, open] of [
    [kebab, () => press('{ArrowDown}')],
    [row, askForContextMenu],
  ] as const) {
    await reachByKeyboard(opener)
    await open()
    // Should two menus be in the page, `last` takes the later one in document order.
    await expectFocusOn(item('Go live now').last())
    await press('{End}{Enter}')
    await expectFocusOn(button('Cancel', byRole('dialog')))
    // The menu has left the stack before the question joins it, so one layer is open, not two.
    expect(openModalCount()).toBe(1)
    await press('{Escape}')
    // `MenuPanel` closes, giving the focus back, before it runs the action, so the dialog finds
    // the opener focused and not a vanishing entry.
    await expectFocusOn(opener)
    expect(isKeyboardFocused(opener.element())).toBe(true)
    await expectGone(byRole('dialog'))
  }
})

test('a choice by keyboard leaves the focus on the trigger, or on the anchor of the popover that it opens', async () => {
  function Row() {
    const { anchorRef, toggle, props } = usePopover()
    const items = [
      { label: 'Cue', onSelect: () => {} },
      { label: 'Theme', onSelect: toggle },
    ]
    return (
      <>
        <Button ref={anchorRef}>Row</Button>
        <DropdownMenu label="Actions" items={items} />
        <Popover {...props}>
          <Button>Dawn</Button>
        </Popover>
      </>
    )
  }
  await show(<Row />)
  await reachByKeyboard(button('Actions'))
  await press('{ArrowDown}{Enter}')
  await expectGone(byRole('menu'))
  expect(isKeyboardFocused(button('Actions').element())).toBe(true)
  await expectFocusOn(button('Actions'))

  // ArrowUp opens at the last entry, Theme, whose action opens the popover; ArrowDown above chose
  // Cue, which does nothing.
  await press('{ArrowUp}{Enter}')
  await expectFocusOn(button('Dawn'))
  await press('{Escape}')
  // The popover is anchored to Row, so Escape leads there and not to the Actions trigger that was
  // focused before.
  await expectFocusOn(button('Row'))
  expect(isKeyboardFocused(button('Row').element())).toBe(true)
})

test('Tab goes on from the trigger, and stays inside a dialog that the trigger ends', async () => {
  const menu = <DropdownMenu label="Add" items={[{ label: 'Song', onSelect: () => {} }]} />
  await show(
    <Modal open hideClose onClose={() => {}}>
      <Button>First</Button>
      <Button>Second</Button>
      {menu}
    </Modal>,
  )
  await expectFocusOn(button('First'))
  // Add is the dialog's last control: Tab wraps from it to First, and Shift+Tab steps back to
  // Second.
  for (const [tab, next] of [
    ['{Tab}', 'First'],
    ['{Shift>}{Tab}{/Shift}', 'Second'],
  ] as const) {
    await reachByKeyboard(button('Add'))
    await press(`{ArrowDown}${tab}`)
    await expectFocusOn(button(next))
    expect(openModalCount()).toBe(1)
  }
})

test('a choice runs once and reaches no row around the menu', async () => {
  const [onRowClick, onSelect, onOpenChange] = [vi.fn(), vi.fn(), vi.fn()]
  await show(
    <div role="presentation" onClick={onRowClick}>
      <DropdownMenu label="Actions" items={[{ label: 'Edit', onSelect }]} onOpenChange={onOpenChange} />
    </div>,
  )
  await button('Actions').click()
  await item('Edit').click()
  // `[[]]` means one call without arguments: the click event is not handed to `onSelect`. The row
  // hears neither the click on the trigger nor the one on the entry.
  expect([onRowClick.mock.calls, onSelect.mock.calls, onOpenChange.mock.calls]).toEqual([
    [],
    [[]],
    [[true], [false]],
  ])
})

test('a context menu opens at the pointer, moves with the next right click and closes on a scroll', async () => {
  await show()
  // The second right click comes while the menu is still open, so it has to move from 60 to 20
  // pixels into the row.
  for (const x of [60, 20]) {
    await row.click({ button: 'right', position: { x, y: 5 } })
    const { left, top } = row.element().getBoundingClientRect()
    const menu = byRole('menu', 'More actions').element() as HTMLElement
    // The distance between the menu's corner and the pointer. Offsets leave out transforms, so a
    // scaling entrance could not distort them.
    expect(Math.hypot(menu.offsetLeft - left - x, menu.offsetTop - top - 5)).toBeLessThan(2)
  }
  page.getByRole('main').element().scrollBy(0, 20)
  await expectGone(byRole('menu'))
})

test('after a right click, Enter and Space do not press the row under the menu', async () => {
  await show()
  const onClick = vi.fn()
  row.element().addEventListener('click', onClick)
  await row.click({ button: 'right' })
  // The trailing blank is the Space key. One layer remaining shows that both keys were swallowed
  // without closing the menu.
  await press('{Enter} ')
  expect([onClick.mock.calls, openModalCount()]).toEqual([[], 1])
})

test('without a visible item there is no trigger and no context menu', async () => {
  const items: DropdownMenuEntry[] = [MENU_SEPARATOR, { label: 'Edit', hidden: true, onSelect: () => {} }]
  function Row() {
    const open = useContextMenu()
    return <Button onContextMenu={(event) => open(event, items)}>Row</Button>
  }
  await show(
    <>
      <Row />
      <DropdownMenu label="Actions" items={items} />
    </>,
  )
  await reachByKeyboard(button('Row'))
  // `dispatchEvent` returns true when nobody cancelled the event, so the platform's own menu is
  // left to appear.
  expect(askForContextMenu()).toBe(true)
  expect([openModalCount(), byRole('button').length]).toEqual([0, 1])
})
