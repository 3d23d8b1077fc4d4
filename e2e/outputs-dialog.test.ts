import { expect } from 'vitest'
import { test } from './fixture.ts'
import { OPERATOR_SCREEN, type Program } from './program.ts'

const openDialog = ({ operator }: Program) => operator.getByRole('button', { name: /^Outputs ·/ }).click()
const cardOf = ({ operator }: Program, name: string) => operator.getByRole('region', { name, exact: true })

test('without a projector the show is set up in the Outputs dialog, goes on air in a window, and stays so', async ({
  launch,
}) => {
  const program = await launch({ screens: [OPERATOR_SCREEN] })
  const { operator } = program
  await openDialog(program)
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
  await operator.getByRole('button', { name: /1 of 2 outputs on air/ }).waitFor()
  await program.quit()

  const restarted = await launch({ screens: [OPERATOR_SCREEN] })
  await openDialog(restarted)
  await cardOf(restarted, 'Band').getByText('Choose a screen', { exact: true }).waitFor()
  const stored = cardOf(restarted, 'Main')
  expect(await stored.getByRole('radio', { checked: true }).allTextContents()).toEqual(['Window'])
  expect(await stored.getByRole('button', { pressed: true }).allTextContents()).toEqual([
    'Background',
    'Media',
    'Text',
    'Timer',
  ])
})
