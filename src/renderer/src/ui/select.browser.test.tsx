/*
 * Drives Select in a real browser by keys and pointer, and checks the focus, the highlighted row,
 * the spoken text and the reported changes. Tests that call show without content use the controls
 * it brings along, such as Hymn and Font, while the others mount a Select of their own.
 */
import { expect, test, vi } from 'vitest'
import { LONG_LABEL } from '../../gallery/sheet.tsx'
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
import { Select } from './index.ts'

const hymn = button('Hymn')
const search = byRole('combobox', 'Search…')
/**
 * The focus never moves onto a row, so the highlight is read through the focused element's
 * aria-activedescendant. It has to be read afresh after each key.
 */
const highlighted = () =>
  document.getElementById(document.activeElement?.getAttribute('aria-activedescendant') ?? '')

test('three hundred options open at the chosen one, and are searched and chosen by keys', async () => {
  await show()
  await reachByKeyboard(hymn)
  // This key only opens the list. The trigger cancels it, so the search field must still be empty
  // below.
  await press('x')
  await expectFocusOn(search)
  await expect.element(search).toHaveValue('')
  await expect.element(byRole('option', 'Hymn 150')).toBeInViewport({ ratio: 0.99 })

  // Each step goes on from the one before. From the first row, ArrowUp stays at 0 and ArrowDown
  // gives index 1, Hymn 2. The query is trimmed and lower-cased to "mn 27", which matches Hymn 27
  // and then Hymn 270 to 279, so one ArrowDown lands on Hymn 270.
  for (const [keys, label] of [
    ['{End}{ArrowDown}', 'Hymn 300'],
    ['{ArrowUp}', 'Hymn 299'],
    ['{Home}{ArrowUp}{ArrowDown}', 'Hymn 2'],
    [' MN 27', 'Hymn 27'],
    ['{ArrowDown}', 'Hymn 270'],
  ] as const) {
    await press(keys)
    expect(highlighted()?.textContent).toBe(label)
    await expect.element(highlighted()).toBeInViewport({ ratio: 0.99 })
  }
  // The added x leaves no match, and Enter must then neither choose nor close. Backspace brings
  // the matches back with the first one highlighted.
  await press('x{Enter}')
  await expect.element(byRole('listbox')).toHaveTextContent('No results')
  await press('{Backspace}{Enter}')
  await expectFocusOn(hymn)
  await expect.element(hymn).toHaveTextContent('Hymn 27')
})

test.for(['ctrlKey', 'metaKey', 'altKey'])(
  'a letter with %s passes the closed trigger untouched',
  async (modifier) => {
    await show()
    await reachByKeyboard(hymn)
    expect(isCancelled({ key: 's', [modifier]: true })).toBe(false)
    await expect.element(hymn).toHaveAttribute('aria-expanded', 'false')
  },
)

test('the chosen option is spoken beside the label, and a cut one can be read by pointing at it', async () => {
  await show()
  await expect.element(hymn).toHaveAccessibleDescription('Hymn 150 Three hundred of them.')
  const cut = button('Not chosen').getByText(LONG_LABEL)
  // The title is set only as the pointer enters, so it cannot be checked before the hover.
  await cut.hover()
  await expect.element(cut).toHaveAttribute('title', LONG_LABEL)
})

test('Tab leaves the open list for the control after the trigger', async () => {
  await show()
  await hymn.click()
  await expectFocusOn(search)
  await press('{Tab}')
  await expectFocusOn(button('Font'))
  await expectGone(byRole('listbox'))
})

test('it reads its options and reports like a native select', async () => {
  const [onChange, onValueChange] = [vi.fn(), vi.fn()]
  const { container } = await show(
    <form>
      <Select name="key" aria-label="Key" defaultValue="G" onChange={onChange} onValueChange={onValueChange}>
        <optgroup label="Major">
          <option value="C" aria-label="C" />
          <option value="G">{1} sharp</option>
        </optgroup>
        <option value="H" disabled>
          Unknown
        </option>
      </Select>
    </form>,
  )
  await expect.element(button('Key')).toHaveTextContent('1 sharp')
  await button('Key').click()
  await expectFocusOn(byRole('listbox'))
  expect(
    byRole('option')
      .elements()
      .map((row) => row.textContent),
  ).toEqual(['C', '1 sharp', 'Unknown'])

  // End lands on the disabled option, where Enter is refused and the list stays open. Home then
  // goes to C, and Space chooses it because three options bring no search field.
  await press('{End}{Enter}{Home} ')
  await expect.element(button('Key')).toHaveTextContent('C')
  await expectGone(byRole('listbox'))
  await button('Key').click()
  await byRole('option', 'C').click()
  // Choosing C again while it is the value counts as a second change, since the event is
  // dispatched without comparing values.
  expect([onChange.mock.calls.length, onValueChange.mock.calls]).toEqual([2, [['C'], ['C']]])
  // The hidden native select holds the name and value, which is how the form gets them.
  expect(new FormData(container.querySelector('form') ?? undefined).get('key')).toBe('C')
})

// The two sides of the limit: eight options still go without a search field, nine get one.
test.for([
  [8, 0],
  [9, 1],
] as const)('%i options get %i search fields', async ([length, fields]) => {
  const options = Array.from({ length }, (_, n) => (
    <option key={n} value={n}>
      {n}
    </option>
  ))
  // No option has this value, so the trigger shows the placeholder and can be found by it.
  await show(
    <Select value="gone" placeholder="Choose">
      {options}
    </Select>,
  )
  await button('Choose').click()
  expect(search.length).toBe(fields)
})
