/*
 * Steps that tests share for working the Bible section as an operator would. Opening comes first,
 * since the other steps look for their controls inside that section. Looking up ends when the
 * expected heading stands there; importing and choosing return right after the click, so the
 * caller has to wait for the result.
 */
import type { Locator } from 'playwright'
import type { BibleData } from '#core/bible/bible.ts'
import { button } from './controls.ts'
import { loaded } from './operator.ts'
import type { Program } from './program.ts'

export const bibleSection = ({ operator }: Program): Locator =>
  operator.getByRole('region', { name: 'Bible', exact: true })

/** Stores the Bibles and shows the section with the primary one loaded. */
export async function openBibles(program: Program, bibles: BibleData[] = []): Promise<void> {
  const { operator } = program
  await loaded(program)
  // The function runs in the page and cannot see this scope, so the Bible is passed as an
  // argument.
  for (const bible of bibles) await operator.evaluate((data) => window.api.saveBible(data), bible)
  const tab = operator.getByRole('navigation').getByRole('button', { name: 'Bible', exact: true })
  if ((await tab.getAttribute('aria-current')) !== 'page') await tab.click()
  await bibleSection(program).getByText('Look up a passage or words').waitFor()
}

export async function importFiles(program: Program, paths: string[]): Promise<void> {
  // The answer has to be ready before the click that opens the file dialog.
  program.answerDialog(...paths)
  await button(bibleSection(program), 'Import').click()
}

export async function lookUp(program: Program, text: string, heading: string): Promise<void> {
  const section = bibleSection(program)
  await section.getByRole('searchbox').fill(text)
  await program.operator.keyboard.press('Enter')
  await section.getByRole('heading', { name: heading, exact: true }).waitFor()
}

export async function chooseOption(program: Program, select: string, option: string): Promise<void> {
  await button(bibleSection(program), select).click()
  // The option is sought in the whole window, not in the section alone.
  await program.operator.getByRole('option', { name: option, exact: true }).click()
}
