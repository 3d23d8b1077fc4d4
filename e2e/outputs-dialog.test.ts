/*
 * Drives the operator window by clicks and keys and checks what the Outputs dialog makes of them.
 * The first test sets up two outputs, quits and launches again, so whatever it finds afterwards
 * must have been stored. The second aims double clicks at the edge between dialog and page, where
 * the second click meets something other than the first did.
 */
import { expect } from 'vitest'
import { button, hasFocus, noDialog, openOutputs } from './controls.ts'
import { test } from './fixture.ts'
import { onScreen, reload, seed, showState } from './operator.ts'
import { OPERATOR_SCREEN, type Program } from './program.ts'
import { countingSong, itemOf, row } from './service.ts'

const cardOf = ({ operator }: Program, name: string) => operator.getByRole('region', { name, exact: true })

test('without a projector the show is set up in the Outputs dialog, goes on air in a window, and stays so', async ({
  launch,
}) => {
  const program = await launch({ screens: [OPERATOR_SCREEN] })
  const { operator } = program
  await openOutputs(program.operator)
  const main = cardOf(program, 'Main')
  await main.getByRole('button', { name: 'Use a window' }).click()
  await main.getByText('Ready').waitFor()

  // Both in one turn, so that the second is made before the first can have been answered.
  await main.getByRole('button', { name: /^(Props|Message)$/ }).evaluateAll((chips: HTMLElement[]) => {
    for (const chip of chips) chip.click()
  })
  await operator.getByRole('button', { name: 'Add output' }).click()
  const added = cardOf(program, 'Main 2')
  await added.getByRole('combobox', { name: 'Type' }).selectOption('Stage')
  await added.getByRole('textbox', { name: 'Name' }).fill('Band')
  await operator.keyboard.press('Escape')
  await operator.getByRole('dialog').waitFor({ state: 'detached' })

  await operator.getByRole('button', { name: 'Go live' }).click()
  // Only Main counts as on air: the stage output was given no screen, and there is none to spare.
  await operator.getByRole('button', { name: /1 of 2 outputs on air/ }).waitFor()
  // The program ends while a name is still being typed.
  await openOutputs(program.operator)
  await cardOf(program, 'Band').getByRole('textbox', { name: 'Name' }).fill('Choir')
  await program.quit()

  const restarted = await launch({ screens: [OPERATOR_SCREEN] })
  await openOutputs(restarted.operator)
  await cardOf(restarted, 'Choir').getByText('Choose a screen', { exact: true }).first().waitFor()
  const stored = cardOf(restarted, 'Main')
  expect(await stored.getByRole('radio', { checked: true }).allTextContents()).toEqual(['Window'])
  // Props and Message are missing because each was clicked once before the restart. Had the second
  // click overwritten the first, one of them would still be pressed.
  expect(await stored.getByRole('button', { pressed: true }).allTextContents()).toEqual([
    'Background',
    'Media',
    'Text',
    'Timer',
  ])

  // The page ends while the name is still being typed.
  await stored.getByRole('textbox', { name: 'Name' }).fill('Nave')
  await reload(restarted)
  await openOutputs(restarted.operator)
  await cardOf(restarted, 'Nave').waitFor()
})

test('a double click that opens a dialog leaves it open, and one that closes it takes no slide', async ({
  program,
}) => {
  const { operator } = program
  await seed(program, { items: [itemOf(countingSong('Morning', 2))] })
  await row(operator, 'Morning').click()
  const take = operator.getByRole('button', { name: /^Take/ })
  await operator.getByRole('button', { name: /^Outputs ·/ }).dblclick()
  await hasFocus(button(operator, 'Done'))

  // The backdrop lies over the button.
  const { x = 0, y = 0, width = 0 } = (await take.boundingBox()) ?? {}
  // The first click closes the dialog, so the second falls on the Take button now laid bare, ten
  // pixels in from its right and top edges.
  await operator.mouse.dblclick(x + width - 10, y + 10)
  await noDialog(operator)
  expect((await showState(program)).program).toBeNull()
  // The same point with a single click does take the slide, which proves that the double click was
  // aimed at the button.
  await operator.mouse.click(x + width - 10, y + 10)
  await expect.poll(() => onScreen(program)).toBe('Morning 1')
})
