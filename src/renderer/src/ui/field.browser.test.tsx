/*
 * Checks in a browser what assistive technology gets from the form controls, and where the focus
 * goes after a search is cleared. The first test puts each control in a Field and then renders it
 * again with an error. The other two call show without an argument and work on the gallery.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { button, byRole, expectFocusOn, show } from '../../gallery/testing.tsx'
import {
  ColorInput,
  Field,
  Input,
  NativeSelect,
  SearchInput,
  Select,
  Slider,
  Switch,
  Textarea,
} from './index.ts'

const ignore = () => {}

// The role is that of the element the Field must wire up, so ColorInput is found by its text box
// and Select by its button. The first row has an id of its own, which Field must keep for the
// label to match.
test.for([
  ['textbox', <Input key="" id="own" />],
  ['textbox', <Textarea key="" />],
  ['searchbox', <SearchInput key="" value="" onValueChange={ignore} />],
  ['switch', <Switch key="" checked />],
  ['slider', <Slider key="" value={1} onValueChange={ignore} />],
  ['textbox', <ColorInput key="" value="red" onChange={ignore} pickLabel="Pick" />],
  ['combobox', <NativeSelect key="" />],
  ['button', <Select key="" />],
] as const)(
  'a Field names its %s and describes it by the hint or the error (%#)',
  async ([role, control]) => {
    const { rerender } = await show(
      <Field label="Port" hint="Any free one" required>
        {control}
      </Field>,
    )
    await expect.element(byRole(role, 'Port')).toHaveAccessibleDescription('Any free one')
    expect(document.querySelector('[aria-required="true"]')).not.toBeNull()

    // The hint is still passed, so the description 'Taken' shows that the error replaces it and is
    // not added to it.
    await rerender(
      <Field label="Port" hint="Any free one" error="Taken">
        {control}
      </Field>,
    )
    await expect.element(byRole(role, 'Port')).toHaveAccessibleDescription('Taken')
    await expect.element(byRole(role, 'Port')).toHaveAttribute('aria-invalid', 'true')
    await expect.element(byRole('alert')).toHaveTextContent('Taken')
  },
)

test('clearing a search leaves the focus in the field', async () => {
  await show()
  await button('Clear').click()
  await expect.element(byRole('searchbox', 'Filter')).toHaveValue('')
  // Clicking a button can take the focus along, and typing could not go on in the field.
  await expectFocusOn(byRole('searchbox', 'Filter'))
})

test('every control of the gallery has a name', async () => {
  await show()
  for (const role of [
    'button',
    'textbox',
    'searchbox',
    'combobox',
    'switch',
    'slider',
    'radio',
    'radiogroup',
  ]) {
    // Without this, a role absent from the gallery would pass, as zero equals zero.
    expect(page.getByRole(role).length, role).toBeGreaterThan(0)
    // The pattern needs one visible character in the name, so a single nameless control makes the
    // counts differ.
    expect(byRole(role, /\S/).length, role).toBe(page.getByRole(role).length)
  }
})
